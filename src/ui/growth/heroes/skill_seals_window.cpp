/*
 * Shows the unlocked skills with their seals, asks for a change when one is tapped, and sells
 * further seals. fill draws the whole window from a fresh UI_SkillBooks, and the answers to both
 * requests call it, so a tap changes nothing on the page until its answer is there.
 */
#include "config/rows/skills.h"
#include "engine/widgets/graphic.h"
#include "services/fights/fight_proxy.h"
#include "services/growth/skill_books.h"
#include "shell/dialogs/message_box.h"
#include "shell/dialogs/tips_window.h"
#include "shell/resources/icon_manager.h"
#include "ui/growth/heroes/evolve_window.h"

namespace {

// Seals skills, so that fights offer them no more, and sells further seals.
class UI_FaShuShuLockWindow : public Window {
    void created() override {
        for (const char* way : {"Panel/btn_Close", "Panel/ClickImage"})
            onClick(way, [this] {
                // The number of seals in use may have changed, so the tips of the page behind are
                // refreshed, if that page exists.
                if (UI_EvolveWindow::pInit) UI_EvolveWindow::pInit->RefreshTips();
                close();
            });
        onClick("Panel/btn_LvUp", [this] { buy(); });
    }

    void shown() override { fill(); }

    void fill() {
        const UI_SkillBooks book;
        const std::string used =
            std::to_string(book.SkillRelockedNumber()) + "/" + std::to_string(book.SkillRelockerMaxCount());
        text("Panel/txt_LockTip", "已禁用:" + used);
        text("Panel/txt_LockTip2", "请选择(" + used + ")个封印技能,被封印的技能将不可用");
        rows("Panel/ScrollView", book.UnlockedSkills(), [this](const Widget& row, const auto& skill) {
            row.text("nameBG/Text", skill.Mo()->name);
            IconManager::Instance().SetIcon(
                row.find<Image>("IconBG/Icon"), IconPrefixConst::SkillIcon, skill.Mo()->icon);
            row.show("IconBG/Lock", skill.Relocked());
            row.onClick("IconBG", [this, type = skill.SkillTypeId()] {
                FightProxy::Instance().SkillLock(type, whileAlive([this] { fill(); }));
            });
        });
    }

    void buy() {
        // count is the number of the next seal, not how many are bought: 3 with a price of 50 asks
        // whether to pay 50 for the third. Zero means that no more can be had.
        const auto [count, price] = UI_SkillBooks().BuySkillRelockInfo();
        if (!count) return UI_TipsWindow::InitFloatDialog("封印点数已达最大上限!");
        const std::string question =
            "是否花费" + std::to_string(price) + "元宝购买第" + std::to_string(count) + "个封印点数?";
        // Guarded twice, since the window may be closed while the question is open and again while
        // the purchase is under way.
        UI_CueDialog::mInstance->Open(question, "", E_DialogType::TwoBntton, whileAlive([this, count = count] {
            FightProxy::Instance().BuySkillLockerCount(count, whileAlive([this] { fill(); }));
        }));
    }
};
COMPONENT(UI_FaShuShuLockWindow)

}
