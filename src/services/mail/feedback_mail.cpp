/*
 * Builds a plain-text UTF-8 e-mail by hand and passes it to the SMTP client. `send` reads the
 * mailbox from the settings, has `compose` write the message, and supplies one callback that logs
 * the outcome and carries a yes or no to the main thread. Missing settings end in that same
 * callback, so the caller hears by one route either way.
 */
#include "services/mail/feedback_mail.h"

#include "core/formats/compress.h"
#include "core/main_thread_dispatcher.h"
#include "engine/http/smtp.h"
#include "engine/log.h"
#include "engine/utf8.h"
#include "shell/settings/const.h"
#include "shell/settings/settings.h"

#include <cstdio>

// A header's words hold 75 characters at most, and each of them whole letters.
static std::string encodedWords(const std::string& text) {
    constexpr std::size_t most = 45;
    std::string words;
    for (std::size_t at = 0; at < text.size();) {
        // 45 bytes become 60 Base64 characters, and the 12 around them make 72, within the limit.
        // The end moves back while it stands inside a letter, so a word may hold fewer bytes.
        std::size_t end = std::min(at + most, text.size());
        while (end < text.size() && Utf8::isInside(text[end])) --end;
        // The space after the line break marks the next word as a continuation of the same header.
        words += (at ? "\r\n " : "") + ("=?UTF-8?B?" + CompressUtil::ToBase64(text.substr(at, end - at)) + "?=");
        at = end;
    }
    return words;
}

std::string FeedbackMail::compose(
    const std::string& from, const std::string& to, const std::string& subject, const std::string& text) {
    std::string message = "From: <" + from + ">\r\nTo: <" + to + ">\r\nSubject: " + encodedWords(subject) +
        "\r\nMIME-Version: 1.0\r\nContent-Type: text/plain; charset=utf-8\r\nContent-Transfer-Encoding: base64\r\n\r\n";
    const std::string body = CompressUtil::ToBase64(text);
    constexpr std::size_t line = 76;
    // 100 characters give lines of 76 and 24: `substr` stops at the end by itself. An empty text
    // adds no line.
    for (std::size_t at = 0; at < body.size(); at += line) message += body.substr(at, line) + "\r\n";
    return message;
}

static void logOutcome(const std::optional<Smtp::Failure>& failure) {
    using enum Smtp::Failure::Kind;
    if (!failure) return logInfo("邮件发送成功！");
    const auto& [kind, message, details] = *failure;
    if (kind == Other) {
        logInfo("邮件发送失败: " + message + "---" + details);
        std::printf("详细错误: %s\n", details.c_str());
        return;
    }
    logInfo((kind == Refused ? "SMTP错误: " : "IO错误: ") + message);
    logInfo("详细错误: " + details);
}

void FeedbackMail::send(const std::string& subject, const std::string& text, std::function<void(bool)> done) {
    const Smtp::Mailbox from{Settings::get("mail_server"), Settings::get("mail_sender"),
        GlobalConfig::mailAuthorizationCode(), Settings::get("mail_certificate")};
    const std::string to = Settings::get("mail_recipient");
    const auto tell = [done = std::move(done)](const std::optional<Smtp::Failure>& failure) {
        logOutcome(failure);
        // The task holds its own copy of `done` and a plain bool, so it needs nothing of `failure`
        // once this callback has returned.
        MainThreadDispatcher::RunInMainThread([done, isSent = !failure] { done(isSent); });
    };
    if (from.server.empty() || from.address.empty() || from.secret.empty() || to.empty())
        return tell(Smtp::Failure{Smtp::Failure::Kind::Other, "there is no mailbox",
            "mail_server, mail_sender, mail_authorization_code and mail_recipient must all be set"});
    Smtp::send(from, to, compose(from.address, to, subject, text), tell);
}
