/*
 * Plays through the shell's windows and dialogs: how they are made, kept, closed and replaced, and
 * how their timing and buttons behave. A test opens a window through PanelHelper or the window's
 * own functions, lets frames pass, taps widgets by path and reads texts or counters. Dialogs such
 * as the message box live under ForeverUI, which the fixture makes before each test, so they can
 * be used at once. Taps that may end the game run in child processes, because quitting cannot be
 * taken back.
 */
#include "core/main_thread_dispatcher.h"
#include "core/platform.h"
#include "engine/app/loop.h"
#include "engine/log.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/pointer.h"
#include "shell/dialogs/loading_window.h"
#include "shell/dialogs/message_box.h"
#include "shell/dialogs/network_error_window.h"
#include "shell/dialogs/power_up_window.h"
#include "shell/dialogs/tips_window.h"
#include "shell/settings/const.h"
#include "shell/shell_fixture.h"
#include "shell/windows/level_manager.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

using WindowsTest = ShellTest;

// Shared by the tests that use count, so each of them sets it to 0 first.
static int calls = 0;
static const PanelHelper::Callback count = [](Object&) { ++calls; };

TEST_F(WindowsTest, AWindowIsMadeOnceAndKeptWhileClosed) {
    PanelHelper& windows = PanelHelper::Instance();
    calls = 0;
    windows.ShowPanel("UI_NetWorkErrorWindow", [&](Object& window) {
        ++calls;
        EXPECT_FALSE(windows.GetPanelShowState(window.name)) << "it is entered when it is there";
    });
    const Handle<Object> first = windows.GetPanelByName("UI_NetWorkErrorWindow");
    windows.ClosePanel("UI_NetWorkErrorWindow");
    EXPECT_FALSE(windows.GetPanelShowState("UI_NetWorkErrorWindow"));
    windows.ShowPanel("UI_NetWorkErrorWindow", count);
    windows.ShowPanel("UI_NetWorkErrorWindow", count);
    // One call for each of the three requests, whether the window was made, opened again or
    // already showing.
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(first, windows.GetPanelByName("UI_NetWorkErrorWindow"));

    // One that tells its opener by itself does so again when it is asked for while it shows.
    calls = 0;
    windows.ShowPanel("UI_ShiLingTipsWindow", count);
    EXPECT_EQ(calls, 1);
    windows.ShowPanel("UI_ShiLingTipsWindow", count);
    // The repeated request counts twice: once from the helper and once from the window itself.
    EXPECT_EQ(calls, 3);

    // The named window is the one that is spared; the others are closed but not destroyed.
    windows.CloseAllPanel("UI_ShiLingTipsWindow");
    EXPECT_TRUE(sees("UI_ShiLingTipsWindow"));
    EXPECT_FALSE(sees("UI_NetWorkErrorWindow"));
    EXPECT_EQ(first, windows.GetPanelByName("UI_NetWorkErrorWindow"));
}

TEST_F(WindowsTest, ASceneChangeEndsWindowsAndTheNextRequestMakesThemAnew) {
    Scenes::define("Empty", [] {});
    PanelHelper& windows = PanelHelper::Instance();
    windows.ShowPanel("UI_ShiLingTipsWindow");
    Scenes::load("Empty");
    // The scene changes in the frames that follow the request, not inside the call.
    pass(0.1);
    EXPECT_FALSE(windows.GetPanelByName("UI_ShiLingTipsWindow"));
    EXPECT_TRUE(windows.ShowPanel("UI_ShiLingTipsWindow"));
    EXPECT_TRUE(windows.GetPanelShowState("UI_ShiLingTipsWindow"));
    EXPECT_TRUE(UI_CueDialog::mInstance) << "the message box outlives scenes";
}

TEST_F(WindowsTest, WhoWritesAWindowSeesTheChangeWhenItIsOpenedAgain) {
    // This folder lies beside the data folder, which SetUp empties, so the test has to remove it
    // itself at the end.
    const std::string game = data + "_game", file = game + "/windows/UI_Draft.window";
    std::filesystem::create_directories(game + "/windows");
    Files::setFolders(data, game);
    // The age sets the time of the file back. The first text is made 10 s old, so the second one
    // surely has a later time even where file times are coarse.
    const auto write = [&](const char* text, int age) {
        std::ofstream(file) << "window UI_Draft\n  text Title \"" << text << "\"\n";
        std::filesystem::last_write_time(
            file, std::filesystem::file_time_type::clock::now() - std::chrono::seconds(age));
    };
    PanelHelper& windows = PanelHelper::Instance();
    write("first", 10);
    pass(1);
    windows.ShowPanel("UI_Draft");
    EXPECT_EQ(textOf("UI_Draft/Title"), "first");
    write("second", 0);
    pass(1);
    EXPECT_EQ(textOf("UI_Draft/Title"), "first") << "nobody takes an open window away";
    // Closing alone would keep the window for the next request; the changed file is what makes it
    // come anew.
    windows.ClosePanel("UI_Draft");
    windows.ShowPanel("UI_Draft");
    EXPECT_EQ(textOf("UI_Draft/Title"), "second");
    std::filesystem::remove_all(game);
}

TEST_F(WindowsTest, AWindowThatCannotBeMadeNeverCallsBack) {
    // Static, because the sink captures nothing and could not reach a local variable otherwise.
    static std::string logged;
    setLogSink([](LogLevel, std::string_view text) { logged += text; });
    calls = 0;
    EXPECT_FALSE(PanelHelper::Instance().ShowPanel("UI_NowhereWindow", count));
    // A name that leads out of the folder of windows is refused like one that does not exist.
    EXPECT_FALSE(PanelHelper::Instance().ShowPanel("../secret", count));
    setLogSink(nullptr);
    EXPECT_EQ(calls, 0);
    // Each failure is logged once; the two entries stand together because the sink adds no
    // separator.
    EXPECT_EQ(logged, "loaderror:UI_NowhereWindowloaderror:../secret");
}

TEST_F(WindowsTest, TheFirstMessageStaysUntilItIsAnswered) {
    UI_CueDialog& dialog = *UI_CueDialog::mInstance;
    std::string answer;
    dialog.Open("一", "", E_DialogType::OneButton, [&] {
        answer += "ok ";
        // Opens a box from within an answer. It would be ignored if the first one still counted as
        // showing, so the box has to be closed before its callback runs.
        dialog.Open("三", "", E_DialogType::TwoBntton, {}, [&] { answer += "no "; });
    });
    // Ignored, since the first message is still showing; its callback is dropped with it.
    dialog.Open("二", "", E_DialogType::OneButton, [&] { answer += "never "; });
    EXPECT_EQ(textOf("ForeverUI/UI_CueDialog/CueDialog/Panel/content"), "一");
    EXPECT_FALSE(sees("ForeverUI/UI_CueDialog/CueDialog/Panel/Box/Ribbon")) << "it would bear no title";
    tap("ForeverUI/UI_CueDialog/CueDialog/Panel/bg"); // one button obeys a tap beside the box, two don't
    EXPECT_EQ(textOf("ForeverUI/UI_CueDialog/CueDialog/Panel/content"), "三");
    tap("ForeverUI/UI_CueDialog/CueDialog/Panel/bg");
    EXPECT_TRUE(dialog.showing());
    // This takes the place of the open message, whose "no " is then never heard.
    dialog.OpenAndReplace("四", "", E_DialogType::TwoBntton, {}, [&] { answer += "later "; });
    tap("ForeverUI/UI_CueDialog/CueDialog/Panel/ButtonCancel");
    EXPECT_FALSE(dialog.showing());
    EXPECT_EQ(answer, "ok later ");

    // This kind has neither button, and a tap beside the box does not close it.
    dialog.OpenIOSTIPS("五", "");
    for (const char* button : {"ButtonConfirm", "ButtonCancel"})
        EXPECT_FALSE(sees(std::string("ForeverUI/UI_CueDialog/CueDialog/Panel/") + button));
    tap("ForeverUI/UI_CueDialog/CueDialog/Panel/bg");
    EXPECT_EQ(textOf("ForeverUI/UI_CueDialog/CueDialog/Panel/content"), "五");
    EXPECT_TRUE(dialog.showing()) << "only another box leads out of it";
}

TEST_F(WindowsTest, ANetworkMessageHasTheButtonsOfItsLevel) {
    const std::string box = "ForeverUI/UI_CueDialog/CueDialog/Panel/";
    // A client that has quit stays so, so each button is tried in a process of its own.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The child ends with 2 if the box still shows, otherwise with 1 for quitting and 0 for going
    // on. So each expected code also demands that the tap has closed the box.
    const auto expectOf = [&](const char* button, bool quits) {
        EXPECT_EXIT(
            {
                tap(box + button);
                std::_Exit(UI_CueDialog::mInstance->showing() ? 2 : Loop::quitting());
            },
            testing::ExitedWithCode(quits), "")
            << button;
    };
    struct Case {
        E_CueLevel level;
        const char *content, *confirm;
        bool confirmQuits, offersExit;
    };
    // The level decides the caption of the first button and whether an exit is offered beside it.
    // The last row uses a value outside the known levels: the given text is replaced, and
    // confirming ends the game.
    for (const Case& c :
        {Case{E_CueLevel::Low, "断线了", "确定", false, false}, Case{E_CueLevel::Mid, "断线了", "重试", false, true},
            Case{E_CueLevel::High, "断线了", "返回登陆", false, true},
            Case{E_CueLevel::Super, "断线了", "重新链接", false, true},
            Case{E_CueLevel(7), "客户端异常", "确定", true, false}}) {
        SCOPED_TRACE(int(c.level));
        UI_CueDialog::mInstance->NetCue("断线了", c.level);
        EXPECT_EQ(textOf(box + "content"), c.content);
        EXPECT_EQ(textOf(box + "ButtonConfirm/Text"), c.confirm);
        EXPECT_EQ(sees(box + "ButtonCancel"), c.offersExit);
        expectOf("ButtonConfirm", c.confirmQuits);
        if (c.offersExit) {
            EXPECT_EQ(textOf(box + "ButtonCancel/Text"), "退出游戏");
            expectOf("ButtonCancel", true);
        }
        // The taps happened in the child processes, so in this one the box is still open.
        UI_CueDialog::mInstance->Close();
    }
}

TEST_F(WindowsTest, TheBackKeyAsksBeforeQuitting) {
    // The key is reported as handled, which is to say that it opened the question instead of
    // ending the game.
    EXPECT_TRUE(pressBack());
    EXPECT_EQ(textOf("ForeverUI/UI_CueDialog/CueDialog/Panel/content"), "您确定要退出游戏？");
    EXPECT_TRUE(sees("ForeverUI/UI_CueDialog/CueDialog/Panel/Box/Ribbon"));
    tap("ForeverUI/UI_CueDialog/CueDialog/Panel/ButtonCancel");
    EXPECT_FALSE(UI_CueDialog::mInstance->showing());
    EXPECT_FALSE(Loop::quitting());
}

TEST_F(WindowsTest, TheAccountLayerMayEndTheGameOrHaveItAsked) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    for (const auto& [action, outcome] : {std::pair("0", "ends"), {"999", "asks"}, {"1", "goes on"}}) {
        // The binding is given a name of its own here because not every compiler lets a lambda
        // capture a structured binding directly.
        const auto leave = [&answer = action] {
            UI_CueDialog::mInstance->ExitCalback(answer, "", "");
            // A death test compares what the child writes to stderr, so the outcome goes there as
            // a word and the exit code is 0 in all three cases.
            std::fputs(Loop::quitting() ? "ends" : UI_CueDialog::mInstance->showing() ? "asks" : "goes on", stderr);
            std::_Exit(0);
        };
        EXPECT_EXIT(leave(), testing::ExitedWithCode(0), outcome) << action;
    }
}

TEST_F(WindowsTest, AShortNoticeGoesByItself) {
    UI_CueDialog::mInstance->OpenTips("好");
    pass(2);
    // A new notice starts the time again: 2 s later it still shows, although the first one was
    // opened 4 s ago, and after 2.6 s it has gone.
    UI_CueDialog::mInstance->OpenTips("更好");
    pass(2);
    EXPECT_TRUE(sees("ForeverUI/UI_CueDialog/TipsPanel"));
    pass(0.6);
    EXPECT_FALSE(sees("ForeverUI/UI_CueDialog/TipsPanel"));
}

TEST_F(WindowsTest, TheLoadingScreenMovesEvenWhenNobodyReports) {
    UI_LoadingWindow& screen = *UI_LoadingWindow::pInit;
    const std::string percent = "ForeverUI/UI_LoadingWindow/Root/LoadScene/ProgressSlider/ProgressText/Text";
    screen.Hide(2); // before it ever showed: nothing
    screen.Show(2);
    pass(0.1);
    EXPECT_EQ(textOf("ForeverUI/UI_LoadingWindow/Root/LoadScene/TextTip"),
        "装备升品，提升角色攻击或生命的同时，解锁新品阶技能");
    pass(5.5);
    EXPECT_EQ(textOf(percent), "5%") << "three tips, two points each, on the way there";
    // More than the whole is cut to 100%.
    screen.SetAddProgress(150);
    pass(0.1);
    EXPECT_EQ(textOf(percent), "100%");
    screen.Hide(2);
    EXPECT_FALSE(sees("ForeverUI/UI_LoadingWindow/Root/LoadScene"));
    int done = 0;
    // The callback comes once, when the given second is over: not at 0.9 s, but by 1.2 s.
    screen.SetAutoProgress(1, [&] { ++done; });
    pass(0.9);
    EXPECT_EQ(done, 0);
    pass(0.3);
    EXPECT_EQ(done, 1);
}

TEST_F(WindowsTest, ALaterNetworkErrorReplacesTheEarlierOne) {
    std::string answer;
    UI_NetWorkErrorWindow::InitDialog("标题", "一", [&] { answer += "one "; });
    UI_NetWorkErrorWindow::InitDialog(
        "标题", "二", [&] { answer += "two "; }, [&] { answer += "closed "; });
    EXPECT_EQ(textOf("UI_NetWorkErrorWindow/Panel/ContentText"), "二");
    pass(1);
    tap("UI_NetWorkErrorWindow/Panel/OKButton");
    EXPECT_FALSE(sees("UI_NetWorkErrorWindow"));
    UI_NetWorkErrorWindow::InitDialog("标题", "三", {}, [&] { answer += "closed "; });
    tap("UI_NetWorkErrorWindow/Panel/CloseButton");
    // The first dialog was replaced, so its callback is lost. The OK button does not call the
    // callback for closing, and the close button calls nothing else.
    EXPECT_EQ(answer, "two closed ");
}

static std::vector<std::string> toasts() {
    std::vector<std::string> texts;
    // Needs the tips window to be there already. Toasts that have gone may remain as inactive
    // children, so those are skipped.
    for (const Object* toast : Scenes::find("UI_TipsWindow/ParentPanel")->children())
        if (toast->active()) texts.push_back(toast->find("ContentText")->get<Text>()->text());
    return texts;
}

TEST_F(WindowsTest, ToastsComeOneAfterTheOtherAndWarningsAtOnce) {
    using Texts = std::vector<std::string>;
    for (const char* text : {"一", "二"}) UI_TipsWindow::InitFloatDialog(text);
    for (const char* text : {"警", "告"}) UI_TipsWindow::InitFloatWaringDialog(text);
    // Counted from here, the first toast is alone at 0.2 s and has the second beside it at 0.95 s.
    // At 1.7 s it has gone, and both warnings have come together after the ordinary ones.
    pass(0.2);
    EXPECT_EQ(toasts(), Texts{"一"});
    pass(0.75);
    EXPECT_EQ(toasts(), (Texts{"一", "二"}));
    pass(0.75);
    EXPECT_EQ(toasts(), (Texts{"二", "警", "告"})) << "the first has gone by itself";
    pass(3);
    EXPECT_EQ(toasts(), Texts{});
    MainThreadDispatcher::Instance();
    Config_Debug::Open();
    pass(0.2);
    EXPECT_EQ(toasts(), Texts{"已开启UDP调试通道! \r\n " + Utils::GetActiveNetworkIPv4() + " : 7767"});
}

TEST_F(WindowsTest, TitledNoticesFollowEachOther) {
    UI_TipsWindow::InitStaticDialog("甲", "一", 1);
    // Waits until the first notice has had its second.
    UI_TipsWindow::InitStaticDialog("乙", "二", 1);
    EXPECT_EQ(textOf("UI_TipsWindow/Panel/stlye1/TileText"), "甲");
    pass(1.1);
    EXPECT_EQ(textOf("UI_TipsWindow/Panel/stlye1/TileText"), "乙");
    // A tap ends the notice early; it had most of its second left.
    tap("UI_TipsWindow/Panel");
    EXPECT_FALSE(sees("UI_TipsWindow/Panel"));
    int closed = 0;
    UI_TipsWindow::InitAutoCloseDialog("稍等", 2, [&] { ++closed; });
    // The dialog was given 2 s: it stands at 1.9 s, and by 2.3 s it has closed and called back
    // once.
    pass(1.9);
    EXPECT_TRUE(sees("UI_TipsWindow/ParentPanel/AutoCloseDialogPrefab"));
    pass(0.4);
    EXPECT_FALSE(sees("UI_TipsWindow/ParentPanel/AutoCloseDialogPrefab"));
    EXPECT_EQ(closed, 1);
}

TEST_F(WindowsTest, ARiseOfPowerIsCountedUp) {
    UI_PowerUpWindow::Show(1000, 300, 3);
    pass(0.7);
    const std::string counting = textOf("UI_PowerUpWindow/Panel/bg/Text");
    // About half of the 300 has been added after 0.7 s, so the number starts with 115, with the
    // gain beside it in colour. Its last digit depends on the frame and is left open.
    EXPECT_TRUE(counting.starts_with("115") && counting.ends_with("<color=#83F883><size=40>+300</size></color>"))
        << counting;
    pass(1);
    // The sum is reached and the gain is no longer shown.
    EXPECT_EQ(textOf("UI_PowerUpWindow/Panel/bg/Text"), "1300");
    // This makes 3.1 s in all, just past the 3 that Show was given.
    pass(1.4);
    EXPECT_FALSE(sees("UI_PowerUpWindow/Panel/bg"));
}

TEST_F(WindowsTest, TheGateKeepsAllTapsWhileItsDoorsMove) {
    // The gate is made directly, not through PanelHelper, and is then reached by its pInit.
    Templates::make("UI_SwitchSceneWindow");
    PanelHelper::Instance().ShowPanel("UI_ShiLingTipsWindow");
    const auto topWindow = [] {
        // Finds what a tap at this point would meet and climbs to its root, whose name is that of
        // the window; nothing hit gives an empty name.
        const Object* target = hit({0, 500});
        while (target && target->parent()) target = target->parent();
        return target ? target->name : "";
    };
    pass(0.5);
    EXPECT_EQ(topWindow(), "UI_ShiLingTipsWindow");
    // The window behind can be reached again between 0.5 s and 0.7 s after the opening began.
    // While the doors close, and as long as they stay closed, the gate takes the taps.
    const struct {
        bool isClosing;
        double seconds;
        const char* window;
    } moments[] = {
        {true, 0, "UI_SwitchSceneWindow"},
        {true, 0.3, "UI_SwitchSceneWindow"},
        {true, 2, "UI_SwitchSceneWindow"},
        {false, 0, "UI_SwitchSceneWindow"},
        {false, 0.5, "UI_SwitchSceneWindow"},
        {false, 0.7, "UI_ShiLingTipsWindow"},
    };
    for (const auto& moment : moments) {
        UI_SwitchSceneWindow& gate = *UI_SwitchSceneWindow::pInit;
        gate.Show();
        // Opening needs closed doors, so they get a second to shut first.
        if (!moment.isClosing) {
            pass(1);
            gate.Hide();
        }
        pass(moment.seconds);
        EXPECT_EQ(topWindow(), moment.window) << (moment.isClosing ? "closing " : "opening ") << moment.seconds;
    }
}

TEST_F(WindowsTest, MarksHangOnTheWidgetsOfWindowsAndLiftThem) {
    // This window is made past PanelHelper, which therefore does not know it.
    Templates::provide("UI_Loose", "window UI_Loose\n  node Panel");
    PanelHelper& windows = PanelHelper::Instance();
    Templates::make("UI_Loose");
    windows.ShowPanel("UI_NetWorkErrorWindow");
    // Destroyed behind the helper's back: a window that was once known must count as missing now.
    windows.GetPanelByName("UI_NetWorkErrorWindow")->destroy();
    windows.LoadPanel("UI_ShiLingTipsWindow");
    const struct {
        const char *window, *path;
        bool isThere, isKnown; // widgets of other windows can be marked, but are not looked up
    } cases[] = {
        {"UI_ShiLingTipsWindow", "Panel", true, true},
        {"UI_Loose", "Panel", true, false},
        {"UI_ShiLingTipsWindow", "Panel/Nowhere", false, false},
        {"UI_NetWorkErrorWindow", "Panel", false, false},
        {"UI_NowhereWindow", "Panel", false, false},
    };
    for (const auto& [window, path, isThere, isKnown] : cases) {
        SCOPED_TRACE(std::string(window) + "/" + path);
        // Both ways of hanging up a mark must agree on where it goes; just the light one also
        // turns it.
        for (const bool isLight : {false, true}) {
            Object* mark = Object::create("Arrow");
            Object* anchor = nullptr;
            if (isLight)
                windows.OnLightGetComponent(
                    window, path, [wanted = isThere](bool found) { EXPECT_EQ(found, wanted); }, {10, 20, 0}, 90, mark);
            else
                windows.AttachObjToUI(mark, window, path, {10, 20, 0}, [&](Object* found) { anchor = found; });
            // A mark that finds no place gets no parent and stays with the caller, who has to
            // destroy it.
            EXPECT_EQ(mark->parent() != nullptr, isThere);
            EXPECT_EQ(windows.CheckOjbIsExist(window, path, "Arrow"), isKnown ? mark : nullptr);
            if (!isThere) {
                // The callback may stay away or bring null; either passes here.
                EXPECT_FALSE(anchor);
                mark->destroy();
                continue;
            }
            anchor = mark->parent();
            EXPECT_TRUE(anchor->visible());
            EXPECT_EQ(mark->position, (Vec3{10, 20, 0}));
            EXPECT_EQ(mark->rotation, isLight ? 90 : 0);
            // The widget gets a canvas of its own, which lifts it above its surroundings together
            // with the mark.
            EXPECT_EQ(anchor->get<Canvas>()->order, Layer::lifted);
            // Taking the mark away also removes that canvas, or the widget would stay lifted.
            windows.UnloadObjToUI(mark);
            EXPECT_FALSE(anchor->get<Canvas>() || anchor->find("Arrow"));
        }
    }
    windows.AttachObjToUI(Object::create("Arrow"), "UI_ShiLingTipsWindow", "Panel");
    // Removes the mark by its name, for callers that did not keep the object.
    windows.UnInstallObjToUI("UI_ShiLingTipsWindow", "Panel", "Arrow");
    // Without a third name the question is about the widget itself, which must outlast its mark.
    EXPECT_TRUE(windows.CheckOjbIsExist("UI_ShiLingTipsWindow", "Panel"));
    EXPECT_FALSE(windows.CheckOjbIsExist("UI_ShiLingTipsWindow", "Panel", "Arrow"));
}
