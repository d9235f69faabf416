/*
 * Runs the shell's downloads, text requests and statistics against an HTTP server that listens on
 * a thread of its own. A test puts bytes under a path, lets the client ask, and compares the
 * callbacks, dialogs, stored files or recorded requests with what it expects. A path without bytes
 * is answered with 404, which is how failures are made. Both threads use the answers and the list
 * of requests, so each access to them holds the mutex.
 */
#include "core/log_helper.h"
#include "engine/app/driver.h"
#include "engine/http/http.h"
#include "shell/dialogs/download_dialog.h"
#include "shell/host/http_helper_lit.h"
#include "shell/host/stat_helper.h"
#include "shell/resources/resource_helper.h"
#include "shell/settings/settings.h"
#include "shell/shell_fixture.h"
#include "support/log_watch.h"
#include "support/settle.h"

#include <filesystem>
#include <fstream>
#include <httplib.h>
#include <map>
#include <mutex>
#include <thread>

// The storage and the game server are one server on this machine. It has what a test puts there, and nothing else.
class DownloadTest : public ShellTest {
protected:
    using Lines = std::vector<std::string>;

    std::string address;

    void SetUp() override {
        ShellTest::SetUp();
        const auto answer = [this](const httplib::Request& request, httplib::Response& response) {
            const std::lock_guard guard(mutex);
            // The body is kept as it was sent, so a test sees its encoding too; without a body the
            // entry ends after the path, as in "GET /news".
            asked.push_back(request.method + " " + request.path + (request.body.empty() ? "" : " " + request.body));
            if (const auto file = files.find(request.path); file != files.end())
                response.set_content(file->second, "application/octet-stream");
            else
                response.status = 404;
        };
        server.Get(".*", answer).Post(".*", answer).set_tcp_nodelay(true);
        // Binding comes before listening because the system picks the port, and the settings below
        // need its number.
        const std::string host = "127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
        address = "http://" + host;
        Settings::set("storage_base", address);
        Settings::set("server_host", host);
        // The loop after this waits until the server runs: stop() does nothing to a server that is
        // not running yet, and the join in TearDown would then wait without end.
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }

    void TearDown() override {
        ShellTest::TearDown();
        // The client lets go while the server still answers. The join comes last because the
        // thread ends only after stop() has broken off its listening.
        Http::shutDown();
        server.stop();
        thread.join();
    }

    void put(const std::string& path, const std::string& bytes) {
        const std::lock_guard guard(mutex);
        files[path] = bytes;
    }
    Lines takeAsked() {
        const std::lock_guard guard(mutex);
        // Leaves an empty list behind, so the next call tells of later requests alone.
        return std::exchange(asked, {});
    }

private:
    httplib::Server server;
    std::thread thread;
    std::mutex mutex;
    std::map<std::string, std::string> files;
    Lines asked;
};

// The storage has one of the two files that the game asks for.
TEST_F(DownloadTest, AFileThatCannotBeHadDoesNotKeepBackTheOthers) {
    put("/pema/Res/UpdateAndroid/new.bundle", "bundle 1\n\n");
    const std::string game = data + "/game";
    std::filesystem::create_directories(game + "/texts");
    // The game folder is replaced as a whole, so the real window templates are linked into it.
    std::filesystem::create_directory_symlink(std::filesystem::path(ASSETS_DIR) / "windows", game + "/windows");
    // The \r and the empty line must not count: the dialog below shows a clean name and 1/2, not
    // 1/3.
    std::ofstream(game + "/texts/ResDownloadList") << "gone.bundle\r\n\nnew.bundle\n";
    Files::setFolders(data, game);
    UI_DownloadDialog::Instance->Open();
    EXPECT_EQ(textOf("ForeverUI/UI_DownloadDialog/Panel/content"), "正在下载：gone.bundle (0%)  (总进度：1/2)");
    settle([] { return sees("ForeverUI/UI_DownloadDialog/Panel"); });
    EXPECT_EQ(Files::list("Res"), std::vector<std::string>{"new.bundle"});
    // The mark is set although one of the two files failed.
    EXPECT_EQ(Preferences::getInt("PEMA_DownloadList"), 1);
}

TEST_F(DownloadTest, AMissingBundleIsDownloadedWhenThePlayerAgreesAndKeptOnlyWhenWhole) {
    const std::string whole = Bundle{"UI_Late", {{"UI_Late.window", "window UI_Late\n  text Word \"来了\""}}}.packed();
    // One byte short, yet the server answers with success, so only the check of the bundle itself
    // can reject it.
    put("/pema/Res/UpdateAndroid/UI_Cut.bundle", whole.substr(0, whole.size() - 1));
    put("/pema/Res/UpdateAndroid/UI_Late.bundle", whole);
    const std::string box = "ForeverUI/UI_CueDialog/CueDialog/Panel/",
                      spinner = "ForeverUI/UI_LoadingWindow/Root/LoadPanel";
    for (const std::string name : {"UI_Gone", "UI_Cut", "UI_Late"}) {
        SCOPED_TRACE(name);
        const bool comes = name == "UI_Late";
        Lines heard;
        const auto hear = [&](const Bundle* bundle) { heard.push_back(bundle ? bundle->name : "none"); };
        // Two callers want the same bundle. Both are answered, but the server is asked once.
        for (int i = 0; i < 2; ++i) ResourceHelper::Instance().LoadResourceBundleAsync(name, hear, true);
        pass(1);
        EXPECT_EQ(textOf(box + "content"), name + "加载资源失败，是否重新下载该资源？");
        tap(box + "ButtonConfirm");
        EXPECT_TRUE(sees(spinner));
        settle();
        EXPECT_FALSE(sees(spinner));
        EXPECT_EQ(heard, Lines(2, comes ? name : "none"));
        EXPECT_EQ(Files::exists("Res/" + name + ".bundle"), comes);
    }
    // Empties the memory, so the window below has to come from the file in Res.
    ResourceHelper::Instance().ClearAllResourceBundle();
    PanelHelper::Instance().ShowPanel("UI_Late");
    EXPECT_EQ(textOf("UI_Late/Word"), "来了");
    // One request for each of the three names; showing the window added none.
    EXPECT_EQ(takeAsked().size(), 3u) << "it is on the device from now on";
}

TEST_F(DownloadTest, ThePlayerIsAskedForOneMissingBundleAndTheOtherIsAnsweredWithNone) {
    const std::string box = "ForeverUI/UI_CueDialog/CueDialog/Panel/";
    Lines heard;
    for (const std::string name : {"UI_Gone", "UI_Lost"})
        ResourceHelper::Instance().LoadResourceBundleAsync(
            name, [&heard, name](const Bundle* bundle) { heard.push_back(name + (bundle ? " came" : "")); }, true);
    pass(1);
    // The box is taken by UI_Gone, so UI_Lost gets its null at once, before the player has
    // answered anything.
    EXPECT_EQ(heard, Lines{"UI_Lost"});
    tap(box + "ButtonCancel");
    EXPECT_EQ(heard, (Lines{"UI_Lost", "UI_Gone"}));
}

TEST_F(DownloadTest, ATextIsFetchedOrPostedForAndOnlyTheLightClientTellsOfAFailure) {
    const LogWatch watch;
    LogHelper::SetLogger(LogHelper::DefaultLogger);
    put("/news", "新消息");
    std::string heard;
    const auto hear = [&](const std::string& text) { heard += text; };
    const auto fail = [&](const std::string& why) { heard += "failed: " + why; };
    const std::string news = address + "/news", gone = address + "/gone";
    ResourceHelper& resources = ResourceHelper::Instance();
    HttpHelperLit& light = HttpHelperLit::Instance();
    // Each row has a request, what the server must have received and what the callbacks must have
    // added to heard. An empty address sends nothing at all.
    const struct {
        std::function<void()> ask;
        Lines asked;
        const char* heard;
    } cases[] = {
        {[&] { resources.LoadText(news, hear); }, {"GET /news"}, "新消息"},
        {[&] {
             // Values are percent-encoded byte by byte: "1&2" becomes 1%262, and 悟 becomes its
             // three UTF-8 bytes.
             resources.LoadText(news, hear, {{"a", "1&2"}, {"b", "悟"}});
         },
            {"POST /news a=1%262&b=%E6%82%9F"}, "新消息"},
        {[&] { resources.LoadText(gone, hear); }, {"GET /gone"}, ""},
        {[&] { resources.LoadText("", hear); }, {}, ""},
        {[&] { light.Get(news, hear, fail); }, {"GET /news"}, "新消息"},
        {[&] {
             // A space is sent as %20, not as a plus sign.
             light.Post(news, {{"z", "1 2"}, {"TK", "hush"}}, hear, fail);
         },
            {"POST /news z=1%202&TK=hush"}, "新消息"},
        {[&] {
             // The failure callback gets the status and its reason; the last row passes no such
             // callback and hears nothing.
             light.Post(gone, {{"a", "1"}}, hear, fail);
         },
            {"POST /gone a=1"}, "failed: 404 Not Found"},
        {[&] { light.Get(gone, hear); }, {"GET /gone"}, ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        c.ask();
        settle();
        EXPECT_EQ(takeAsked(), c.asked);
        EXPECT_EQ(std::exchange(heard, ""), c.heard);
    }
    EXPECT_TRUE(wasLogged("liteHttp发送: "));
    // The value of TK went to the server in clear, but must not stand in the log.
    EXPECT_FALSE(wasLogged("hush"));
    LogHelper::SetLogger(nullptr);
}

TEST_F(DownloadTest, StatisticsAreSentAgainUntilTheyGetThrough) {
    const std::string path = "/kovu2026/dev/Gameserver/App/service_call/InquireApi/ReportStatLog.php";
    // Fields that the caller leaves out are filled in: UID becomes "-" and zoneid becomes 0.
    const std::string first = "POST " + path + " eventName=intro&EArgKey=skip&EArgValue=1&UID=-&zoneid=0";
    const std::string second = "POST " + path + " eventName=gate&EArgKey=id&EArgValue=2&UID=77&zoneid=3";
    StatHelper& statistics = StatHelper::Instance();
    std::thread([&] { statistics.add({"intro", "skip", "1"}); }).join();
    statistics.add({"gate", "id", "2", "77", "3"});
    Driver::frame();
    Driver::finishRequests();
    // Both events wait, but one is sent at a time, and this one got a 404.
    EXPECT_EQ(takeAsked(), Lines{first});
    put(path, "ok");
    settle();
    EXPECT_EQ(takeAsked(), (Lines{second, first})) << "what has failed goes to the end of the queue";
}
