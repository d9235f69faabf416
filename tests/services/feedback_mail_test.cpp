/*
 * Composes a feedback mail and decodes it again to show that a line break in the subject cannot
 * start a new header. Then it runs a small mail server on the loopback address, in a thread of its
 * own, that offers a login without encryption. What that server heard comes back through a future,
 * and must hold the greeting but neither a login nor an address.
 */
#include "services/mail/feedback_mail.h"

#include "core/formats/compress.h"
#include "engine/http/smtp.h"

#include <future>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

TEST(FeedbackMail, HidesNothingInItsHeaders) {
    const std::string subject = "玩家反馈玩家反馈玩家反馈玩家反馈\r\nBcc: <everybody@example.com>",
                      text = "第一行\n.\nQUIT\n" + std::string(200, 'x');
    const std::string message = FeedbackMail::compose("us@example.com", "desk@example.com", subject, text);
    const std::size_t end = message.find("\r\n\r\n");
    const std::string head = message.substr(0, end);
    EXPECT_EQ(head.find("Bcc"), std::string::npos);
    std::string body, words;
    // end + 4 skips the blank line after the headers. The walk needs a CRLF behind the last body
    // line too, since the next step starts from the one found here.
    for (std::size_t at = end + 4; at < message.size();) {
        const std::size_t next = message.find("\r\n", at);
        EXPECT_LE(next - at, 76u);
        body += message.substr(at, next - at);
        at = next + 2;
    }
    EXPECT_EQ(CompressUtil::FromBase64(body), text);
    const std::string begin = "=?UTF-8?B?";
    for (std::size_t at = head.find(begin); at != std::string::npos; at = head.find(begin, at)) {
        // `at` first moves past the ten characters of the opening mark, so the length checked is
        // payload + 2 + 10: a payload of 60 makes 72, within the 75 that RFC 2047 allows for one
        // encoded word.
        const std::size_t close = head.find("?=", at += begin.size());
        EXPECT_LE(close + 2 - at + begin.size(), 75u);
        words += CompressUtil::FromBase64(head.substr(at, close - at));
    }
    EXPECT_EQ(words, subject);
}

// A mail server that knows no encryption. What it hears is kept.
static std::string speakPlainly(int listener) {
    const int client = accept(listener, nullptr, nullptr);
    const auto say = [&](const std::string& line) { return write(client, line.data(), line.size()) > 0; };
    std::string heard;
    char bytes[512];
    say("220 here\r\n");
    for (ssize_t count; (count = read(client, bytes, sizeof bytes)) > 0;) {
        const std::string line(bytes, std::size_t(count));
        heard += line;
        // The reply to EHLO offers AUTH but no STARTTLS, so a client that went on would have to
        // log in readably.
        if (!say(line.starts_with("EHLO") ? "250-here\r\n250 AUTH PLAIN LOGIN\r\n" : "250 yes\r\n")) break;
    }
    close(client);
    return heard;
}

TEST(Smtp, SaysNothingToAServerWithoutEncryption) {
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(listen(listener, 1), 0);
    // Binding to port 0 let the system pick a free port, which is read back here for the client to
    // connect to.
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    std::future<std::string> heard = std::async(std::launch::async, speakPlainly, listener);

    std::promise<bool> hasFailed;
    Smtp::send({"127.0.0.1:" + std::to_string(ntohs(address.sin_port)), "us@example.com", "secret"}, "desk@example.com",
        "hello", [&](const auto& failure) { hasFailed.set_value(failure.has_value()); });
    EXPECT_TRUE(hasFailed.get_future().get());
    // Waits until the read loop has ended, which happens when the client hangs up.
    const std::string all = heard.get();
    EXPECT_NE(all.find("EHLO"), std::string::npos);
    for (const char* word : {"AUTH", "MAIL", "us@example.com"}) EXPECT_EQ(all.find(word), std::string::npos) << all;
    close(listener);
}
