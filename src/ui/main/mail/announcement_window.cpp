#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "shell/windows/panel_helper.h"
#include "ui/main/home/home_window.h"

namespace {

// The notice board: the notices of these days on one side, the chosen one on the other.
class UI_AnnouncementWindow : public Window {
    void created() override;
    void shown() override;
    void select(int chosen);

    std::vector<AnnouncementVo> annVo;
};
COMPONENT(UI_AnnouncementWindow)

}

void UI_AnnouncementWindow::created() {
    for (const char* around : {"ClickImage", "Panel/CloseButton"})
        onClick(around, [this] {
            refreshMainScreen();
            close();
        });
}

void UI_AnnouncementWindow::shown() {
    annVo = UserProxy::GetAnnouncement();
    rows("Panel/ScrollView", annVo, [this](Widget& tab, const AnnouncementVo& notice, int number) {
        tab.text("Text", notice.name());
        tab.text("Read/Text", notice.name());
        tab.show("Tips", !notice.isRead());
        tab.onClick("ClickImage", [this, &tab, number] {
            select(number);
            tab.hide("Tips");
        });
    });
    for (const char* part : {"Panel/ScrollView", "Panel/Paper", "Panel/Title", "Panel/Content"})
        show(part, !annVo.empty());
    show("Panel/NOCONTENT", annVo.empty());
    if (!annVo.empty()) select(0);
}

void UI_AnnouncementWindow::select(int chosen) {
    rows("Panel/ScrollView", annVo,
        [&](Widget& tab, const AnnouncementVo&, int number) { tab.show("Read", number == chosen); });
    const AnnouncementVo& notice = annVo[std::size_t(chosen)];
    text("Panel/Title/TitleText", notice.name());
    text("Panel/Content/Viewport/Content/ContentText", notice.content());
    UserProxy::Instance().ReadAnnouncement(notice.id);
}
