#include "engine/http/http.h"

#include "engine/scene/guard.h"

#include <algorithm>
#include <arpa/inet.h>
#include <atomic>
#include <curl/curl.h>
#include <mutex>
#include <strings.h>
#include <thread>
#include <utility>

struct HttpCall::State {
    HttpRequest request;
    HttpReply reply;
    std::function<void(const HttpReply&)> done; // touched by the main thread only
    std::atomic<float> progress = 0;
    std::atomic<bool> cancelled = false;
    bool tooLong = false;
    curl_slist* headers = nullptr;
};

using Exchange = std::shared_ptr<HttpCall::State>;

static std::size_t takeBody(char* bytes, std::size_t, std::size_t count, void* user) {
    auto& state = *static_cast<HttpCall::State*>(user);
    state.tooLong = state.reply.body.size() + count > state.request.limit;
    if (state.tooLong || state.cancelled) return 0;
    state.reply.body.append(bytes, count);
    return count;
}

static std::size_t takeHeader(char* bytes, std::size_t, std::size_t count, void* user) {
    auto& reply = static_cast<HttpCall::State*>(user)->reply;
    std::string_view line(bytes, count);
    while (!line.empty() && (line.back() == '\r' || line.back() == '\n')) line.remove_suffix(1);
    if (line.starts_with("HTTP/")) { // a new answer, perhaps after "100 Continue"
        reply.headers.clear();
        const auto code = line.find(' ');
        const auto words = code == line.npos ? code : line.find(' ', code + 1);
        reply.reason = words == line.npos ? "" : line.substr(words + 1);
    } else if (!line.empty()) {
        reply.headers.emplace_back(line);
    }
    return count;
}

static int noteProgress(void* user, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
    auto& state = *static_cast<HttpCall::State*>(user);
    state.progress = total > 0 ? std::min(1.f, float(double(now) / double(total))) : 0.f;
    return state.cancelled;
}

static CURL* prepare(HttpCall::State& state) {
    CURL* easy = curl_easy_init();
    const HttpRequest& request = state.request;
    for (const std::string& header : request.headers) state.headers = curl_slist_append(state.headers, header.c_str());
    if (!request.body.empty() || !request.contentType.empty()) {
        const std::string type = request.contentType.empty() ? "application/octet-stream" : request.contentType;
        state.headers = curl_slist_append(state.headers, ("Content-Type: " + type).c_str());
        state.headers = curl_slist_append(state.headers, "Expect:"); // or a small server makes us wait a second
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.body.data());
    }
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, state.headers);
    curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
    // What leaves this machine is encrypted; what stays on it needs no proxy.
    const bool isLocal = Http::isLoopback(request.url);
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, isLocal ? "http,https" : "https");
    if (isLocal) curl_easy_setopt(easy, CURLOPT_NOPROXY, "*");
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, long(request.timeOut * 1000));
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, takeBody);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, &state);
    curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, takeHeader);
    curl_easy_setopt(easy, CURLOPT_HEADERDATA, &state);
    curl_easy_setopt(easy, CURLOPT_XFERINFOFUNCTION, noteProgress);
    curl_easy_setopt(easy, CURLOPT_XFERINFODATA, &state);
    curl_easy_setopt(easy, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(easy, CURLOPT_PRIVATE, &state);
    return easy;
}

namespace {

// One thread serves all exchanges; finished ones wait here for the main thread.
class HttpWorker {
public:
    HttpWorker() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        thread = std::thread([this] { work(); });
    }

    ~HttpWorker() {
        ending = true;
        curl_multi_wakeup(multi);
        thread.join();
        curl_multi_cleanup(multi);
    }

    void send(Exchange exchange) {
        {
            std::lock_guard lock(mutex);
            fresh.push_back(std::move(exchange));
        }
        curl_multi_wakeup(multi);
    }

    void wake() { curl_multi_wakeup(multi); }

    std::vector<Exchange> takeFinished() {
        std::lock_guard lock(mutex);
        return std::exchange(finished, {});
    }

private:
    struct Transfer {
        CURL* easy;
        Exchange exchange;
    };

    void work() {
        while (!ending) {
            begin();
            int running = 0;
            curl_multi_perform(multi, &running);
            int left = 0;
            while (CURLMsg* message = curl_multi_info_read(multi, &left))
                if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
            dropCancelled();
            curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
        }
        while (!transfers.empty()) close(transfers.begin());
    }

    void begin() {
        std::vector<Exchange> now;
        {
            std::lock_guard lock(mutex);
            now.swap(fresh);
        }
        for (Exchange& exchange : now) {
            CURL* easy = prepare(*exchange);
            curl_multi_add_handle(multi, easy);
            transfers.push_back({easy, std::move(exchange)});
        }
    }

    void end(CURL* easy, CURLcode result) {
        const auto transfer =
            std::find_if(transfers.begin(), transfers.end(), [easy](const Transfer& t) { return t.easy == easy; });
        const Exchange exchange = transfer->exchange;
        HttpReply& reply = exchange->reply;
        if (result == CURLE_OK) {
            long status = 0;
            curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
            reply.status = int(status);
            exchange->progress = 1;
        } else {
            reply = {};
            reply.reason = exchange->tooLong ? "the answer is too long" : curl_easy_strerror(result);
            reply.timedOut = result == CURLE_OPERATION_TIMEDOUT;
        }
        close(transfer);
        std::lock_guard lock(mutex);
        finished.push_back(exchange);
    }

    void dropCancelled() {
        for (std::size_t i = transfers.size(); i-- > 0;)
            if (transfers[i].exchange->cancelled) close(transfers.begin() + std::ptrdiff_t(i));
    }

    void close(std::vector<Transfer>::iterator transfer) {
        curl_multi_remove_handle(multi, transfer->easy);
        curl_easy_cleanup(transfer->easy);
        curl_slist_free_all(std::exchange(transfer->exchange->headers, nullptr));
        transfers.erase(transfer);
    }

    CURLM* multi;
    std::vector<Transfer> transfers;
    std::mutex mutex;
    std::vector<Exchange> fresh, finished;
    std::atomic<bool> ending = false;
    std::thread thread;
};

}

static std::unique_ptr<HttpWorker> worker;
static std::vector<Exchange> underWay; // of the main thread

std::string HttpReply::header(std::string_view name) const {
    for (const std::string& line : headers) {
        if (line.size() <= name.size() || line[name.size()] != ':') continue;
        if (::strncasecmp(line.data(), name.data(), name.size()) != 0) continue;
        const auto value = line.find_first_not_of(" \t", name.size() + 1);
        return value == line.npos ? "" : line.substr(value);
    }
    return {};
}

float HttpCall::progress() const { return state ? state->progress.load() : 0; }

void HttpCall::cancel() {
    if (!state || state->cancelled.exchange(true)) return;
    state->done = nullptr;
    std::erase(underWay, state);
    if (worker) worker->wake();
}

namespace Http {

HttpCall send(HttpRequest request, std::function<void(const HttpReply&)> done) {
    if (!worker) worker = std::make_unique<HttpWorker>();
    const auto state = std::make_shared<HttpCall::State>();
    state->request = std::move(request);
    state->done = std::move(done);
    underWay.push_back(state);
    worker->send(state);
    return {state};
}

std::string formField(std::string_view name, std::string_view value) {
    const auto encoded = [](std::string_view text) {
        static const char* digits = "0123456789ABCDEF";
        std::string safe;
        for (const unsigned char c : text) {
            if (std::isalnum(c) || c == '-' || c == '_' || c == '.' || c == '~')
                safe += char(c);
            else
                safe += {'%', digits[c >> 4], digits[c & 15]};
        }
        return safe;
    };
    return encoded(name) + "=" + encoded(value);
}

bool busy() { return !underWay.empty(); }

bool isLoopback(const std::string& url) {
    CURLU* parts = curl_url();
    char* name = nullptr;
    if (curl_url_set(parts, CURLUPART_URL, url.c_str(), CURLU_DEFAULT_SCHEME) == CURLUE_OK)
        curl_url_get(parts, CURLUPART_HOST, &name, 0);
    const std::string host = name ? name : "";
    curl_free(name);
    curl_url_cleanup(parts);
    in_addr address{};
    if (inet_pton(AF_INET, host.c_str(), &address) == 1) return ntohl(address.s_addr) >> 24 == IN_LOOPBACKNET;
    return host == "localhost" || host == "[::1]";
}

void deliver() {
    if (!worker) return;
    for (const Exchange& exchange : worker->takeFinished()) {
        std::erase(underWay, exchange);
        const auto done = std::exchange(exchange->done, nullptr);
        if (done) guarded("a request", "answer", [&] { done(exchange->reply); });
    }
}

void shutDown() {
    for (const Exchange& exchange : std::exchange(underWay, {})) {
        exchange->done = nullptr;
        exchange->cancelled = true;
    }
    worker.reset();
}

}
