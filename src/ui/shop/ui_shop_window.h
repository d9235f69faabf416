#pragma once

#include "shell/panel_helper.h"

// The sections by their place on the page. Callers go to some of them.
enum class E_ShopIndex {
    TopImage,
    zhangjielibao,
    sjunbei,
    bujixiang,
    meirishangdian,
    zhuangbeixiang,
    baoshixiang,
    yuanbao,
    tongqian,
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

protected:
    void created() override;
    void shown() override { Init(); }

private:
    void chooseTab(bool isMoonCard) const;
    void NevigateItem();
    void Nevigate(const Widget& item) const;

    E_ShopIndex shopIdex = E_ShopIndex::TopImage;
};
