#include "ui/growth/treasures/star_up_window.h"

#include "config/rows/treasures.h"
#include "engine/widgets/animator.h"
#include "shell/resources/audio.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/pieces.h"
#include "ui/common/star_steps.h"

#include <algorithm>

COMPONENT(UI_2026ShengxingWindow)

void UI_2026ShengxingWindow::created() {
    onClick("Panel/ClickImage", [this] {
        if (FabaoLst.empty()) return Close();
        const Ins_FaBao next = FabaoLst.front();
        FabaoLst.pop_front();
        Show(next);
    });
}

void UI_2026ShengxingWindow::Init(const Ins_FaBao& record) {
    if (!bShow) return Show(record);
    const auto isSame = [&](const Ins_FaBao& other) { return other.type == record.type && other.star == record.star; };
    if (std::ranges::none_of(FabaoLst, isSame)) FabaoLst.push_back(record);
}

void UI_2026ShengxingWindow::Show(const Ins_FaBao& record) {
    bShow = true;
    UIAudioManager::PlayUISound("shengxing");
    find<Animator>("Panel").play("rise");
    const sm_fabao* row = record.Mo();
    if (!row) return;
    IconManager::Instance().SetIcon(find<Image>("Panel/IconImage"), IconPrefixConst::FabaoIcon, row->icon);
    showOnly(find<Widget>("Panel/BG").object(), std::to_string(row->qual));
    SetStar(*this, "Panel/Star", record.star);
    text("Panel/Name", row->name);
    text("Panel/Desc", row->skillDesc);
    text("Panel/ATK/Num", "攻击力:" + std::to_string(record.atk()));
    text("Panel/HP/Num", "生命值:" + std::to_string(record.hp()));
}

void UI_2026ShengxingWindow::Close() {
    bShow = false;
    close();
}
