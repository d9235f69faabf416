#include "ui/main/guide/guide_window.h"

#include "battle/stage/battle_screen.h"
#include "core/log_helper.h"
#include "engine/scene/scene.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "services/shop/shop_views.h"
#include "shell/host/stat_helper.h"
#include "shell/windows/click.h"
#include "ui/common/celebrations.h"
#include "ui/common/scroll_to_middle.h"
#include "ui/shop/store/shop_window.h"

#include <algorithm>
#include <cmath>

COMPONENT(UI_GuidWindow)

// Waits are counted in steps of the game's physics, one a frame: also while the game pauses.
static constexpr float fixedStep = 1.f / 60;
static constexpr float soon = 0.1f, longer = 0.5f;

static constexpr std::string_view skipButton = "Arrow/jiantou/btn_Ignore";
static constexpr std::string_view firstBox =
    "UI_ShopWindow/Panel/ScrollView/Viewport/Content/zhuangBeiXiang/Box0/BuyOneButton";

static Vec2 middleOf(const Object& target) {
    const Widget* widget = widgetOf(target);
    return widget ? widget->placing()(widget->box().center()) : Vec2{};
}

// A button is grey while the player cannot pay for it.
static bool isDisabled(const Object& target) {
    const Touch* control = target.get<Button>();
    return (control && control->deaf()) || std::ranges::none_of(target.all<Graphic>(), &Graphic::takesHits);
}

static bool isChosenTab(const Object& target) {
    const Object* chosenLook = target.find("ActiveImage");
    return chosenLook && chosenLook->active();
}

// Whether a pop-up or another window lies over it. Once it is lifted, hardly any does.
static bool isCovered(const Object& target) {
    const Object* top = hit(middleOf(target));
    if (!top) return false;
    const std::vector<Canvas*> layers = canvasesInOrder();
    return std::ranges::find(layers, top->inParents<Canvas>()) > std::ranges::find(layers, target.inParents<Canvas>());
}

void UI_GuidWindow::created() {
    pInit = this;
    runInRealTime(object());
    hideAll();
    UserProxy::showGuide = &Show;
    showGuide = &Show;
    onClick(skipButton, [this] { stepDone(); });
    skipPlace = find<Widget>(skipButton).localPosition();
    static bool hearsOfScenes = false;
    if (std::exchange(hearsOfScenes, true)) return;
    Scenes::onLoaded([](const std::string& scene) {
        // A hasty tap may have closed what the guide has opened: it would look for its step for ever.
        if (scene == "1Login" || scene == "3Battle") CloseGuid();
    });
}

void UI_GuidWindow::Show(int guidID, int step) {
    if (!pInit || (pInit->runing && !pInit->forceSave)) return;
    pInit->lower();
    pInit->runing = true;
    pInit->guids = Player::GetGuides();
    pInit->gotoStep(guidID, step);
}

void UI_GuidWindow::CloseGuid() {
    if (pInit) pInit->stop();
}

void UI_GuidWindow::stop() {
    withdraw();
    forceSave = runing = false;
}

void UI_GuidWindow::hideAll() const {
    for (const char* part : {"BG", "tipText", "Arrow"}) hide(part);
}

void UI_GuidWindow::gotoStep(int guide, int step) {
    StatHelper::Guide(guide, step);
    const std::vector<sGuidInfo>* steps = guids.find(guide);
    if (!steps) return stop();
    if (step < 0 || std::size_t(step) >= steps->size()) return finish(guide);
    withdraw();
    curGuidID = guide;
    curStep = step;
    curInfo = (*steps)[std::size_t(step)];
    bGotoFun = false;
}

void UI_GuidWindow::finish(int guide) {
    stop();
    LogHelper::Log("引导已结束！");
    UserProxy::Instance().CompleteNewbieGuide(guide, true);
}

std::span<const sGuidInfo> UI_GuidWindow::stepsLeft() const {
    return std::span(*guids.find(curGuidID)).subspan(std::size_t(curStep));
}

// Without a key, the tap on the shop's box buys it.
bool UI_GuidWindow::wouldCostYuanbao() const {
    if (!std::ranges::count(stepsLeft(), firstBox, &sGuidInfo::btnPath)) return false;
    const auto boxes = ShopUIData().EquipShopBoxList();
    return !boxes.empty() && boxes.front().yaoshiNum_self().count < 1;
}

// It makes way for the other guides, but is not done: the server may name it again.
void UI_GuidWindow::putOff() {
    stop();
    std::erase(UserProxy::player.privateState.funUnlockRecord_3, curGuidID);
}

void UI_GuidWindow::frame() {
    if (!runing) return;
    if (wouldCostYuanbao()) return putOff();
    curInfo.delayTime -= fixedStep;
    if (curInfo.delayTime > 0) return;
    if (bFinding) return look();
    if (!Celebrations::underWay() && isInReach()) return placeArrow();
    withdraw();
}

// The screen is the player's again, until the target has been found anew.
void UI_GuidWindow::withdraw() {
    lower();
    hideAll();
    scrolledFrom.reset();
    bFinding = true;
}

void UI_GuidWindow::look() {
    const auto wait = [this](float seconds) { curInfo.delayTime = seconds; };
    const auto passOver = [this] { gotoStep(curGuidID, curStep + 1); };
    if (Celebrations::underWay()) return wait(soon);
    if (scrollShop()) return wait(longer);
    if (!findTarget()) return wait(soon);
    if (!targetObj || !targetObj->visible()) return curInfo.notGoOn ? passOver() : wait(longer);
    if (isChosenTab(*targetObj)) return passOver();
    if (!curInfo.ignoreClickEvent && isDisabled(*targetObj)) return wait(longer);
    if (scrollToTarget()) return wait(2 * soon);
    if (isCovered(*targetObj)) return hasRunAhead() ? passOver() : wait(longer);
    present();
    if (isInReach()) return;
    withdraw();
    wait(longer);
}

// A quick player has opened what the step would open, before the hand came.
bool UI_GuidWindow::hasRunAhead() const {
    const auto steps = stepsLeft();
    const Object* next = steps.size() > 1 && steps[1].type == 0 ? Scenes::find(steps[1].btnPath) : nullptr;
    return next && next->visible() && !isCovered(*next);
}

// The first box stands far down in the shop: once a step, the page goes there.
bool UI_GuidWindow::scrollShop() {
    if (curInfo.btnPath != firstBox || !UI_ShopWindow::pInit || std::exchange(bGotoFun, true)) return false;
    UI_ShopWindow::pInit->GotoShopIndex(E_ShopIndex::zhuangbeixiang);
    return true;
}

// A target in a list glides to the middle of it, wherever the player has left it. False once it has come to rest.
bool UI_GuidWindow::scrollToTarget() {
    ScrollView* list = targetObj->inParents<ScrollView>();
    if (!list) return false;
    const Vec2 at = middleOf(*targetObj);
    const auto before = std::exchange(scrolledFrom, at);
    if (before && std::hypot(at.x - before->x, at.y - before->y) < 2) return false;
    Nevigate(*list, *targetObj, 2 * soon);
    return true;
}

// Whether a tap where the hand points would end the step. The skip button stands beside the hand.
bool UI_GuidWindow::isInReach() const {
    if (!targetObj || !targetObj->visible()) return false;
    const Vec2 at = middleOf(*targetObj);
    if (!Box{canvasSize / -2, canvasSize / 2}.holds(at)) return false;
    return curInfo.ignoreClickEvent || (!isDisabled(*targetObj) && tapListener(hit(at)) == targetObj.get());
}

// False while the skill cards are not those that the guide speaks of.
bool UI_GuidWindow::findTarget() {
    if (curInfo.type == 0) {
        targetObj = Scenes::find(curInfo.btnPath);
        lightObj = curInfo.lightPath.empty() ? nullptr : Scenes::find(curInfo.lightPath);
        return true;
    }
    if (curInfo.type != 1) return false;
    for (int card = 0; card < 3; ++card) {
        const std::string path =
            "UI_BattleSelectSkillWindow/Panel/SelectSkillPanel/SkillPanel/Skill" + std::to_string(card);
        const Object* title = Scenes::find(path + "/TitleText");
        const Text* words = title ? title->get<Text>() : nullptr;
        if (!words || words->text() != curInfo.guidParameter) continue;
        lightObj = Scenes::find(path);
        targetObj = Scenes::find(path + "/ClickImage");
        return true;
    }
    return false;
}

void UI_GuidWindow::present() {
    if (lightObj) lift(*lightObj, false);
    lift(*targetObj, true);
    show("tipText", !curInfo.tips.empty());
    text("tipText/Text", curInfo.tips);
    find<Widget>("tipText").setAnchoredPosition(curInfo.tipsOffsetPos);
    const bool hasSpeaker = curInfo.floatWindowType == 2;
    show("tipText/Role", hasSpeaker);
    show("tipText/Name", hasSpeaker);
    show(skipButton, curInfo.ignoreClickEvent);
    if (!curInfo.ignoreClickEvent) {
        // One that listens already keeps its own interval: a fight must not start twice.
        auto* taps = targetObj->get<EventTriggerListener>();
        if (!taps) taps = &EventTriggerListener::Get(*targetObj, 0.5f);
        taps->onClick2 = [self = Handle<UI_GuidWindow>(this)](Object&) {
            if (self) self->stepDone();
        };
    }
    find<Widget>("Arrow").object().rotation = curInfo.arrAngle;
    placeArrow();
    show("Arrow");
    show("BG");
    bFinding = false;
}

// It follows a target that moves. The skip button goes with it as far as the edge: it may be the only way on.
void UI_GuidWindow::placeArrow() const {
    find<Widget>("Arrow").setAnchoredPosition(middleOf(*targetObj) + canvasSize / 2 + curInfo.arrOffsetPos);
    Widget& skip = find<Widget>(skipButton);
    skip.setLocalPosition(skipPlace);
    const Vec2 at = skip.worldPosition(), room = canvasSize / 2 - Vec2{skip.width(), skip.width()} * 0.6f;
    skip.setWorldPosition({std::clamp(at.x, -room.x, room.x), std::clamp(at.y, -room.y, room.y)});
}

void UI_GuidWindow::lift(Object& widget, bool takesTaps) {
    Canvas* canvas = widget.get<Canvas>();
    lifted.push_back({&widget, canvas ? std::optional(canvas->order) : std::nullopt});
    if (!canvas) canvas = widget.add<Canvas>();
    canvas->order = Layer::lifted;
    canvas->takesHits = takesTaps;
}

void UI_GuidWindow::lower() {
    if (targetObj)
        if (auto* taps = targetObj->get<EventTriggerListener>()) taps->onClick2 = nullptr;
    for (const Lifted& one : std::exchange(lifted, {})) {
        Canvas* canvas = one.widget ? one.widget->get<Canvas>() : nullptr;
        if (!canvas) continue;
        canvas->takesHits = true;
        if (one.order)
            canvas->order = *one.order;
        else
            one.widget->remove(*canvas);
    }
    targetObj = lightObj = nullptr;
}

void UI_GuidWindow::stepDone() {
    lower();
    if (curInfo.forceSave) {
        forceSave = true;
        UserProxy::Instance().CompleteNewbieGuide(curGuidID, true);
    }
    gotoStep(curGuidID, curStep + 1);
}
