/*
 * Plays a story scene in a single window, from the lookup of a row to the typing of its words.
 * Init stores the callback and begins at row 1, and a tap either completes the typing or calls
 * Next. A missing row raises isClose, on which frame() closes the window and the callback runs.
 * Printing and PrintAll share _dialogue and _nowCount, so the routine has to be stopped before
 * either is replaced.
 */
#include "battle/stage/battle_screen.h"
#include "config/plots.h"
#include "core/log_helper.h"
#include "core/utf16.h"
#include "engine/scene/tween.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/pointer.h"
#include "player/signed_in.h"
#include "shell/icon_manager.h"
#include "shell/panel_helper.h"

// A scene of the story, line by line: a tap completes the line that is being typed, the next one goes on. It can be
// left at any moment. The fight stands still meanwhile, so everything here runs in real time.
class UI_TaskDialogWindow : public ParameterWindow, public StoryDialog {
public:
    void Init(int gateId, int stageIndex, BattleScreen::Action closeAC) override;
    void Next(bool isClear);
    void ClickNext();
    void Close();

protected:
    void created() override;
    void frame() override;

private:
    // Where a line is spoken from.
    enum class ETaskDialogPosType { Center, Left, Right, OnlyLeft, OnlyRight, Narrator, Player };

    const sm_plot* row(int number) const { return sm_plot::GetDialog(mGateId, _stageIndex, number); }
    void SetBlackBox(bool open) const;
    void SetBackgroundInfo(const sm_plot& line) const;
    void SetSpeakerInfo(const sm_plot& line);
    void showFigure(const sm_plot& line) const;
    Routine Printing(float printTime);
    bool PrintAll();

    int mGateId = 0, _stageIndex = 0, mCurNum = 0;
    BattleScreen::Action _closeAC;
    // first: the line has not taken a tap yet. isKeyEvent: the last row holds back one tap.
    // isClose: the next frame() closes. isPlaying: true from Init until Close.
    bool first = true, isKeyEvent = false, isClose = false, isPlaying = false;
    std::u16string _dialogue;
    std::size_t _nowCount = 0; // units shown so far
    // Kept so that a tap or a new line can stop the typing under way.
    RoutineRef printing;
};
COMPONENT(UI_TaskDialogWindow)

static constexpr const char *box = "Panel/Panel/dialog", *content = "Panel/Panel/dialog/content";

void UI_TaskDialogWindow::created() {
    runInRealTime(object());
    onClick(
        "Panel", [this] { ClickNext(); }, 0);
    onClick("Panel/CloseButton", [this] { Close(); });
    object().add<BackKey>()->pressed = [this] { Close(); };
    hide(box);
}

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
    stopTweens(image.object());
    if (open) image.setAlpha(0);
    // When opening, the image turns opaque within 1 s and clear again within 1.5 s. When the scene
    // ends, it fades from its present alpha and stays opaque.
    Tween fade = tweenAlpha(image.object(), 1, 1);
    if (open) fade.onEnd([&image] { tweenAlpha(image.object(), 0, 1.5f); });
}

void UI_TaskDialogWindow::Next(bool isClear) {
    first = true;
    mCurNum = isClear ? 1 : mCurNum + 1;
    show(box);
    const sm_plot* line = row(mCurNum);
    if (!line) {
        LogHelper::Log("对话结束");
        SetBlackBox(false);
        text(content, "");
        // The window is still open until the next frame(), and ClickNext refuses taps meanwhile.
        isClose = true;
        return;
    }
    SetBackgroundInfo(*line);
    SetSpeakerInfo(*line);
    // A changeEffectEnd of two or more UTF-16 units taps by itself. Typing has just been started
    // afresh, so the tap completes the words and the row stays until the player taps.
    if (toUtf16(line->changeEffectEnd).size() >= 2) ClickNext();
    if (line->isKeyOrder || !line->enableSpawnerId.empty()) isKeyEvent = true;
}

void UI_TaskDialogWindow::ClickNext() {
    if (!isPlaying || isClose) return;
    // A tap during typing ends here with the words complete. If typing had finished, PrintAll
    // returns true and this very tap moves on.
    if (std::exchange(first, false) && !PrintAll()) return;
    // The last line of a scene takes one tap more when something hangs on it.
    if (std::exchange(isKeyEvent, false) && row(mCurNum) && !row(mCurNum + 1)) return;
    // A tap held back on the last row has cleared isKeyEvent, so the following one gets here; Next
    // then finds no row and ends the scene.
    Next(false);
}

void UI_TaskDialogWindow::SetBackgroundInfo(const sm_plot& line) const {
    const std::string path = "Panel/Panel/Background";
    show(path, !line.backgroundRes.empty());
    if (line.backgroundRes.empty()) return;
    image(path, line.backgroundRes);
    find<Animator>(path).play(line.backgroundAnim);
}

static std::string ConvertNickName(std::string text) {
    static constexpr std::string_view mark = "NickName";
    const std::string& name = SignedIn::player.baseInfo.name;
    // Searching on from behind the inserted name keeps a name that contains the mark from being
    // replaced again and again.
    for (auto at = text.find(mark); at != text.npos; at = text.find(mark, at + name.size()))
        text.replace(at, mark.size(), name);
    return text;
}

// "Name:words"; what stands behind a second colon is not shown. Without any colon nobody speaks.
static std::pair<std::string, std::string> speakerAndWords(const std::string& dialogue) {
    const auto colon = dialogue.find(':');
    if (colon == dialogue.npos) return {"", ConvertNickName(dialogue)};
    // The player's name is put in after the cut, so a colon inside it cannot shift where speaker
    // and words part.
    const std::string words = dialogue.substr(colon + 1);
    return {ConvertNickName(dialogue.substr(0, colon)), ConvertNickName(words.substr(0, words.find(':')))};
}

void UI_TaskDialogWindow::SetSpeakerInfo(const sm_plot& line) {
    using enum ETaskDialogPosType;
    const auto [speaker, words] = speakerAndWords(line.dialogue);
    const auto from = ETaskDialogPosType(line.leftright);
    // Positions other than these four leave the name boxes as the line before had them. Right with
    // a speaker shows the right box alone, and an empty speaker hides both.
    if (from == Center || from == Left || from == Right || from == Narrator) {
        show(std::string(box) + "/RightBG", from == Right && !speaker.empty());
        show(std::string(box) + "/LeftBG", from != Right && !speaker.empty());
    }
    text(std::string(box) + "/RightBG/name", speaker);
    text(std::string(box) + "/LeftBG/name", speaker);
    showFigure(line);
    // The old routine would otherwise go on counting through the new words beside the new one.
    printing.stop();
    _dialogue = toUtf16(words);
    _nowCount = 0;
    printing = run(Printing(line.printTime));
}

void UI_TaskDialogWindow::showFigure(const sm_plot& line) const {
    const std::string figure = "Panel/Panel/pos_point/center/RolePrefab";
    const auto from = ETaskDialogPosType(line.leftright);
    if (from == ETaskDialogPosType::Narrator || from == ETaskDialogPosType::Player || line.speakerRes == "0")
        return hide(figure);
    Image& image = find<Image>(figure + "/RoleImage");
    // While somebody else speaks, it steps back.
    image.color = line.speakerRes.empty() ? Color{140, 140, 150} : white;
    // The picture set for an earlier line stays, now in the darker colour.
    if (line.speakerRes.empty()) return;
    IconManager::Instance().SetIcon(image, IconPrefixConst::RoleBody, line.speakerRes);
    hide(figure);
    show(figure);
}

// It is complete one step after its last character.
Routine UI_TaskDialogWindow::Printing(float printTime) {
    // The words of the line before remain in the box during this wait.
    co_await realSeconds(0.1);
    while (++_nowCount <= _dialogue.size()) {
        text(content, firstUnits(_dialogue, _nowCount));
        // Up to 0.01 the loop runs through without a pause, and the line appears in one go. At
        // 0.05, twenty characters take at least a second.
        if (printTime > 0.01f) co_await realSeconds(printTime);
    }
}

bool UI_TaskDialogWindow::PrintAll() {
    if (_nowCount > _dialogue.size()) return true;
    printing.stop();
    // This is the count Printing reaches by itself after the last character, so the next call
    // reports the line as complete.
    _nowCount = _dialogue.size() + 1;
    text(content, toUtf8(_dialogue));
    return false;
}

void UI_TaskDialogWindow::frame() {
    if (std::exchange(isClose, false)) Close();
}

void UI_TaskDialogWindow::Close() {
    // Later calls for the same scene return here, so the window closes and the callback runs once.
    if (!std::exchange(isPlaying, false)) return;
    text(content, "");
    hide(box);
    close();
    // Taking the action out first lets it call Init and store a new one that is not wiped
    // afterwards.
    if (const auto closed = std::exchange(_closeAC, {})) closed();
}
