#pragma once

#include "core/events/events.h"
#include "shell/windows/panel_helper.h"

#include <string>

enum class TopMessageType { TiLi, LingLi };

// The bar at the top of the main scene: who plays, and what there is to spend. It follows the player's data by itself.
class UI_TopMessageWindow : public Window {
public:
    static inline Handle<UI_TopMessageWindow> Instance;

    void SetTopMessageType(TopMessageType type); // what stands in the third place
    void RefreshRES() const;
    void RefreshTips() const;
    void RefreshHeadImg() const;
    void RefreshName() const;
    void Jiandan() const; // only what there is to spend
    void Fuza() const;    // all

    // What flies in when something was received.
    void GetGoldEffect() const;
    void GetYuanbaoEffect() const;
    void GetTiliEffect() const { restart("tili"); }
    void GetBeibaoEffect() const { restart("beibao"); }
    void ResetBeibao() const;
    void SetBeibaoEffect(int index, const std::string& icon) const; // 1 to 9

protected:
    void created() override;
    void shown() override;
    void hidden() override;
    void frame() override;

private:
    void poll();
    void showLevel() const;
    void restart(const std::string& effect) const;
    void ShowPower(const FightPowerChangedEvent& event);

    TopMessageType messageType = TopMessageType::TiLi;
    float timer = 0.5f;
    int lastYuanbao = 0, lastGold = 0, lastTili = 0, lastLingli = -1;
};
