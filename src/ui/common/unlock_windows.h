#pragma once

#include "engine/widgets/animator.h"
#include "player/records/info_store.h"
#include "player/rules/vo_hero.h"
#include "player/views/small_views.h"
#include "shell/windows/panel_helper.h"
#include "ui/common/celebrations.h"

#include <deque>

// Celebrates what was unlocked. Whoever opens it hands over all entries at once; each tap shows the next one, and the
// last tap leads on to what the opener wants.
template<class Entry> class UnlockCelebration : public Window {
public:
    void Init(const Entry& entry, Celebrations::Next next) {
        callback = std::move(next);
        const bool bShow = !entries.empty();
        if (!isKnown(entry)) entries.push_back(entry);
        handedOver();
        if (!bShow) showFirst();
    }

protected:
    void created() override {
        onClick("Panel/ClickImage", [this] { tapped(); });
    }

    virtual void handedOver() {}
    virtual bool isKnown(const Entry&) const { return false; }
    virtual void fill(const Entry& entry) = 0; // and tells the server that it was shown
    virtual void tapped() { goOn(); }
    virtual void finish() {
        close();
        leave();
    }

    void goOn() {
        if (!entries.empty()) entries.pop_front();
        entries.empty() ? finish() : showFirst();
    }

    void leave() {
        if (const auto next = std::exchange(callback, {})) next();
    }

    std::deque<Entry> entries; // the first one is on the screen

private:
    // A tap too many on the window before does not close this one.
    void showFirst() {
        hide("Panel/ClickImage");
        fill(entries.front());
        find<Animator>("Panel").play("jiesuo");
        cancel("tap");
        later(
            2, [this] { show("Panel/ClickImage"); }, "tap");
    }

    Celebrations::Next callback;
};

// A button of the game has opened: its picture flies there.
class UI_UnlockWindow : public UnlockCelebration<FunUnlockVo> {
protected:
    void created() override;
    void fill(const FunUnlockVo& function) override;
    void tapped() override;

private:
    Vec2 orgPos;                // where the picture stands
    Handle<Object> targetImage; // the button; none when the screen does not have it
};

class UI_UnlockSkillWindow : public UnlockCelebration<int> {
protected:
    void created() override;
    void handedOver() override;
    bool isKnown(const int& skillId) const override;
    void fill(const int& skillId) override;
};

class UI_UnlockRoleWindow : public UnlockCelebration<Vo_Hero> {
protected:
    void fill(const Vo_Hero& hero) override;
    void finish() override;
};

class UI_UnlockFabaoWindow : public UnlockCelebration<Ins_FaBao> {
protected:
    void handedOver() override;
    void fill(const Ins_FaBao& treasure) override;
    void finish() override;
};
