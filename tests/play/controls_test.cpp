#include "play.h"

#include "engine/templates/template.h"
#include "engine/widgets/controls.h"

// Fills what a template cannot say.
class UI_TestWindow : public Ui {
    void created() override {
        std::vector<std::string> names;
        for (int i = 1; i <= 300; ++i) names.push_back("第" + std::to_string(i) + "行");
        rows("Panel/List/Viewport/Content", names, [this](Widget& row, const std::string& name, int number) {
            row.text("Name", name);
            row.show("New", number % 7 == 0);
            row.onClick([this, name] { text("Panel/Ribbon/Title", name); });
        });
        find<Toggle>("Panel/Tabs/Tab1").set(true);
        find<Slider>("Panel/Volume").changed = [this](float value) { text("Panel/VolumeNumber", (long long)value); };
        onClick("CloseButton", [this] { object().setActive(false); });
    }
};
static ClassName<UI_TestWindow> name("UI_TestWindow");

using namespace Driver;

class TestWindow : public PlayTest {
protected:
    void SetUp() override {
        PlayTest::SetUp();
        ASSERT_EQ(Templates::check("windows/UI_TestWindow.window"), std::vector<std::string>());
        Templates::make("UI_TestWindow");
        wait("UI_TestWindow/Panel");
    }
};

TEST_F(TestWindow, EveryControlAnswers) {
    pass(0.5);
    picture("controls");
    tap("UI_TestWindow/Panel/Tabs/Tab2");
    drag("UI_TestWindow/Panel/Volume/Knob", {-900, 0});
    EXPECT_EQ(read("UI_TestWindow/Panel/VolumeNumber"), "0");
    type("UI_TestWindow/Panel/Name", "石敢当与他的朋友们");
    EXPECT_EQ(read("UI_TestWindow/Panel/Name/Text"), "石敢当与他的朋");
    type("UI_TestWindow/Panel/Code", "abc123");
    type("UI_TestWindow/Panel/Letter", "第一行写得很长很长，长得要换到下面一行去，还没有写完。");
    enter();
    picture("controls_typed");
    tap("UI_TestWindow/Panel/Zone");
    picture("controls_choice");
    tapText("三区 落叶");
    EXPECT_EQ(read("UI_TestWindow/Panel/Zone/Label"), "三区 落叶");
    tap("UI_TestWindow/CloseButton");
    gone("UI_TestWindow");
}

TEST_F(TestWindow, NoFingerReachesWhatIsOffTheScreenOrFadedOut) {
    const std::string close = "UI_TestWindow/CloseButton";
    Object& button = *Driver::find(close);
    const auto isReached = [&] { return tappable().find(close) != std::string::npos; };
    ASSERT_TRUE(isReached());

    Group& group = *button.parent()->add<Group>();
    group.alpha = 0;
    EXPECT_FALSE(isReached());
    EXPECT_THROW(tap(close), StepFailed);
    group.alpha = 1;
    ASSERT_TRUE(isReached());

    Widget& widget = *button.get<Widget>();
    widget.setLocalPosition(widget.localPosition() + Vec2{0, -5000});
    EXPECT_FALSE(isReached());
    EXPECT_THROW(tap(close), StepFailed);
}

TEST_F(TestWindow, AListIsScrolledToItsRowsByHand) {
    const std::string list = "UI_TestWindow/Panel/List";
    EXPECT_THROW(Driver::tap(list + "/Viewport/Content/TestRow:40"), StepFailed) << "it is out of view";
    drag(list, {0, 200}, 0.1);
    pass(3);
    picture("controls_scrolled");
    drag("UI_TestWindow/Panel/Cells", {-500, 0});
    scroll(list + "/Viewport/Content/TestRow:40");
    tap(list + "/Viewport/Content/TestRow:40");
    EXPECT_EQ(read("UI_TestWindow/Panel/Ribbon/Title"), "第40行");
}

TEST_F(TestWindow, AnInputMethodWritesOnAPhone) {
    showOn(1080, 2400);
    type("UI_TestWindow/Panel/Name", "青石落叶");
    InputField* field = InputField::edited();
    field->select(3, 9);
    picture("phone_selected");
    field->press(InputField::Key::Left);
    field->compose("hui'lang");
    picture("phone_composed");
    field->type("回廊");
    tap("UI_TestWindow/Panel/Tabs/Tab3");
    EXPECT_EQ(read("UI_TestWindow/Panel/Name"), "青回廊石落叶");
    EXPECT_EQ(InputField::edited(), nullptr);
}

TEST_F(TestWindow, AFailedStepShowsWhatIsThere) {
    try {
        step("expect UI_TestWindow/Panel/Ribbon/Title 别的");
        FAIL();
    } catch (const StepFailed& failure) {
        const std::string message = failure.what();
        EXPECT_NE(message.find("reads \"百宝匣\" and not \"别的\""), message.npos) << message;
        EXPECT_NE(message.find("Title \"百宝匣\""), message.npos) << message;
    }
    EXPECT_THROW(step("tap"), StepFailed);
    EXPECT_THROW(step("jump UI_TestWindow"), StepFailed);
    EXPECT_TRUE(step("  # a remark"));
    EXPECT_FALSE(step("end 3"));
}
