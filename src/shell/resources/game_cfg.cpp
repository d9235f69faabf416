#include "shell/resources/game_cfg.h"

#include "config/rows/texts.h"
#include "config/store.h"

namespace GameCfg {

static const sm_localtexts* rowOf(std::string_view key) {
    if (key.empty() || !GameConfigData::IsReady()) return nullptr;
    return GameConfigData::Ins().Localtexts().find(key);
}

std::string GetStr(std::string_view tid) {
    const sm_localtexts* row = rowOf(tid);
    if (!row || row->tid != tid) return {};
    switch (mySettingLanguage) {
    case GameSeting_Language::en:
        return row->en;
    case GameSeting_Language::jp:
        return row->jp;
    default:
        return row->zh;
    }
}

bool CheckIsExistKey(std::string_view key) { return rowOf(key); }

}
