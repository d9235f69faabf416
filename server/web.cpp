/*
 * Answers a game client over HTTP with game commands, data files, account calls and two text
 * pages, and takes orders that steer the server while it runs. The routes bound in open capture
 * this, so the Web object must outlive the server's use of them. A command is unpacked, answered
 * by game and packed again, and faults may replace, delay or break that reply. Orders and commands
 * meet in two shared members: order puts a fault into faults for command to draw later, and
 * changes through game the records that commands work on.
 */
#include "server/web.h"

#include "core/dates.h"
#include "core/formats/compress.h"
#include "core/formats/digest.h"
#include "core/texts/str_parser.h"
#include "engine/clock.h"
#include "engine/files/read_whole.h"
#include "server/belongings.h"
#include "server/commands/shop.h"
#include "server/progress.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <thread>

namespace StandIn {

constexpr const char* binary = "application/octet-stream";
constexpr const char* jsonText = "application/json; charset=utf-8";

// A client that has the file already is only told so.
static void sendFile(const std::string& path, const httplib::Request& request, httplib::Response& response) {
    const auto bytes = Files::readWhole(path);
    if (!bytes) return void(response.status = 404);
    std::string tag = '"' + Md5(*bytes) + '"'; // in capitals, as the client checks its copies
    std::ranges::transform(tag, tag.begin(), [](unsigned char c) { return char(std::toupper(c)); });
    response.set_header("ETag", tag);
    // The tag keeps its quotes, so a request without the header never matches. The comparison
    // takes the header as a whole: a list of tags or a weak tag gets the full file. The ETag is
    // set before this, so a 304 carries it too.
    if (request.get_header_value("If-None-Match") == tag) return void(response.status = 304);
    response.set_content(*bytes, binary);
}

// Sends the begin of an answer and closes the connection.
static void breakOff(const std::string& answer, std::size_t sent, httplib::Response& response) {
    // The promised length is one more than the answer, so it is never reached. The first call
    // writes the begin at offset 0; the next comes with a later offset and returns false, which
    // makes httplib give up the connection. With sent = 0 the very first call returns false.
    response.set_content_provider(answer.size() + 1, binary,
        [begin = answer.substr(0, sent)](std::size_t offset, std::size_t, httplib::DataSink& sink) {
            if (!offset && !begin.empty()) return sink.write(begin.data(), begin.size());
            return false;
        });
}

// Requests and answers travel as JSON in raw DEFLATE.
static std::optional<ReqVo> unpack(const std::string& body) {
    try {
        return fromJson<ReqVo>(Json::parse(CompressUtil::InFlate(body, CompressUtil::MaxDataLenght)));
    } catch (const DataError&) {
        // A body that raises DataError becomes an empty optional, which command answers with
        // paras_err.
        return {};
    }
}

static std::string pack(const RespVo& reply) { return CompressUtil::Deflate(toJson(reply).text()); }

void Web::command(const httplib::Request& request, httplib::Response& response) {
    const auto wish = unpack(request.body);
    // An unreadable request counts as command 0, so it passes through faults like the others.
    const int cmd = wish ? wish->cmd : 0;
    // Drawn before the game sees the command: a refusal sends its value as the error code, without
    // data, and leaves the player's record alone.
    if (const auto refusal = faults.take(cmd, true))
        return response.set_content(pack({refusal->value, {}, serverNow()}), binary);
    const std::string answer = pack(wish ? game.answer(*wish) : RespVo{ErrCode::paras_err, {}, serverNow()});
    // Drawn after the game has answered. Whatever the command changed stands, even if the client
    // gets half an answer or none.
    const auto fault = faults.take(cmd, false);
    if (!fault) return response.set_content(answer, binary);
    switch (fault->kind) {
    case FaultKind::Late:
        // The value is in seconds and holds up the thread that serves this request; the full
        // answer follows below the switch.
        std::this_thread::sleep_for(std::chrono::seconds(fault->value));
        break;
    case FaultKind::Cut:
        // An answer of 300 bytes is announced as 301 and stops after 150.
        return breakOff(answer, answer.size() / 2, response);
    case FaultKind::Drop:
        return breakOff(answer, 0, response);
    case FaultKind::Nonsense:
        return response.set_content("<html>502</html>", binary);
    case FaultKind::Status:
        // The answer is discarded, and the client gets the bare status.
        return void(response.status = fault->value);
    case FaultKind::Refuse:
        break;
    }
    response.set_content(answer, binary);
}

std::string Web::order(const std::string& what, const httplib::Request& request) {
    // Gives the default when the parameter does not parse as an int.
    const auto number = [&](const char* name, int otherwise) {
        return StrParser::TryParse<int>(request.get_param_value(name)).value_or(otherwise);
    };
    const std::string uid = request.get_param_value("uid");
    // Each word leads to its kind and the value used when the request names none. The value is an
    // error code for refuse, seconds for late and an HTTP status for status; command ignores it
    // for cut, nonsense and drop. So "status" with value=500 and times=2 orders 500 in place of
    // 503, with a count of 2.
    static const std::map<std::string, std::pair<FaultKind, int>> kinds = {
        {"refuse", {FaultKind::Refuse, ErrCode::ope_err}},
        {"late", {FaultKind::Late, 5}},
        {"cut", {FaultKind::Cut, 0}},
        {"nonsense", {FaultKind::Nonsense, 0}},
        {"drop", {FaultKind::Drop, 0}},
        {"status", {FaultKind::Status, 503}},
    };
    if (const auto kind = kinds.find(what); kind != kinds.end()) {
        faults.order({kind->second.first, number("cmd", 0), number("value", kind->second.second), number("times", 1)});
        return "ordered";
    }
    if (what == "well") return faults.clear(), "all is well";
    if (what == "code") return accounts.codeOf(request.get_param_value("phone"));
    if (what == "clock") {
        Clock::jump(number("seconds", daySeconds));
        return "it is " + std::to_string(serverNow());
    }
    const auto change = [&](const std::function<void(PlayerRecord&)>& change) {
        // The text depends only on whether game.change found a record for uid, not on what the
        // change did to it.
        return game.change(uid, change) ? "given" : "nobody is signed in";
    };
    if (what == "player") {
        // Reads through change as well. The text set here survives only if the lambda is never
        // run, so the result of change can be ignored.
        std::string told = "nobody is signed in";
        change([&](PlayerRecord& record) { told = toJson(record.player).text(); });
        return told;
    }
    if (what == "grant") return change([&](PlayerRecord& record) { grant(record, request.get_param_value("items")); });
    // Sets the gold rather than adding to it; a negative or missing number leaves 0.
    if (what == "purse")
        return change([&](PlayerRecord& record) { record.player.baseInfo.gold = std::max(number("gold", 0), 0); });
    if (what == "pass") return change([&](PlayerRecord& record) { passStages(record, number("stages", 1)); });
    if (what == "news")
        return change([&](PlayerRecord& record) {
            spreadNews(record, request.get_param_value("player"), request.get_param_value("treasure"));
        });
    const auto buy = [&](bool (*sell)(PlayerRecord&, int), const char* name) {
        // Starts as true so that, when nobody is signed in and sell never runs, the answer of
        // change comes through instead of the shop's.
        bool isSold = true;
        const char* answer = change([&](PlayerRecord& record) { isSold = sell(record, number(name, 1)); });
        return isSold ? answer : "the shop has no such thing";
    };
    // Must stand before the plain topup below, which would otherwise take requests with a pack
    // too.
    if (what == "topup" && request.has_param("pack")) return buy(buyYuanbaoPack, "pack");
    if (what == "topup") return change([&](PlayerRecord& record) { topUp(record, number("yuanbao", 60)); });
    if (what == "monthcard") return buy(buyMonthCard, "card");
    if (what == "battlepass") return change([&](PlayerRecord& record) { buyPass(record, number("kind", 9)); });
    // An unknown order gives an empty text, which the route in open turns into a 404.
    return "";
}

void Web::open(httplib::Server& server) {
    server.set_tcp_nodelay(true);
    // Matches both /kovu2026_tap/Gameserver/App/ and /kovu2026/x/Gameserver/App/, where x is any
    // single path segment.
    server.Post(R"(/kovu2026(_tap|/[^/]+)/Gameserver/App/)",
        [this](const httplib::Request& request, httplib::Response& response) { command(request, response); });
    server.Get(R"(/kovu2026/[^/]+/cfg/[^/]+/Client\.msgp)",
        [this](
            const httplib::Request& request, httplib::Response& response) { sendFile(gameData, request, response); });
    server.Get("/kovu2026/senswords.txt",
        [this](const httplib::Request& request, httplib::Response& response) { sendFile(words, request, response); });
    server.Get(R"(/pema/Res/UpdateAndroid/(\w+\.bundle))",
        [this](const httplib::Request& request, httplib::Response& response) {
            // The pattern allows no slash in the name, so the file is looked up in the directory
            // that holds words.
            sendFile(std::filesystem::path(words).replace_filename(request.matches[1].str()), request, response);
        });
    // The lambda copies page because the loop variable is gone when a request comes; the pointer
    // itself stays valid, as it leads to a literal.
    for (const auto& [path, page] : {std::pair("/kovu2024/User_agreement.html", "agreement.html"),
             std::pair("/kovu2024/tarvo/Privacy.html", "privacy.html")})
        server.Get(path, [this, page = page](const httplib::Request&, httplib::Response& response) {
            const auto text = Files::readWhole(std::filesystem::path(words).replace_filename(page));
            response.set_content(text.value_or(""), "text/html; charset=utf-8");
        });

    server.Post(
        "/sdk/WebServer/Amfphp/index.php", [this](const httplib::Request& request, httplib::Response& response) {
            response.set_content(accounts.answer(request.body), jsonText);
        });
    server.Post("/sdk/WebServer/Amfphp/service_call/InquireApi/ReportGTS.php",
        [this](const httplib::Request& request, httplib::Response& response) {
            response.set_content(accounts.report(request.body), jsonText);
        });

    server.Post(R"(/order/([a-z]+))", [this](const httplib::Request& request, httplib::Response& response) {
        std::string said;
        try {
            said = order(request.matches[1], request);
        } catch (const DataError& error) {
            // Bad data in an order is told to the caller as ordinary text.
            said = error.what();
        }
        if (said.empty()) response.status = 404;
        response.set_content(said + "\n", "text/plain; charset=utf-8");
    });
}

}
