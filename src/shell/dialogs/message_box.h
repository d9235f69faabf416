#pragma once

#include "engine/widgets/ui.h"

#include <functional>
#include <string>

enum class E_DialogType { OneButton = 1, TwoBntton = 2 };
enum class E_CueLevel { Low, Mid, High, Super };

// The one message box of the game, and the short notice line beside it. It lives outside of the scenes.
class UI_CueDialog : public Ui {
public:
    using Done = std::function<void()>;
    static inline Handle<UI_CueDialog> mInstance;

    // Ignored while a box is showing: the first message stays.
    void Open(const std::string& content, const std::string& title, E_DialogType type, Done okFun = {},
        Done cancelFun = {}, const std::string& leftBtnName = "确定", const std::string& rightBtnName = "取消");
    void OpenAndReplace(const std::string& content, const std::string& title, E_DialogType type, Done okFun = {},
        Done cancelFun = {}, const std::string& leftBtnName = "确定", const std::string& rightBtnName = "取消");
    void OpenIOSTIPS(const std::string& content, const std::string& title); // no way out but another box
    bool showing() const;
    void Close();
    void OkEvent();
    void CancelEvent();

    void OpenTips(const std::string& content); // goes by itself after about 150 frames
    void TipsClose();

    void NetCue(const std::string& content, E_CueLevel level);
    // Its buttons that promise another try only close the box.
    static void ReUpdate() {}
    static void ReLogin() {}
    void ExitGameCue();
    void ExitGame();
    // The account layer's answer to a wish to leave: "0" leaves, "999" asks first.
    void ExitCalback(const std::string& action, const std::string& msg, const std::string& data);

protected:
    void created() override;
    void frame() override;
    void destroyed() override;

private:
    Done mAc_Confirm, mAc_Cancel;
    int mInterval = 0;
};
