/*
 * Plays a story scene row by row, looked up by gate, stage and a running number. shown() starts a
 * routine that calls Init at the end of the frame, Init resets the state and asks Next for row 1,
 * and Next sets background, speaker and words. Taps reach ClickNext, which completes the typing or
 * moves on. When no row is left, Next raises isClose, and frame() turns that into Close, which
 * runs the stored callback.
 */
#include "ui/battle/story/story_dialog_window.h"

#include "config/rows/plots.h"
#include "core/log_helper.h"
#include "core/texts/utf16.h"
#include "engine/scene/tween.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/pointer.h"
#include "player/records/signed_in.h"
#include "shell/resources/icon_manager.h"
#include "shell/resources/resource_helper.h"

COMPONENT(UI_TaskDialogWindow)

static const std::string stage = "Panel/Panel", figure = stage + "/pos_point/center/RolePrefab";

void UI_TaskDialogWindow::created() {
    pInit = this;
    runInRealTime(object());
    task_dialog = &find<CMPT_TaskDialog>(stage + "/dialog");
    // The three places are read once here, and the later walks of the side figures aim at these
    // world positions.
    pos_point_left = find<Widget>(stage + "/pos_point/left").worldPosition();
    pos_point_center = find<Widget>(stage + "/pos_point/center").worldPosition();
    pos_point_right = find<Widget>(stage + "/pos_point/right").worldPosition();
    onClick(
        "Panel", [this] { ClickNext(); }, 0);
    onClick("Panel/CloseButton", [this] { Close(); });
    object().add<BackKey>()->pressed = [this] { Close(); };
    SetShowText(false);
}

void UI_TaskDialogWindow::shown() {
    // any_cast matches the exact type, so a TaskDialogDataInfo yields null here although it
    // derives from DialogDataInfo, and no scene begins.
    if (const auto* scene = std::any_cast<DialogDataInfo>(&param)) run(beginWhenShown(*scene));
}

// What lies in the window is shown after it, and cannot move before.
Routine UI_TaskDialogWindow::beginWhenShown(DialogDataInfo scene) {
    co_await endOfFrame();
    Init(scene.gateId, scene.stageIndex, std::move(scene.closeAC));
}

const sm_plot* UI_TaskDialogWindow::row(int number) const { return sm_plot::GetDialog(mGateId, _stageIndex, number); }

void UI_TaskDialogWindow::Init(int gateId, int stageIndex, BattleScreen::Action closeAC) {
    mGateId = gateId;
    _stageIndex = stageIndex;
    _closeAC = std::move(closeAC);
    isPlaying = true;
    isClose = isKeyEvent = false;
    enterAc = {};
    SetBlackBox(true);
    PanelHelper::Instance().ClosePanel("UI_BaseMainWindow");
    Next(true);
}

// In game time: a fight that stands still is not covered.
void UI_TaskDialogWindow::SetBlackBox(bool open) const {
    Image& image = find<Image>("Panel/BlackBox");
    // A fade left from an earlier call would work against the new one on the same image.
    stopTweens(image.object());
    if (open) image.setAlpha(0);
    // Opening fades from clear to opaque in 1 s and back in 1.5 s. At the end of a scene the fade
    // starts from the present alpha and has no way back.
    Tween fade = tweenAlpha(image.object(), 1, 1);
    if (open) fade.onEnd([&image] { tweenAlpha(image.object(), 0, 1.5f); });
}

void UI_TaskDialogWindow::Next(bool isClear) {
    first = true;
    mCurNum = isClear ? 1 : mCurNum + 1;
    SetShowText(true);
    const sm_plot* line = row(mCurNum);
    if (!line) {
        LogHelper::Log("对话结束");
        SetBlackBox(false);
        task_dialog->CleanContent();
        // From here ClickNext ignores taps until frame() picks up the flag.
        isClose = true;
        return;
    }
    SetBackgroundInfo(*line);
    SetSpeakerInfo(*line, ETaskDialogPosType(line->leftright));
    // Two or more UTF-16 units in changeEffectEnd act as a tap. As first has just been set and the
    // count of the box is back at 0, PrintAll returns false, so this tap completes the line
    // without leaving it.
    if (toUtf16(line->changeEffectEnd).size() >= 2) ClickNext();
    if (line->isKeyOrder || !line->enableSpawnerId.empty()) isKeyEvent = true;
}

void UI_TaskDialogWindow::ClickNext() {
    if (!isPlaying || isClose) return;
    // The first tap on a line is spent here. If the words were still being typed, it completes
    // them and stops; if they were complete already, PrintAll returns true and the same tap goes
    // on to the next row.
    if (std::exchange(first, false) && !task_dialog->PrintAll()) return;
    // The last line of a scene takes one tap more when something hangs on it.
    if (std::exchange(isKeyEvent, false) && row(mCurNum) && !row(mCurNum + 1)) return;
    // isKeyEvent is cleared by now, so the tap that follows a refused one gets here and ends the
    // scene.
    Next(false);
}

// A background is a bundle with states of its own, and stays for as long as the lines name it.
void UI_TaskDialogWindow::SetBackgroundInfo(const sm_plot& line) {
    const std::string name = line.backgroundRes;
    // The object's name tells which background is loaded. An empty name hides it without
    // destroying it, so a later line with the same name can show it again without loading.
    if (background && (name.empty() || background->object().name == name)) {
        background->show("", !name.empty());
        return background->PlayAnim(line.backgroundAnim);
    }
    if (name.empty()) return;
    if (background) background->object().destroy();
    hide(stage); // it fades in anew
    show(stage);
    Object* made = ResourceHelper::Instance().make(name, &locate(stage));
    if (!made) return;
    made->toBack();
    runInRealTime(*made);
    background = made->add<CMPT_BackgroundAnimator>();
    background->PlayAnim(line.backgroundAnim);
    run(checkoutBackground());
}

Routine UI_TaskDialogWindow::checkoutBackground() {
    co_await nextFrame();
    LogHelper::Log("剧情对话 背景特效切换完毕！");
}

static std::string ConvertNickName(std::string text) {
    static constexpr std::string_view mark = "NickName";
    const std::string& name = SignedIn::player.baseInfo.name;
    // The search resumes behind the inserted name, so a player whose name contains the mark does
    // not cause an endless loop.
    for (auto at = text.find(mark); at != text.npos; at = text.find(mark, at + name.size()))
        text.replace(at, mark.size(), name);
    return text;
}

// "Name:words"; what stands behind a second colon is not shown. Without any colon nobody speaks.
static std::pair<std::string, std::string> speakerAndWords(const std::string& dialogue) {
    const auto colon = dialogue.find(':');
    if (colon == dialogue.npos) return {"", dialogue};
    // "A:b:c" gives "A" and "b". With a single colon the inner find returns npos, and substr keeps
    // all the words.
    const std::string words = dialogue.substr(colon + 1);
    return {dialogue.substr(0, colon), words.substr(0, words.find(':'))};
}

void UI_TaskDialogWindow::SetSpeakerInfo(const sm_plot& line, ETaskDialogPosType posType) {
    const auto [speaker, words] = speakerAndWords(line.dialogue);
    // The name goes in before the words, because SetContentText reads it back to decide whether a
    // name box is shown.
    task_dialog->SetSpeakerName(ConvertNickName(speaker));
    task_dialog->SetContentText(ConvertNickName(words), posType, line.printTime);
    // The speaker is passed as the row has it, with the mark not yet replaced, and is compared
    // with speakerName in that form.
    if (SetSpeakerShowType(line, posType, speaker)) return hide(figure);
    showFigure(line);
}

// A line without a picture leaves the figure as it is.
void UI_TaskDialogWindow::showFigure(const sm_plot& line) const {
    if (line.speakerRes.empty()) return;
    hide(figure);
    // "0" takes the figure off the stage, unlike an empty value, which returned above without
    // touching it.
    if (line.speakerRes == "0") return;
    IconManager::Instance().SetIcon(find<Image>(figure + "/RoleImage"), IconPrefixConst::RoleBody, line.speakerRes);
    show(figure);
    find<Animator>(figure).play(line.speakerAnim);
}

using Slot = Handle<CMPT_SpeakerAnimator>;

static void walk(const Slot& slot, Vec2 to) {
    if (!slot) return;
    Widget& place = slot->find<Widget>();
    // The start is captured once, so the figure moves evenly: from x 100 to 300, a way of 0.25
    // puts it at 150.
    tween(slot->object(), 0, 1, 0.5f, [&place, from = place.worldPosition(), to](float way) {
        place.setWorldPosition(from + (to - from) * way);
    }).realTime();
}

static void dim(const Slot& slot) {
    if (slot) slot->SetShowStaus(ETaskDialogShowType::Balck);
}

static void retire(Slot& slot) {
    if (slot) slot->SetShowStaus(ETaskDialogShowType::Die);
    // An empty slot is skipped by walk, dim and speaks, so nothing reaches for the destroyed
    // figure afterwards.
    slot = {};
}

// Each case arranges the two sides and then looks for the speaker in the slot that belongs to the
// position. With both slots empty, walk, dim and retire do nothing and bringForward returns false,
// so the centre figure gets the line. Narrator and Player return true regardless, which makes the
// caller hide that figure.
bool UI_TaskDialogWindow::SetSpeakerShowType(
    const sm_plot& line, ETaskDialogPosType posType, const std::string& speakerName) {
    const auto speaks = [&](const Slot& slot) { return slot && slot->speakerName == speakerName; };
    // Who stands in the speaker's place and is not the speaker leaves the scene.
    const auto bringForward = [&](Slot& slot, Vec2 to) {
        if (!speaks(slot)) {
            retire(slot);
            return false;
        }
        walk(slot, to);
        slot->SetShowStaus(ETaskDialogShowType::Default);
        slot->PlayAnim(line.speakerAnim);
        return true;
    };
    switch (posType) {
    case ETaskDialogPosType::Center:
        // If speaker_two has the line, the first bringForward retires speaker_one and returns
        // false, and the second walks speaker_two to the centre. If speaker_one has it, the second
        // call is not made.
        if (!speaks(speaker_two)) retire(speaker_two);
        return bringForward(speaker_one, pos_point_center) || bringForward(speaker_two, pos_point_center);
    case ETaskDialogPosType::Left:
        // Left also walks the other figure to its side; GradualLeft enters below and merely dims
        // it.
        walk(speaker_two, pos_point_right);
        [[fallthrough]];
    case ETaskDialogPosType::GradualLeft:
        dim(speaker_two);
        return bringForward(speaker_one, pos_point_left);
    case ETaskDialogPosType::Right:
        walk(speaker_one, pos_point_left);
        [[fallthrough]];
    case ETaskDialogPosType::GradualRight:
        dim(speaker_one);
        return bringForward(speaker_two, pos_point_right);
    case ETaskDialogPosType::OnlyLeft:
        retire(speaker_two);
        return bringForward(speaker_one, pos_point_center);
    case ETaskDialogPosType::OnlyRight:
        retire(speaker_one);
        return bringForward(speaker_two, pos_point_center);
    case ETaskDialogPosType::Narrator:
        walk(speaker_one, pos_point_left);
        walk(speaker_two, pos_point_right);
        [[fallthrough]];
    case ETaskDialogPosType::Player:
        dim(speaker_one);
        dim(speaker_two);
        return true;
    }
    // The position is cast from a number in the row, so a value that matches no case ends here and
    // leaves the line to the centre figure.
    return false;
}

void UI_TaskDialogWindow::frame() {
    if (std::exchange(isClose, false)) Close();
}

void UI_TaskDialogWindow::Close() {
    // Button, back key and frame() may all ask for the same scene to end; the first clears
    // isPlaying and the others return.
    if (!std::exchange(isPlaying, false)) return;
    task_dialog->CleanContent();
    SetShowText(false);
    close();
    // The member is emptied before the call, so a callback that starts another scene through Init
    // can store a new action without losing it.
    if (const auto closed = std::exchange(_closeAC, {})) closed();
}
