#pragma once

#include <memory>
#include <thread>

struct ssl_ctx_st;

namespace StandIn {

// The mail server, on this machine's own address: it takes the players' letters to us, and lays each into the folder
// "letters". It speaks as much SMTP as that needs, and wants STARTTLS and the mailbox's code before anything else.
class Mailbox {
public:
    static constexpr const char *sender = "game@localhost", *recipient = "feedback@localhost";
    static constexpr const char* certificateFile = "mail_certificate.pem"; // made at the first start

    Mailbox(); // listens from now on, at any free port
    ~Mailbox();

    int port() const;

private:
    std::shared_ptr<ssl_ctx_st> encryption;
    int listener;
    std::thread thread;
};

}
