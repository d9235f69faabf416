#include "engine/http/smtp.h"

#include "engine/http/http.h"

#include <algorithm>
#include <atomic>
#include <cstring>
#include <curl/curl.h>
#include <thread>
#include <vector>

namespace {

struct Delivery {
    std::string message;
    std::size_t sent = 0;
    std::stop_token stop;
};

}

static std::atomic<int> lettersUnderWay = 0;

static std::size_t give(char* room, std::size_t size, std::size_t count, void* user) {
    auto& delivery = *static_cast<Delivery*>(user);
    const std::size_t bytes = std::min(size * count, delivery.message.size() - delivery.sent);
    std::memcpy(room, delivery.message.data() + delivery.sent, bytes);
    delivery.sent += bytes;
    return bytes;
}

static int isStopped(void* user, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return static_cast<Delivery*>(user)->stop.stop_requested();
}

static Smtp::Failure::Kind kindOf(CURLcode result, long lastAnswer) {
    using enum Smtp::Failure::Kind;
    if (lastAnswer >= 400) return Refused;
    switch (result) {
    case CURLE_USE_SSL_FAILED:
    case CURLE_PEER_FAILED_VERIFICATION:
    case CURLE_LOGIN_DENIED:
    case CURLE_WEIRD_SERVER_REPLY:
        return Refused;
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_CONNECT:
    case CURLE_SSL_CONNECT_ERROR:
    case CURLE_OPERATION_TIMEDOUT:
    case CURLE_SEND_ERROR:
    case CURLE_RECV_ERROR:
        return Connection;
    default:
        return Other;
    }
}

static std::optional<Smtp::Failure> deliver(const Smtp::Mailbox& from, const std::string& to, Delivery& delivery) {
    CURL* easy = curl_easy_init();
    const std::string port = from.server.find(':') == std::string::npos ? ":587" : "";
    curl_slist* recipients = curl_slist_append(nullptr, ("<" + to + ">").c_str());
    curl_easy_setopt(easy, CURLOPT_URL, ("smtp://" + from.server + port).c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "smtp");
    if (Http::isLoopback(from.server)) curl_easy_setopt(easy, CURLOPT_NOPROXY, "*");
    curl_easy_setopt(easy, CURLOPT_USE_SSL, long(CURLUSESSL_ALL));
    if (!from.certificate.empty()) {
        curl_easy_setopt(easy, CURLOPT_CAINFO, from.certificate.c_str());
        curl_easy_setopt(easy, CURLOPT_CAPATH, nullptr);
    }
    curl_easy_setopt(easy, CURLOPT_USERNAME, from.address.c_str());
    curl_easy_setopt(easy, CURLOPT_PASSWORD, from.secret.c_str());
    curl_easy_setopt(easy, CURLOPT_MAIL_FROM, ("<" + from.address + ">").c_str());
    curl_easy_setopt(easy, CURLOPT_MAIL_RCPT, recipients);
    curl_easy_setopt(easy, CURLOPT_UPLOAD, 1L);
    curl_easy_setopt(easy, CURLOPT_READFUNCTION, give);
    curl_easy_setopt(easy, CURLOPT_READDATA, &delivery);
    curl_easy_setopt(easy, CURLOPT_XFERINFOFUNCTION, isStopped);
    curl_easy_setopt(easy, CURLOPT_XFERINFODATA, &delivery);
    curl_easy_setopt(easy, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, 200'000L);
    char details[CURL_ERROR_SIZE] = "";
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, details);
    const CURLcode result = curl_easy_perform(easy);
    long lastAnswer = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &lastAnswer);
    curl_slist_free_all(recipients);
    curl_easy_cleanup(easy);
    if (result == CURLE_OK) return std::nullopt;
    return Smtp::Failure{kindOf(result, lastAnswer), curl_easy_strerror(result), details};
}

void Smtp::send(const Mailbox& from, const std::string& to, std::string message, Done done) {
    static std::vector<std::jthread> deliveries; // those under way are given up when the process ends
    if (lettersUnderWay++ == 0) deliveries.clear();
    deliveries.emplace_back([=, message = std::move(message)](const std::stop_token& stop) {
        Delivery delivery{message, 0, stop};
        const auto failure = deliver(from, to, delivery);
        if (!stop.stop_requested()) done(failure);
        --lettersUnderWay;
    });
}

bool Smtp::busy() { return lettersUnderWay > 0; }
