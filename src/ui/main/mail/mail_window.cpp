#include "core/dates.h"
#include "core/texts/time_texts.h"
#include "engine/clock.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "services/mail/mail_proxy.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/main/home/home_window.h"
#include "ui/main/home/top_bar_window.h"

namespace {

// The mailbox. A tap on a letter opens it; gifts are taken from one or from all.
class UI_MailWindow : public Window {
    void created() override;
    void shown() override;

    void Init();
    void ShowMail(Widget& row, const MailVo& mail);
    void ShowMailContent(const MailVo& mail);
    void received(const std::vector<ItemVo>& items);
    void CloseWindow();
};
COMPONENT(UI_MailWindow)

}

static constexpr const char* reading = "Panel/ReadMailPanel";
static const std::string letter = "Panel/ReadMailPanel/MailCotent/", gifts = letter + "Reward/ScrollView/Viewport/";

void UI_MailWindow::created() {
    for (const char* around : {"ClickImage", "Panel/CloseButton"}) onClick(around, [this] { CloseWindow(); });
    onClick(reading, [this] { hide(reading); });
    onClick(letter + "TitleImage/CloseButton", [this] { hide(reading); });
    onClick("Panel/GetButton", [this] {
        MailProxy::Instance().DrawAllMails(whileAlive([this](int number, const auto& items) {
            if (number) received(items);
        }));
    });
    onClick("Panel/DelButton", [this] {
        MailProxy::Instance().Delmails(whileAlive([this](int number) {
            if (number) Init();
        }));
    });
}

void UI_MailWindow::shown() {
    hide(reading);
    hide("Panel/Empty");
    rows("Panel/ScrollView", std::vector<MailVo>(), [](Widget&, const MailVo&) {});
    Init();
}

void UI_MailWindow::Init() {
    MailProxy::Instance().QueryMyMails(whileAlive([this](const std::vector<MailVo>& mails) {
        show("Panel/Empty", mails.empty());
        rows("Panel/ScrollView", mails, [this](Widget& row, const MailVo& mail) { ShowMail(row, mail); });
    }));
}

static std::string arrivalDate(const MailVo& mail) {
    const std::time_t local = mail.insertts + Clock::zoneOffset();
    std::tm date{};
    gmtime_r(&local, &date);
    char text[16];
    std::strftime(text, sizeof text, "%Y-%m-%d", &date);
    return text;
}

static std::string timeLeft(const MailVo& mail) {
    const std::int64_t left = std::max<std::int64_t>(0, mail.ExpireTs() - UserProxy::GetCurrentUnixTimeStamp());
    return std::to_string(left / daySeconds) + "天" + std::to_string(left % daySeconds / hourSeconds) + "小时后过期.";
}

void UI_MailWindow::ShowMail(Widget& row, const MailVo& mail) {
    row.text("TitleText", mail.title);
    row.show("Box", mail.IsRewardEmail());
    row.show("Box/Close", !mail.isDrawed());
    row.show("Box/Open", mail.isDrawed());
    row.show("Tips", !mail.readts);
    row.show("IconBroder/Read", mail.readts);
    row.text("DateText", arrivalDate(mail));
    row.text("GuoqiText", timeLeft(mail));
    row.onClick("ClickImage", [this, &row, mail] {
        MailProxy::Instance().ReadMail(mail.mailId, whileAlive([this, &row, mail] {
            row.hide("Tips");
            row.show("IconBroder/Read");
            ShowMailContent(mail);
        }));
    });
}

void UI_MailWindow::ShowMailContent(const MailVo& mail) {
    show(reading);
    text(letter + "TitleImage/TitleText", mail.title);
    text(letter + "Content/Viewport/Content/ContentText", mail.content);
    show(letter + "Reward", mail.IsRewardEmail());
    if (!mail.IsRewardEmail()) return;
    showItems(locate(gifts + "ItemPrefab"), locate(gifts + "Content"), mail.rewardList());
    show(letter + "Reward/AlreadyText", mail.isDrawed());
    show(letter + "Reward/GetButton", !mail.isDrawed());
    onClick(letter + "Reward/GetButton", [this, id = mail.mailId] {
        MailProxy::Instance().DrawAMail(id, whileAlive([this](const auto& items) { received(items); }));
    });
}

void UI_MailWindow::received(const std::vector<ItemVo>& items) {
    hide(reading);
    if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->RefreshRES();
    if (!items.empty()) showRewards(items);
    Init();
}

void UI_MailWindow::CloseWindow() {
    refreshMainScreen();
    close();
}
