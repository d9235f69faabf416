#include "net/http_helper.h"

#include "core/formats/data_error.h"
#include "core/formats/digest.h"
#include "core/log_helper.h"
#include "core/main_thread_dispatcher.h"
#include "engine/files/files.h"
#include "engine/http/http.h"
#include "shell/dialogs/tips_window.h"
#include "shell/settings/const.h"

#include <algorithm>

// Downloads are kept under their entity tags, which are the digests of their bytes. The index tells the tag of each
// address, with the quotes in which it came.
using Index = OrderedMap<std::string, std::string>;

static constexpr std::size_t longest = 2 << 20;

static std::string unquoted(std::string tag) {
    std::erase(tag, '"');
    return tag;
}

// Tags come from outside, so only plain ones may name a file.
static std::string fileOf(const std::string& tag) {
    const bool plain = !tag.empty() && std::all_of(tag.begin(), tag.end(), [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '-' || c == '_';
    });
    return plain ? std::string(Const::HttpDownloadCachePath) + "/" + tag : "";
}

static std::optional<std::string> readCached(const std::string& tag) {
    const std::string file = fileOf(tag);
    return file.empty() ? std::nullopt : Files::read(file);
}

static Index readIndex() {
    const auto text = Files::read(Const::HttpDownloadCacheDBfile);
    if (!text) return {};
    const Json json = Json::parse(*text);
    if (!json.object()) throw DataError("the index of downloads is no object");
    return fromJson<Index>(json);
}

static void forgetAll() {
    Files::remove(Const::HttpDownloadCacheDBfile);
    for (const std::string& name : Files::list(Const::HttpDownloadCachePath))
        Files::remove(std::string(Const::HttpDownloadCachePath) + "/" + name);
}

// The tag of the copy on this device; "0" without a good one.
static std::string cachedTag(const std::string& url) {
    try {
        const std::string tag = unquoted(readIndex().get(url));
        const auto bytes = readCached(tag);
        if (!bytes) return "0";
        std::string digest = Md5(*bytes);
        std::transform(digest.begin(), digest.end(), digest.begin(), ::toupper);
        if (digest == tag) return tag;
        LogHelper::LogError(url + "的本地文件损坏!\n etag:" + tag + ", MD5:" + digest);
        MainThreadDispatcher::RunInMainThread([] {
            UI_TipsWindow::InitFloatWaringDialog(
                "检测到本地文件有异常损坏!\n (正在尝试自动修复) \n 请您随时关注手机健康状态.");
        });
    } catch (const DataError& error) {
        LogHelper::LogError("httpHelper 捕获异常 " + std::string(error.what()));
        forgetAll();
    }
    return "0";
}

bool HttpHelper::FileExist(const std::string& url, std::string& etag) {
    etag = cachedTag(url);
    return etag != "0";
}

// The index changes between the writing of the new file and the removal of the old one, so it never names a missing
// one.
void HttpHelper::UpdateFile(const std::string& url, const std::string& eTag, const std::string& data) {
    const std::string file = fileOf(unquoted(eTag));
    if (file.empty()) return;
    Index index = readIndex();
    const std::string old = fileOf(unquoted(index.get(url)));
    index[url] = eTag;
    if (!Files::write(file, data) || !Files::write(Const::HttpDownloadCacheDBfile, toJson(index).text()))
        throw DataError("there is no place for it");
    if (!old.empty() && old != file) Files::remove(old);
}

// Throws a DataError when nothing usable came.
static std::string take(const std::string& url, const std::string& known, const HttpReply& reply) {
    if (reply.status == 304) {
        auto bytes = readCached(known);
        if (!bytes) throw DataError("the copy on this device has gone");
        return *std::move(bytes);
    }
    if (reply.status < 200 || reply.status > 299) throw DataError(std::to_string(reply.status) + " " + reply.reason);
    const std::string tag = reply.header("ETag");
    if (tag.empty()) throw DataError("it came without an entity tag");
    try {
        HttpHelper::UpdateFile(url, tag, reply.body);
    } catch (const DataError& error) { // it is only fetched again next time
        LogHelper::LogError("The download of " + url + " can't be kept: " + error.what());
    }
    return reply.body;
}

void HttpHelper::DownLoadWithCache(const std::string& url, Download done) {
    std::string tag;
    FileExist(url, tag);
    HttpRequest request{.url = url, .headers = {"If-None-Match: \"" + tag + "\""}, .limit = longest};
    Http::send(std::move(request), [url, tag, done = std::move(done)](const HttpReply& reply) {
        std::string bytes;
        try {
            bytes = take(url, tag, reply);
        } catch (const DataError& error) {
            LogHelper::LogError("The download of " + url + " failed: " + error.what());
        }
        done(bytes);
    });
}

void HttpHelper::Get(const std::string& url, Download done) {
    Http::send({.url = url, .limit = longest}, [done = std::move(done)](const HttpReply& reply) {
        if (!reply.ok()) LogHelper::LogError("There is no answer: " + reply.reason);
        done(reply.ok() ? reply.body : "");
    });
}
