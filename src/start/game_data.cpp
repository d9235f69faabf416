#include "start/game_data.h"

#include "config/rows/texts.h"
#include "config/store.h"
#include "core/formats/compress.h"
#include "core/formats/data_error.h"
#include "core/log_helper.h"
#include "core/platform.h"
#include "net/http_helper.h"
#include "shell/dialogs/loading_window.h"
#include "shell/dialogs/message_box.h"
#include "shell/settings/const.h"

#include <new>

static void refuse() {
    if (UI_CueDialog::mInstance)
        UI_CueDialog::mInstance->OpenAndReplace(
            "游戏配置加载失败.\n 检查网络后重新启动游戏!", "", E_DialogType::OneButton,
            [] { EngineHelper::ExitGame(); }, {}, "好的");
}

// Throws a DataError for a document that is damaged, too long, or holds nothing.
static void load(const std::string& bytes) {
    try {
        GameConfigData::InitMsgp(CompressUtil::GZipDecode(bytes));
    } catch (const std::bad_alloc&) {
        throw DataError("the document is too large for this device");
    }
    if (!GameConfigData::IsReady()) throw DataError("the document is empty");
    if (!GameConfigData::Ins().hasSettings()) LogHelper::LogError("Client.msgp: the settings rows are missing");
}

static void readMaintenance() {
    const sm_service_schedule* row = GameConfigData::Ins().Service_Schedule().find(1);
    if (!row) return;
    const int now = HttpHelper::serverTS();
    GameCfg::StrCloseServerReason = row->reason;
    GameCfg::CloseServer = row->startts < now && now < row->endts;
}

void GameCfg::Init(std::function<void()> ac) {
    if (UI_NetLoadingWindow::pInit) UI_NetLoadingWindow::pInit->Show();
    const std::string url = Const::ConfigMsgpFileOssUrl();
    LogHelper::Log("配置数据URL: " + url);
    HttpHelper::DownLoadWithCache(url, [ac = std::move(ac)](const std::string& bytes) {
        if (UI_NetLoadingWindow::pInit) UI_NetLoadingWindow::pInit->Hide();
        if (bytes.empty()) return refuse();
        try {
            load(bytes);
            readMaintenance();
            ac();
        } catch (const DataError& error) {
            LogHelper::LogError(std::string("Client.msgp: ") + error.what());
            refuse();
        }
    });
}
