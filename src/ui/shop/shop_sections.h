#pragma once

#include "player/rewards.h"
#include "services/shop_proxy.h"
#include "shell/panel_helper.h"

// The sections of the shop. Each is filled whenever the shop is shown, and after every purchase in it.

// Six offers of the day. The first is free, then free for adverts; the others have their price.
class UI_ShopMeirishangdian : public Ui {
public:
    void Init();

protected:
    void frame() override;

private:
    void SetMeirishangdian(const std::string& place, const ShopUIData_Daily& offer) const;
    void showPrice(const std::string& place, const ShopUIData_Daily& offer) const;
    void OpenBuyEquipPanel(const ShopUIData_Daily& offer) const;
    void showClock() const;

    int seed = 0;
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

    int gateIndex = 0;
};

// Armament for a time, drawn once or ten times.
class UI_ShopSjunbei : public Ui {
public:
    void Init();

private:
    void showDraw(const char* button, const ShopUIData_JunBei& pool, int number);
};

// Supplies, opened with keys.
class UI_ShopBujixiang : public Ui {
public:
    void Init();
};

// Two boxes to open, for keys or yuanbao, once or ten times, and now and then for an advert.
class TreasureBoxes : public Ui {
public:
    void Init();

protected:
    using List = std::vector<ShopUIData_GemBox> (ShopUIData::*)() const;
    TreasureBoxes(EnumShopGift section, List list) : section(section), list(list) {}

    void created() override;
    void frame() override;

private:
    void showBox(const std::string& box, const ShopUIData_GemBox& offer, int place);
    void showFree(const std::string& box, const ShopUIData_GemBox& offer) const;
    void open(const ShopUIData_GemBox& offer, int place, int number) const;
    void send(const ShopUIData_GemBox& offer, int place, int number) const;

    EnumShopGift section;
    List list;
    int seed = 0;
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

protected:
    void frame() override;

private:
    void showOffer(const std::string& box, const ShopUIData_Gold& offer) const;

    int seed = 0;
};

// Yuanbao.
class UI_ShopYuanbao : public Ui {
public:
    void Init();
};

// A month card: what it gives at once and every day.
class UI_ShopYueka : public Ui {
public:
    void SetData(const ShopUIData_MonthCard& card);
};

// What the sections share.
namespace Shop {

void refresh(); // after a purchase, all sections and the red dots
// An advert first; the places that offer one are told apart in the reports. Nothing happens when it is not seen.
void watchAdvert(const std::string& place, const std::string& value, std::function<void()> then);

// The last ones of days, hours, minutes and seconds, two digits each: "03小时04分05秒" are three.
std::string spelled(std::int64_t seconds, int units);
std::string nameOf(const ItemVo& item);

}
