#include "engine/http/http.h"
#include "shell/dialogs/download_dialog.h"
#include "shell/settings/settings.h"
#include "shell/shell_fixture.h"

#include <filesystem>
#include <fstream>
#include <httplib.h>
#include <thread>

// The storage has one of the two files that the game asks for.
TEST_F(ShellTest, AFileThatCannotBeHadDoesNotKeepBackTheOthers) {
    httplib::Server storage;
    storage.set_tcp_nodelay(true);
    storage.Get("/pema/Res/UpdateAndroid/new.bundle", [](const httplib::Request&, httplib::Response& response) {
        response.set_content("bundle 1\n\n", "application/octet-stream");
    });
    const int port = storage.bind_to_any_port("127.0.0.1");
    std::thread thread([&] { storage.listen_after_bind(); });
    Settings::set("storage_base", "http://127.0.0.1:" + std::to_string(port));

    const std::string game = data + "/game";
    std::filesystem::create_directories(game + "/texts");
    std::filesystem::create_directory_symlink(std::filesystem::path(ASSETS_DIR) / "windows", game + "/windows");
    std::ofstream(game + "/texts/ResDownloadList") << "gone.bundle\r\n\nnew.bundle\n";
    Files::setFolders(data, game);
    UI_DownloadDialog::Instance->Open();
    EXPECT_EQ(textOf("ForeverUI/UI_DownloadDialog/Panel/content"), "正在下载：gone.bundle (0%)  (总进度：1/2)");
    while (sees("ForeverUI/UI_DownloadDialog/Panel")) {
        Loop::frame(1. / 60);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(Files::list("Res"), std::vector<std::string>{"new.bundle"});
    EXPECT_EQ(Preferences::getInt("PEMA_DownloadList"), 1);
    Http::shutDown();
    storage.stop();
    thread.join();
}
