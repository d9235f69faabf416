#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct HttpRequest {
    std::string url;
    std::string body; // with a body or a content type it is a POST, else a GET
    std::string contentType;
    std::vector<std::string> headers; // "Name: value"
    double timeOut = 15;              // seconds for the whole exchange
    std::size_t limit = 64 << 20;     // bytes of an answer; a longer one fails
};

struct HttpReply {
    int status = 0;                   // 0: no answer came
    std::string reason;               // what the server says to its status, or why no answer came
    std::vector<std::string> headers; // "Name: value"
    std::string body;
    bool timedOut = false;

    bool ok() const { return status == 200; }
    std::string header(std::string_view name) const; // without regard to case; empty when absent
};

// An exchange under way.
class HttpCall {
public:
    float progress() const; // of the answer, 0 to 1; 0 while its length is unknown
    void cancel();          // `done` is never called

    struct State;
    std::shared_ptr<State> state;
};

namespace Http {

// `done` is called exactly once, on the main thread, at the begin of a frame. Certificates are always checked, and
// plain http is spoken only to this machine itself.
HttpCall send(HttpRequest request, std::function<void(const HttpReply&)> done);
std::string formField(std::string_view name, std::string_view value); // "name=value", encoded
bool busy();                                                          // is any exchange under way?
bool isLoopback(const std::string& url);                              // or a host with its port
void deliver();  // the loop calls it: hands finished exchanges over
void shutDown(); // cancels all that is under way

}
