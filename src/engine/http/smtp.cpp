#include "engine/http/smtp.h"

#include <algorithm>
#include <cstring>
#include <curl/curl.h>
#include <thread>
#include <vector>

struct Delivery {
    std::string message;
    std::size_t sent = 0;
    std::stop_token stop;
};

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

static std::string deliver(const Smtp::Mailbox& from, const std::string& to, Delivery& delivery) {
    CURL* easy = curl_easy_init();
    const std::string port = from.server.find(':') == std::string::npos ? ":587" : "";
    curl_slist* recipients = curl_slist_append(nullptr, ("<" + to + ">").c_str());
    curl_easy_setopt(easy, CURLOPT_URL, ("smtp://" + from.server + port).c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "smtp");
    curl_easy_setopt(easy, CURLOPT_USE_SSL, long(CURLUSESSL_ALL));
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
    const CURLcode result = curl_easy_perform(easy);
    curl_slist_free_all(recipients);
    curl_easy_cleanup(easy);
    return result == CURLE_OK ? "" : curl_easy_strerror(result);
}

void Smtp::send(
    const Mailbox& from, const std::string& to, std::string message, std::function<void(const std::string&)> done) {
    static std::vector<std::jthread> deliveries; // those under way are given up when the process ends
    deliveries.emplace_back([=, message = std::move(message)](const std::stop_token& stop) {
        Delivery delivery{message, 0, stop};
        const std::string error = deliver(from, to, delivery);
        if (!stop.stop_requested()) done(error);
    });
}
