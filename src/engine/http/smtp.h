#pragma once

#include <functional>
#include <string>

// Letters by e-mail.
namespace Smtp {

struct Mailbox {
    std::string server; // with or without ":587"
    std::string address, secret;
};

// Nothing is said before the connection is encrypted and the server's certificate checked. `done` hears what went
// wrong, an empty text when nothing did; it is called on another thread, and not at all once the process ends.
void send(
    const Mailbox& from, const std::string& to, std::string message, std::function<void(const std::string&)> done);

}
