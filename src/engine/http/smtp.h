#pragma once

#include <functional>
#include <optional>
#include <string>

// Letters by e-mail.
namespace Smtp {

struct Mailbox {
    std::string server; // with or without ":587"
    std::string address, secret;
    std::string certificate; // a file: the only one that is trusted for this server; empty: those of the system
};

struct Failure {
    enum class Kind {
        Refused,    // by the server, or the server by us
        Connection, // there was none, or it broke off
        Other,
    } kind;
    std::string message, details;
};
using Done = std::function<void(const std::optional<Failure>& failure)>;

// Nothing is said before the connection is encrypted and the server's certificate checked. `done` is called on another
// thread, and not at all once the process ends.
void send(const Mailbox& from, const std::string& to, std::string message, Done done);
bool busy(); // is a letter on its way?

}
