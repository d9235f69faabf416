#include "engine/app/application.h"
#include "engine/files/files.h"
#include "engine/widgets/controls.h"
#include "shell/resources/audio.h"
#include "shell/settings/const.h"
#include "shell/windows/display.h"
#include "shell/windows/panel_helper.h"

namespace {

// Sounds, music, talk in battles and the frame rate, each with a switch.
class UI_SettingWindow : public Window {
    void created() override;
    void bind(std::string_view path, bool isOn, std::function<void(bool)> changed) const;
};
COMPONENT(UI_SettingWindow)

}

void UI_SettingWindow::bind(std::string_view path, bool isOn, std::function<void(bool)> changed) const {
    auto& toggle = find<Toggle>(path);
    toggle.set(isOn);
    toggle.changed = std::move(changed);
}

void UI_SettingWindow::created() {
    static constexpr const char* storySkip = "kovu_storySkip";
    for (const char* around : {"bg", "Panel/CloseButton"}) onClick(around, [this] { close(); });
    bind("Panel/Sound", !SharedStaticAudioControl::GetSoundMute(),
        [](bool isOn) { SharedStaticAudioControl::SetSoundMute(!isOn); });
    bind("Panel/Music", !SharedStaticAudioControl::GetMusicMute(),
        [](bool isOn) { SharedStaticAudioControl::SetMusicMute(!isOn, true); });
    bind("Panel/Story", !Preferences::getInt(storySkip), [](bool isOn) { Preferences::set(storySkip, int(!isOn)); });
    bind("Panel/FPS", QDBattle::ShowFPS::showFps, [](bool isOn) { QDBattle::ShowFPS::showFps = isOn; });
    onClick("Panel/yonghuxieyi", [] { Application::openPage(Const::StorageBase() + "/kovu2024/User_agreement.html"); });
    onClick("Panel/gerenxinxi", [] { Application::openPage(Const::StorageBase() + "/kovu2024/tarvo/Privacy.html"); });
    onClick("Panel/BugReportButton", [] { PanelHelper::Instance().ShowPanel("UI_BugReportWindow"); });
}
