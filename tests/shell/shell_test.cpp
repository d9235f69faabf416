/*
 * Checks the shell's rules for taps, bundles, icons, scenes, layouts and talks with the host,
 * without a server. Most tests set up files or a pretended host, call one of the shared helpers
 * and read the scene or a string that callbacks have written to. The helpers and the host
 * connection belong to the process, not to a test. So a test that connects a host with callbacks
 * into its own variables disconnects it before it ends.
 */
#include "engine/widgets/controls.h"
#include "shell/dialogs/message_box.h"
#include "shell/host/host_queries.h"
#include "shell/host/stat_helper.h"
#include "shell/resources/bundle.h"
#include "shell/resources/icon_manager.h"
#include "shell/resources/resource_helper.h"
#include "shell/settings/const.h"
#include "shell/settings/settings.h"
#include "shell/shell_fixture.h"
#include "shell/windows/display.h"
#include "shell/windows/level_manager.h"

#include "engine/app/host.h"

TEST_F(ShellTest, TapsThatFollowTooFastAreDropped) {
    Object* object = Object::create("Button");
    object->add<Widget>();
    std::string heard;
    auto& listener = EventTriggerListener::Get(*object, 0.5f);
    listener.onClick = [&](Object&) { heard += "1"; };
    listener.onClick2 = [&](Object&) { heard += "2"; };
    const auto click = [&] { listener.hear(TouchEvent::Click, {}); };
    pass(1);
    click();
    Clock::setTimeScale(0); // the pause changes nothing
    pass(0.3);
    click();
    pass(0.25);
    click();
    // The three taps give 12, 2 and 12. onClick2 hears each tap, while onClick skips the second,
    // which comes 0.3 s after the first; the third comes after 0.55 s, past the interval of 0.5 s.
    EXPECT_EQ(heard, "12212");
    // Asking for the listener again changes its interval to 60 s, so the next tap reaches onClick2
    // alone.
    EventTriggerListener::Get(*object, 60);
    click();
    EXPECT_EQ(heard,
        "12212"
        "2")
        << "the callbacks stay, the interval is a new one";
}

TEST_F(ShellTest, ATapThatGaveACommandIsNotRepeatedBeforeItsAnswer) {
    std::shared_ptr<void> underWay;
    int given = 0;
    Object *buy = Object::create("Buy"), *other = Object::create("Other");
    const auto click = [](Object* control) {
        EventTriggerListener::Get(*control, 0.5f).hear(TouchEvent::Click, {}); // bound anew, as timers do
    };
    EventTriggerListener::Get(*other, 0.5f).onClick = [](Object&) {};
    EventTriggerListener::Get(*buy, 0.5f).onClick = [&](Object&) {
        // The command counts as unanswered for as long as somebody holds this pointer; letting go
        // of it is the answer.
        underWay = EventTriggerListener::awaitAnswer();
        ++given;
    };
    // Each row taps, lets something happen, waits and taps again; taps is how many of the two gave
    // a command. An answer does not lift the interval of 0.5 s: after 0.3 s the second tap is
    // still dropped, after 0.6 s it counts. Without an answer even 3 s are not enough, unless
    // another control is tapped or this one is switched off and on.
    const struct {
        const char* meanwhile;
        std::function<void()> happens;
        double seconds;
        int taps;
    } cases[] = {
        {"no answer", [] {}, 3, 1},
        {"a quick answer", [&] { underWay = {}; }, 0.3, 1},
        {"the answer", [&] { underWay = {}; }, 0.6, 2},
        {"another control", [&] { click(other); }, 0.6, 2},
        {"it comes back", [&] { buy->setActive(false), buy->setActive(true); }, 0.6, 2},
    };
    for (const auto& [meanwhile, happens, seconds, taps] : cases) {
        // Drops what the row before still holds, and the second that passes below puts its last
        // tap out of reach of the interval.
        underWay = {};
        given = 0;
        pass(1);
        click(buy);
        happens();
        pass(seconds);
        click(buy);
        EXPECT_EQ(given, taps) << meanwhile;
    }
    // Outside a tap there is no control to hold back, so the pointer is empty.
    EXPECT_FALSE(EventTriggerListener::awaitAnswer()) << "what the client sends by itself holds nothing up";
}

TEST_F(ShellTest, ADisabledControlGreysUnlessItIsAButton) {
    Object* plain = Object::create("Plain");
    plain->add<Widget>();
    Image* image = plain->add<Image>();
    image->color = {10, 20, 30, 255};
    EventTriggerListener::Get(*plain, 0).OnInteract_Disable();
    EXPECT_EQ(image->color, (Color{128, 128, 128, 255}));
    EXPECT_FALSE(image->takesHits);
    EventTriggerListener::Get(*plain, 0).OnInteract_Enable();
    // Enabling sets white; the colour from before the disabling is not brought back.
    EXPECT_EQ(image->color, white);
    // With a Button on the object the image keeps its colour, and the button itself carries the
    // state.
    plain->add<Button>();
    image->color = {10, 20, 30, 255};
    EventTriggerListener::Get(*plain, 0).OnInteract_Disable();
    EXPECT_EQ(image->color, (Color{10, 20, 30, 255}));
    EXPECT_FALSE(plain->get<Button>()->interactable());
}

TEST(Bundle, ComesBackWholeOrNotAtAll) {
    // Zero bytes, a name outside ASCII and an empty file show that contents are told apart by
    // their lengths and not by a character that ends them.
    const Bundle bundle{"UI_X", {{"UI_X.window", "window UI_X\n"}, {"big", std::string(5000, '\0')}, {"空", ""}}};
    const std::string packed = bundle.packed();
    const auto read = Bundle::unpack("UI_X", packed);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->files, bundle.files);
    EXPECT_EQ(*read->main(), "window UI_X\n");
    // Cuts at each length from 0 to 80, where the list of files stands, and then in strides of 997
    // through the long content.
    for (std::size_t length = 0; length < packed.size(); length += length < 80 ? 1 : 997)
        EXPECT_FALSE(Bundle::unpack("UI_X", packed.substr(0, length))) << length;
    // In order: a negative size, a size beyond 64 bits, a size without a name, one byte more than
    // the list announces, another first line, and a list without the empty line that ends it.
    for (const char* damaged : {"bundle 1\n-1 a\n\n", "bundle 1\n99999999999999999999 a\n\n", "bundle 1\n3\n\nabc",
             "bundle 1\n1 a\n\nbc", "bundle 2\n\n", "bundle 1\n"})
        EXPECT_FALSE(Bundle::unpack("X", damaged)) << damaged;
}

TEST_F(ShellTest, BundlesOfThePlayersFolderAreFoundAndKept) {
    const auto text = [](const char* version) {
        return Bundle{
            "UI_Extra", {{"UI_Extra.window", "window UI_Extra\n  text Version \"" + std::string(version) + "\""}}}
            .packed();
    };
    EXPECT_FALSE(ResourceHelper::Instance().load("UI_Extra"));
    Files::write("Res/UI_Extra.bundle", text("1"));
    PanelHelper::Instance().ShowPanel("UI_Extra");
    EXPECT_EQ(textOf("UI_Extra/Version"), "1");
    Files::write("Res/UI_Extra.bundle", text("2"));
    // The file has changed, but the bundle in memory is still the first one.
    EXPECT_EQ(*ResourceHelper::Instance().load("UI_Extra")->main(), *Bundle::unpack("UI_Extra", text("1"))->main());
    // Unloading the window lets go of its bundle too, so the next request reads the file again.
    PanelHelper::Instance().UnloadPanel("UI_Extra");
    PanelHelper::Instance().ShowPanel("UI_Extra");
    EXPECT_EQ(textOf("UI_Extra/Version"), "2");

    for (const char* settings : {"1", "2"}) { // of a bundle that is not kept
        Files::write("Res/Extra.bundle", Bundle{"Extra", {{"Extra.map", ""}, {"settings", settings}}}.packed());
        EXPECT_EQ(ResourceHelper::Instance().LoadAssetSeting("Extra"), settings);
    }
    // A bundle without a settings entry, a bundle that does not exist and an empty name all give
    // an empty text.
    for (const char* without : {"UI_Extra", "Nowhere", ""})
        EXPECT_EQ(ResourceHelper::Instance().LoadAssetSeting(without), "") << without;
}

// Only the image is given another drawing; who asks otherwise is told whether there is one, and where.
TEST_F(ShellTest, AnIconIsLookedUpInItsGroup) {
    const int page = Pages::add(Page{.width = 8, .height = 8});
    // The pixels run from x 2 to 4 and y 0 to 8 on a page of 8 by 8, which makes the expected box
    // 0.25 to 0.5 across and 0 to 1 down.
    Sprites::add({.name = "peach", .page = page, .size = {2, 8}, .pixels = {2, 0, 4, 8}});
    Files::write("Res/IconContainer_Fruit.bundle",
        Bundle{"IconContainer_Fruit", {{"IconContainer_Fruit.icons", "round = peach\ngone"}}}.packed());
    std::string heard;
    const auto hear = [&](const char* word) { return [&heard, word] { heard += word; }; };
    const Sprite* none = nullptr;
    // "round" leads to a sprite, "gone" is in the group but has no sprite, and "nowhere" is not in
    // the group.
    for (const char* icon : {"round", "gone", "nowhere"}) {
        IconManager::Instance().SetIcon(none, "Fruit", icon, false, hear("there "), hear("missing "));
        IconManager::Instance().GetIconTexture("Fruit", icon, false, [&](int at, const Box& uv) {
            EXPECT_EQ(at, page);
            EXPECT_EQ(uv, (Box{{0.25f, 0}, {0.5f, 1}}));
            heard += "drawn ";
        });
    }
    // GetIconTexture keeps silent about a missing icon, so each of the two failures is heard once,
    // from SetIcon.
    EXPECT_EQ(heard, "there drawn missing missing ");
}

TEST_F(ShellTest, WhatWasMadeFromABundleGoesWithItAndNothingElse) {
    ResourceHelper& resources = ResourceHelper::Instance();
    PanelHelper& windows = PanelHelper::Instance();
    const std::string error = "UI_NetWorkErrorWindow", rating = "UI_ShiLingTipsWindow";
    windows.ShowPanel(error);
    windows.ShowPanel(rating);
    EXPECT_TRUE(resources.UnloadResourceBundle(error));
    EXPECT_FALSE(Scenes::find(error) || windows.GetPanelShowState(error));
    EXPECT_TRUE(sees(rating));
    // The bundle has already gone, so there is nothing left to unload.
    EXPECT_FALSE(resources.UnloadResourceBundle(error));
    windows.ShowPanel(error);
    EXPECT_TRUE(sees(error)) << "it is made anew";
    windows.ClosePanel(rating);
    resources.ClearAllResourceBundle();
    EXPECT_FALSE(Scenes::find(error) || Scenes::find(rating)) << "also a closed one";
    EXPECT_TRUE(sees("ForeverUI")) << "it came from no bundle";
}

TEST_F(ShellTest, ASceneMayComeFromABundle) {
    Files::write(
        "Res/Arena.bundle", Bundle{"Arena", {{"Arena.window", "window Arena\n  text Name \"擂台\""}}}.packed());
    // Sets pInit, which the next line reads.
    LevelManager::create();
    LevelManager& levels = *LevelManager::pInit;
    int fights = 0;
    levels.startFight = [&] { ++fights; };
    PanelHelper::Instance().ShowPanel("UI_ShiLingTipsWindow");
    levels.LoadLevelFromBundle(E_Level::Battle, "Nowhere");
    pass(3);
    EXPECT_TRUE(sees("UI_ShiLingTipsWindow")) << "without the bundle the scene stays";
    levels.LoadLevelFromBundle(E_Level::Battle, "Arena");
    pass(1.9);
    EXPECT_FALSE(sees("UI_ShiLingTipsWindow"));
    EXPECT_EQ(textOf("Arena/Name"), "擂台");
    // This also covers the failed load above: its 3 s passed without a fight.
    EXPECT_EQ(fights, 0);
    pass(0.2);
    // The fight starts 2 s after the scene was asked for: not at 1.9 s, but by 2.1 s.
    EXPECT_EQ(fights, 1);
    // The scene was made from the bundle, so it goes with it.
    ResourceHelper::Instance().UnloadResourceBundle("Arena");
    EXPECT_FALSE(Scenes::find("Arena"));
}

TEST_F(ShellTest, TheChannelAndVersionDecideWhereTheServersAre) {
    struct Case {
        const char *channel, *version, *path, *numbers;
    };
    // A missing third number becomes -1, so "2.5" gives 2.5.-1. A version that is no number, or
    // that has five parts, gives 999.999.999.
    for (const Case& c :
        {Case{"taptap", "1.2.3", "/kovu2026_tap", "1.2.3"}, Case{"yyb", "2.5", "/kovu2026/yyb", "2.5.-1"},
            Case{"mi", "one", "/kovu2026/mi", "999.999.999"}, Case{"mi", "1.2.3.4.5", "/kovu2026/mi", "999.999.999"}}) {
        Host::connect({{}, [&](std::string_view method) -> std::optional<std::string> {
                           if (method == "GetPlatformName") return c.channel;
                           if (method == "GetVersionName") return c.version;
                           // The age is answered with words; what cannot be read as a number
                           // counts as 99.
                           return "很年轻";
                       }});
        HostQueries::forget();
        EXPECT_EQ(Const::RootPath(), c.path);
        EXPECT_EQ(Const::Ver(), c.numbers) << c.version;
        EXPECT_EQ(HostQueries::GetUserAge(), 99);
    }
    Host::connect({});
    HostQueries::forget();
    EXPECT_EQ(HostQueries::GetPlatStr(), "dev");
}

TEST_F(ShellTest, TheHostHearsOfEachGuideStep) {
    std::string heard;
    Host::connect({[&](std::string_view method, const std::vector<std::string>& arguments) {
                       heard += method;
                       for (const std::string& argument : arguments) heard += "|" + argument;
                       heard += "\n";
                       return true;
                   },
        {}});
    // One step makes two events, one for the guide and one for the step in it.
    StatHelper::Guide(3, 2);
    StatHelper::PushEvent("e", {{"a", "1"}, {"b", "2"}});
    // Without any pairs the host is not called, so the expected text has no third event named e.
    StatHelper::PushEvent("e", {});
    // The callback writes to a variable of this test, so the host must let go of it before the
    // test ends.
    Host::connect({});
    EXPECT_EQ(heard, "onEvent|e_guide|guide_id|3\nonEvent|e_guide|guide_step|2\nonEvent|e|a,1;b,2\n");
}

TEST_F(ShellTest, CardsLieOnAnArc) {
    Object* fan = Object::create("Fan");
    fan->add<Widget>();
    for (int i = 0; i < 3; ++i) Object::create("Card", fan)->add<Widget>();
    auto* layout = fan->add<CircleLayoutGroup>();
    layout->startDirection = 1;
    pass(0.1);
    // The first of three cards lies 100 from the centre and 30 degrees to the left of the
    // vertical: 100 * sin 30 is 50, and 100 * cos 30 is 86.6.
    const Vec2 first = fan->children().front()->get<Widget>()->anchoredPosition();
    EXPECT_NEAR(first.x, -50, 0.1);
    EXPECT_NEAR(first.y, 86.6, 0.1);
}

TEST(BezierCurve, BendsTowardsItsMiddlePoint) {
    // Halfway along, the three points weigh 1/4, 1/2 and 1/4: x is 2 + 2, y is 8 / 2, and z is 4 /
    // 4.
    const Vec3 at = BezierCurve::Bezier({0, 0, 0}, {4, 8, 0}, {8, 0, 4}, 0.5f);
    EXPECT_EQ(at, (Vec3{4, 4, 1}));
}

TEST_F(ShellTest, OnlyAFileThatIsLoadedInTheBackgroundIsOfferedForDownload) {
    int answers = 0;
    // Counts the answers that bring no bundle.
    const auto hear = [&](const Bundle* bundle) { answers += !bundle; };
    for (int i = 0; i < 2; ++i)
        ResourceHelper::Instance().LoadResourceBundle("Gone", hear, true, E_ResourceBundleLoadType::WWW);
    pass(0.1);
    EXPECT_EQ(answers, 2);
    EXPECT_FALSE(UI_CueDialog::mInstance->showing());
    // This way of loading opens the box and holds the answer back until the player has cancelled.
    ResourceHelper::Instance().LoadResourceBundle("Gone", hear, true, E_ResourceBundleLoadType::LoadFromFileAsync);
    pass(0.1);
    EXPECT_EQ(answers, 2);
    tap("ForeverUI/UI_CueDialog/CueDialog/Panel/ButtonCancel");
    EXPECT_EQ(answers, 3);
}

TEST_F(ShellTest, UpdatesAreAskedForByChannel) {
    Settings::set("server_host", "main.example");
    Settings::set("yyb_server_host", "yyb.example");
    struct Case {
        const char *channel, *platform, *root;
    };
    // The platform name does not settle the root: "mi" has a name of its own but shares its root
    // with "hykb". Of these channels "yyb" alone goes to the second server, and "4399" is treated
    // as "dev".
    for (const Case& c : {Case{"hykb", "and", "main.example/pema2019"},
             Case{"yyb", "and_yyb", "yyb.example/pema2019_yyb"}, Case{"mi", "and_mi", "main.example/pema2019"},
             Case{"4399", "dev", "main.example/pema2019_dev"}, Case{"hw", "and_hw", "main.example/pema2019_hw"}}) {
        Host::connect({{}, [&](std::string_view) { return c.channel; }});
        EXPECT_EQ(ResourceHelper::GetPlatStr(), c.platform);
        // The plat in the address is the argument, not the platform of the channel.
        EXPECT_EQ(ResourceHelper::CheckDllUrl("1.2.3", "and"),
            std::string("https://") + c.root +
                "/Gameserver/Amfphp/service_call/InquireApi/CheckUpdateDLL.php?clientVer=1.2.3&plat=and");
    }
    Host::connect({});
}
