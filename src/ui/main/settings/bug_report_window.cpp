#include "engine/widgets/controls.h"
#include "services/mail/mail_proxy.h"
#include "shell/dialogs/tips_window.h"
#include "shell/windows/panel_helper.h"

namespace {

// The player writes to us. What was written stays there, should it have to be sent again.
class UI_BugReportWindow : public Window {
    void created() override {
        for (const char* around : {"Panel/CloseButton", "Panel/ClickImage"}) onClick(around, [this] { close(); });
        onClick("Panel/SubmitButton", [this] { submit(); });
    }

    void submit() {
        const std::string content = find<InputField>("Panel/InputFieldContent").text(),
                          email = find<InputField>("Panel/InputFieldEmail").text();
        if (content.empty() || email.empty()) return UI_TipsWindow::InitFloatDialog("请补充问题或者联系方式");
        const int kind = find<DropDown>("Panel/Dropdown").value();
        MailProxy::SubmitFeedbackInfo(std::to_string(kind), content, email,
            [](bool isSent) { UI_TipsWindow::InitFloatDialog(isSent ? "问题已反馈." : "反馈没有送达，请稍后再试！"); });
        close();
    }
};
COMPONENT(UI_BugReportWindow)

}
