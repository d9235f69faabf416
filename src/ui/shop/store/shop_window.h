#pragma once

#include "engine/vec.h"
#include "shell/windows/panel_helper.h"

// The sections by their place on the page. Callers go to some of them; the month cards have a tab of their own, and
// other sections stand at their places.
enum class E_ShopIndex {
    TopImage,
    zhangjielibao,
    ziyuanyueka,
    tequanyueka,
    meirishangdian,
    zhuangbeixiang,
    baoshixiang,
    yuanbao,
    tongqian,
    BottomImage = yuanbao,
};

// The shop: one long page of sections, and a second tab with the month cards.
class UI_ShopWindow : public Window {
public:
    static inline Handle<UI_ShopWindow> pInit;

    // The shop's tab, scrolled to a section.
    static void Open(E_ShopIndex section);

    void Init(); // fills all sections
    void Refresh();
    void GotoShopIndex(E_ShopIndex eIndex); // a moment later, so that a page that has just opened is there
    void Nevigate(const Widget& item, bool rightnow) const;      // it comes to the middle, as far as the page goes
    static Vec2 ConvertLocalPosToWorldPos(const Widget& target); // of its middle
    void OnTabUpgradeClick() const { chooseTab(false); }
    void OnTabMoonCardClick() const { chooseTab(true); }
    void OpenGailvPanel(const std::string& odds) const; // over the page, wherever it is scrolled to

protected:
    void created() override;
    void shown() override;

private:
    void chooseTab(bool isMoonCard) const;
    void NevigateItem();

    E_ShopIndex shopIdex = E_ShopIndex::TopImage;
};
