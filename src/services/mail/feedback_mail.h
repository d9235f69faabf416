#pragma once

#include <functional>
#include <string>

// What players write to us goes out as an e-mail, from a mailbox that the settings name.
namespace FeedbackMail {

// The whole message: subject and text are encoded, so that nothing in them can pass for a header.
std::string compose(
    const std::string& from, const std::string& to, const std::string& subject, const std::string& text);
// In the background; `done` hears on the main thread whether it went out.
void send(const std::string& subject, const std::string& text, std::function<void(bool isSent)> done);

}
