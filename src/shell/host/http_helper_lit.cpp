/*
 * Sends GET and form POST requests through one helper, which sets the time-out and sorts replies
 * into two callbacks. A status from 200 to 299 hands the body to the first, anything else a short
 * reason to the second; either callback may be empty.
 */
#include "shell/host/http_helper_lit.h"

#include "core/formats/json.h"
#include "core/log_helper.h"
#include "engine/http/http.h"

static constexpr double patience = 3600; // seconds; there is no time-out of its own

static void ask(HttpRequest request, HttpHelperLit::Result onResult, HttpHelperLit::Result onError) {
    request.timeOut = patience;
    Http::send(std::move(request), [onResult, onError](const HttpReply& reply) {
        const bool good = reply.status >= 200 && reply.status < 300;
        if (good && onResult) onResult(reply.body);
        // Status 404 with the reason "Not Found" gives "404 Not Found"; a status of 0 passes the
        // reason alone.
        if (!good && onError) onError(reply.status ? std::to_string(reply.status) + " " + reply.reason : reply.reason);
    });
}

void HttpHelperLit::Get(const std::string& url, Result OnResult, Result OnErr) {
    ask({.url = url}, std::move(OnResult), std::move(OnErr));
}

// Secrets never reach the log.
static std::string readable(const HttpHelperLit::Pairs& paras) {
    JsonList list;
    for (const auto& [key, value] : paras) {
        // Keys are compared exactly, so a new secret field must be added here. The stars keep the
        // length: "abcd" is logged as "****".
        const bool secret = key == "TK" || key == "sign" || key == "sig" || key == "passWord" || key == "code";
        list.push_back(JsonObject{{"Key", key}, {"Value", secret ? std::string(value.size(), '*') : value}});
    }
    return Json(std::move(list)).text();
}

void HttpHelperLit::Post(const std::string& url, const Pairs& paras, Result OnResult, Result OnErr) {
    HttpRequest request{.url = url, .contentType = "application/x-www-form-urlencoded"};
    for (const auto& [key, value] : paras)
        request.body += (request.body.empty() ? "" : "&") + Http::formField(key, value);
    LogHelper::LogWarning("liteHttp发送: " + readable(paras));
    ask(std::move(request), std::move(OnResult), std::move(OnErr));
}
