#pragma once

#include "core/singleton.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

// Plain requests whose answers are texts. Only the queue of `StatHelper` uses it, which nothing fills yet.
class HttpHelperLit : public SingletonComponent<HttpHelperLit> {
public:
    using Result = std::function<void(const std::string& text)>;
    using Pairs = std::vector<std::pair<std::string, std::string>>;

    void Get(const std::string& url, Result OnResult, Result OnErr = {});
    // A form with the pairs in their order.
    void Post(const std::string& url, const Pairs& paras, Result OnResult, Result OnErr = {});
};
