#pragma once

#include "player/rules/rewards.h"
#include "services/shop/shop_proxy.h"
#include "shell/windows/frame_counter.h"
#include "shell/windows/panel_helper.h"

// The sections of the shop. Each is filled whenever the shop is shown, and after every purchase in it.

// Six offers of the day. The first is free, then free for adverts; the others have their price.
class UI_ShopMeirishangdian : public Ui {
public:
    void Init();
    void Refresh() const;

protected:
    void frame() override;

private:
    void SetMeirishangdian(const std::string& place, const ShopUIData_Daily& offer) const;
    void showFree(const std::string& place, const ShopUIData_Daily& offer) const;
    void showClock() const;
    void take(const ShopUIData_Daily& offer) const;
    void OpenBuyEquipPanel(const ShopUIData_Daily& offer) const;

    bool initOver = false;
    FrameCounter clock;
};

// Packs that open with the stages: one is seen at a time.
class UI_ShopZhangjielibao : public Ui {
public:
    void Init();

protected:
    void created() override;

private:
    void turn(int way);
    void RefreshUI();
    void SetZhangjielibao(const ShopUIData_GateGift& pack) const;
    void showPrizes(const std::vector<ItemVo>& prizes) const;

    int gateIndex = 0;
};

// Armament for a time, drawn once or ten times.
class UI_ShopSjunbei : public Ui {
public:
    void Init();

    void SetData(const ShopUIData_JunBei& pool);

private:
    void showDraw(const char* button, const ShopUIData_JunBei& pool, int number);
};

// Supplies, opened with keys.
class UI_ShopBujixiang : public Ui {
public:
    void Init() { SetBujiBoxData(); }
    void SetBujiBoxData();
};

// Two boxes to open, for keys or yuanbao, once or ten times, and now and then for an advert.
class TreasureBoxes : public Ui {
public:
    void Init();
    void SetBaoshiBoxData();

protected:
    using List = std::vector<ShopUIData_GemBox> (ShopUIData::*)() const;
    TreasureBoxes(EnumShopGift section, List list) : section(section), list(list) {}

    void frame() override;

private:
    void showBox(const std::string& box, const ShopUIData_GemBox& offer, int place);
    void showFree(const std::string& box, const ShopUIData_GemBox& offer) const;
    void open(const ShopUIData_GemBox& offer, int place, int number) const;
    void send(const ShopUIData_GemBox& offer, int place, int number) const;

    EnumShopGift section;
    List list;
    bool initOver = false;
    FrameCounter clock{21};
};

class UI_ShopBaoshixiang : public TreasureBoxes {
public:
    UI_ShopBaoshixiang() : TreasureBoxes(EnumShopGift::GemBox_Shop, &ShopUIData::ShopBoxList) {}
};

class UI_ShopZhuangBeixiang : public TreasureBoxes {
public:
    UI_ShopZhuangBeixiang() : TreasureBoxes(EnumShopGift::EquipBox_Shop, &ShopUIData::EquipShopBoxList) {}
};

// Gold: at first free, for adverts, then for yuanbao.
class UI_ShopTongqian : public Ui {
public:
    void Init();
    void Refresh() const { SetTongqianData(); }

protected:
    void frame() override;

private:
    void SetTongqianData() const;
    void showOffer(const std::string& box, const ShopUIData_Gold& offer) const;

    bool initOver = false;
    FrameCounter clock;
};

// Yuanbao and their prices. The client takes no payments.
class UI_ShopYuanbao : public Ui {
public:
    void Init() { Refresh(); }
    void Refresh() const { SetYuanbaoData(); }

private:
    void SetYuanbaoData() const;
};

// A month card: what it gives at once and every day.
class ShopMonthCard : public Ui {
public:
    void Init() { Refresh(); }
    void Refresh() const;
    void SetData(const ShopUIData_MonthCard& card) const;

protected:
    explicit ShopMonthCard(std::size_t place) : place(place) {}

private:
    std::size_t place; // among the cards
};

class UI_ShopZiyuanyueka : public ShopMonthCard {
public:
    UI_ShopZiyuanyueka() : ShopMonthCard(0) {}
};

class UI_ShopTequanyueka : public ShopMonthCard {
public:
    UI_ShopTequanyueka() : ShopMonthCard(1) {}
};

// What the sections share.
namespace Shop {

void refresh(); // after a purchase, all sections and the red dots
// An advert first; the places that offer one are told apart in the reports. Nothing happens when it is not seen.
void watchAdvert(const std::string& place, const std::string& value, std::function<void()> then);

std::string nameOf(const ItemVo& item);

}
