/*
 * Composes a plain text mail in UTF-8 and hands it to the SMTP client, with server, addresses and
 * secret from the settings and the global config. isPossible() tells whether these are filled in;
 * send() doesn't ask it, so callers should do so first.
 */
#include "services/feedback_mail.h"

#include "core/compress.h"
#include "core/log_helper.h"
#include "core/main_thread_dispatcher.h"
#include "engine/http/smtp.h"
#include "shell/const.h"
#include "shell/settings.h"

static Smtp::Mailbox sender() {
    return {Settings::get("mail_server"), Settings::get("mail_sender"), GlobalConfig::mailAuthorizationCode()};
}

static std::string recipient() { return Settings::get("mail_recipient"); }

bool FeedbackMail::isPossible() {
    const Smtp::Mailbox from = sender();
    return !from.server.empty() && !from.address.empty() && !from.secret.empty() && !recipient().empty();
}

// A header's words hold 75 characters at most, and each of them whole letters.
static std::string encodedWords(const std::string& text) {
    // 45 bytes make 60 characters of Base64, and the 12 characters of the frame bring the word to
    // 72.
    constexpr std::size_t most = 45;
    std::string words;
    for (std::size_t at = 0; at < text.size();) {
        // A cut must not fall inside a letter, so the end moves back over continuation bytes. If a
        // letter of three bytes starts at byte 44, the first word ends at 44 and the next one
        // begins with that letter. The text must be valid UTF-8.
        std::size_t end = std::min(at + most, text.size());
        while (end < text.size() && (text[end] & 0xc0) == 0x80) --end;
        // A line break followed by a space continues the header; without the space the next word
        // would be read as a header of its own.
        words += (at ? "\r\n " : "") + ("=?UTF-8?B?" + CompressUtil::ToBase64(text.substr(at, end - at)) + "?=");
        at = end;
    }
    return words;
}

std::string FeedbackMail::compose(
    const std::string& from, const std::string& to, const std::string& subject, const std::string& text) {
    std::string message = "From: <" + from + ">\r\nTo: <" + to + ">\r\nSubject: " + encodedWords(subject) +
        "\r\nMIME-Version: 1.0\r\nContent-Type: text/plain; charset=utf-8\r\nContent-Transfer-Encoding: base64\r\n\r\n";
    // 100 bytes of text become 136 characters, sent as lines of 76 and 60. An empty text leaves
    // the body empty.
    const std::string body = CompressUtil::ToBase64(text);
    constexpr std::size_t line = 76;
    for (std::size_t at = 0; at < body.size(); at += line) message += body.substr(at, line) + "\r\n";
    return message;
}

void FeedbackMail::send(const std::string& subject, const std::string& text, std::function<void(bool)> done) {
    const Smtp::Mailbox from = sender();
    Smtp::send(from, recipient(), compose(from.address, recipient(), subject, text),
        [done = std::move(done)](const std::string& error) {
            LogHelper::Log(error.empty() ? "邮件发送成功！" : "SMTP错误: " + error);
            // An empty error means success. The task copies both the error and the callback, since
            // the error is just a reference here and may be gone when the task runs. The callback
            // must not be empty.
            MainThreadDispatcher::RunInMainThread([=] { done(error.empty()); });
        });
}
