#include "shell/dialogs/download_dialog.h"

#include "core/log_helper.h"
#include "engine/files/files.h"
#include "shell/resources/bundle_download.h"

#include <cmath>
#include <optional>
#include <sstream>
#include <vector>

COMPONENT(UI_DownloadDialog)

static std::vector<std::string> downloadList() {
    std::istringstream lines(Files::readGame("texts/ResDownloadList").value_or(""));
    std::vector<std::string> names;
    for (std::string line; std::getline(lines, line);) {
        std::erase(line, '\r');
        if (!line.empty()) names.push_back(line);
    }
    return names;
}

void UI_DownloadDialog::created() {
    Instance = this;
    hide("Panel");
}

void UI_DownloadDialog::Open() {
    show("Panel");
    run(downloadAll());
}

Routine UI_DownloadDialog::downloadAll() {
    const std::vector<std::string> names = downloadList();
    if (names.empty()) co_return hide("Panel");
    for (std::size_t i = 0; i < names.size(); ++i) {
        bool failed = false;
        const std::string place = std::to_string(i + 1) + "/" + std::to_string(names.size());
        co_await download(names[i], place, &failed);
        if (!failed) co_await seconds(0.1);
    }
    hide("Panel");
    Preferences::set("PEMA_DownloadList", 1);
}

Routine UI_DownloadDialog::download(std::string name, std::string place, bool* failed) {
    const auto reply = std::make_shared<std::optional<HttpReply>>();
    const auto show = [&](float progress) {
        text("Panel/content",
            "正在下载：" + name + " (" + std::to_string(int(std::round(progress * 100))) + "%)  (总进度：" + place +
                ")");
    };
    co_await downloadBundle(name, show, reply);
    if (!*reply) co_return;
    *failed = !(*reply)->ok();
    if (*failed) co_return;
    if (!Files::write("Res/" + name, (*reply)->body)) LogHelper::LogError("not kept: " + name);
}
