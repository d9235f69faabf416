/*
 * Fills the book of skills slot by slot and tells more about a skill when its icon is tapped. The
 * book reads the skills anew each time it is shown and hands a copy of one to each slot. A tap
 * finds the info panel through UI_EvolveWindow::pInit, which is used without a check, so that
 * window must exist as long as the book can be tapped.
 */
#include "config/rows/skills.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "services/growth/skill_books.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/panel_helper.h"
#include "ui/growth/heroes/evolve_window.h"

using SkillInfo = UI_SkillBooks::SkillInfo;

static constexpr std::size_t slotCount = 33, shownPartners = 3;

static void setIcon(const Ui& panel, const std::string& path, const std::string& icon) {
    IconManager::Instance().SetIcon(panel.find<Image>(path), IconPrefixConst::SkillIcon, icon);
}

namespace {

// What a skill does, and what it becomes with its partners.
class UI_SkillInfoPanel : public Ui {
public:
    void Show(const SkillInfo& skill) const {
        show("");
        const sm_skills* row = skill.Mo();
        text("TitleImage/txt_Title", row->name);
        text("TipBG/txt_Tip", row->desc);
        const auto partners = skill.CombinedSkillIcons();
        for (std::size_t i = 0; i < shownPartners; ++i) {
            const std::string line = "skills/" + std::to_string(i);
            show(line, i < partners.size());
            if (i >= partners.size()) continue;
            setIcon(*this, line + "/ZhuDong/Icon", row->icon);
            setIcon(*this, line + "/BeiDong/Icon", partners[i].first);
            setIcon(*this, line + "/ChaoWu/Icon", partners[i].second);
        }
    }

protected:
    void created() override {
        for (const char* way : {"btn_Close", "ClickImage"}) onClick(way, [this] { hide(""); });
    }
};
COMPONENT(UI_SkillInfoPanel)

// The book of battle skills, in the order in which they open.
class UI_FaShuShuPanel : public Ui {
    void created() override {
        onClick("Viewport/btn_FengYin", [] {
            UserProxy::Instance().OnQiling_Fashushu_FengYinBtn_Clicked();
            PanelHelper::Instance().ShowPanel("UI_FaShuShuLockWindow");
            UI_EvolveWindow::pInit->RefreshTips();
        });
    }

    void shown() override {
        const UI_SkillBooks book;
        const std::vector<SkillInfo> skills = book.skills();
        show("Viewport/btn_FengYin", book.SkillReLockBtnEnable());
        // Runs over the slots and not over the skills, so that spare slots are hidden.
        for (std::size_t i = 0; i < slotCount; ++i) {
            const Widget& slot = find<Widget>("Viewport/Content/" + std::to_string(i));
            slot.show("", i < skills.size());
            // The line leads on to the next skill, so the last one has none: of 10 skills, slots 0
            // to 8 have it and 9 does not. Once all 33 slots are taken, the last has it too.
            slot.show("Line", i + 1 < skills.size() || skills.size() >= slotCount);
            if (i < skills.size()) fill(slot, skills[i]);
        }
        find<ScrollView>().setVertical(1);
    }

    static void fill(const Widget& slot, const SkillInfo& skill) {
        const bool isUnlocked = skill.isUnlocked();
        slot.show("UnLock", isUnlocked);
        slot.show("Lock", !isUnlocked);
        slot.text("Lock/Text", skill.UnlockCondition());
        slot.text("nameBG/Text", skill.Mo()->name);
        setIcon(slot, "IconBG/Icon", skill.Mo()->icon);
        setGrey(slot.find<Widget>("IconBG").object(), !isUnlocked);
        // Captured by value, because the list of skills ends with shown() and the tap comes later.
        slot.onClick("IconBG", [skill] {
            const Ui& window = *UI_EvolveWindow::pInit;
            window.find<UI_SkillInfoPanel>("Panel/SkillInfoPanel").Show(skill);
        });
    }
};
COMPONENT(UI_FaShuShuPanel)

}
