#pragma once

#include "stages/local_servers.h"
#include "support/settle.h"

#include <functional>

// The servers of one test, on the tests' day.
class Servers : public Stages::LocalServers {
public:
    // New players know the opening story, unless a test is about it.
    explicit Servers(bool storySeen = true);

    // No answer comes while the steps are played, however long they take; then all come.
    void holdBackAnswers(const std::function<void()>& steps) const;

    std::string savedPlayer() const; // the file of the only one who plays here
};
