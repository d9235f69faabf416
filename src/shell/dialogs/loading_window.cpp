#include "shell/dialogs/loading_window.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/scene/tween.h"
#include "engine/widgets/graphic.h"
#include "shell/resources/font_manager.h"

#include <algorithm>
#include <array>

COMPONENT(UI_LoadingWindow)
COMPONENT(UI_NetLoadingWindow)

static constexpr std::array smalltips{"装备升级，可提升角色攻击或生命",
    "装备升品，提升角色攻击或生命的同时，解锁新品阶技能", "装备套装，可获得额外属性加成，比如攻击、生命或减伤等等",
    "寻宝可获得法宝，重复的法宝会提升星级", "寻宝攒够次数，必得史诗法宝", "每寻宝一次，离必得的传说法宝就近一步",
    "通过重铸，100%返还装备图纸或合成材料", "挑战关卡，可获得金币和装备图纸",
    "有了特权月卡，扫荡不限次数，每天能从关卡带回更多金币", "有了月卡，每天的奖励会寄到邮件里"};

static constexpr const char *scene = "Root/LoadScene", *spinner = "Root/LoadPanel", *tip = "Root/LoadScene/TextTip",
                            *bar = "Root/LoadScene/ProgressSlider", *art = "Root/LoadScene/ButtomImage",
                            *marker = "Root/LoadScene/ProgressSlider/ProgressText";

static constexpr float fadeTime = 1, barStart = -850, barEnd = 870, tipTime = 2.5f;

void UI_LoadingWindow::created() {
    pInit = this;
    hide(scene);
    hide(spinner);
}

void UI_LoadingWindow::useFont() const { FontManager::SetFont(object()); }

void UI_LoadingWindow::fade(const std::string& path, float alpha) const {
    tweenAlpha(find<Image>(path).object(), alpha, fadeTime).realTime();
}

void UI_LoadingWindow::Show(int type) {
    if (type == 1) {
        uiMode = true;
        show(spinner);
    }
    if (type == 2) {
        sceneMode = everShown = true;
        show(bar);
        if (!mCurtBgObj.empty()) hide(mCurtBgObj);
        mCurtBgObj = "Root/LoadScene/BgLst/Image" + std::to_string(Chance::range(0, 3));
        show(mCurtBgObj);
        fade(mCurtBgObj, 1);
        show(scene);
        prog = curt = 0;
        showProgress();
        text(tip, "0%");
        fade(art, 1);
    }
    useFont();
}

void UI_LoadingWindow::Hide(int type) {
    if (type == 1) {
        uiMode = false;
        return hide(spinner);
    }
    if (!everShown) return;
    if (type == 2) {
        sceneMode = false;
        hide(scene);
    }
    reset();
    later(
        type == 2 ? fadeTime : 0.2f, [this] { ClosePanel(); }, "ClosePanel");
}

// A new picture may have come meanwhile: it stays.
void UI_LoadingWindow::ClosePanel() {
    if (!sceneMode && !mCurtBgObj.empty()) hide(mCurtBgObj);
}

void UI_LoadingWindow::reset() {
    prog = curt = 0;
    showProgress();
    text(tip, "0%");
    hide(bar);
    fade(art, 0);
    fade(mCurtBgObj, 0);
}

void UI_LoadingWindow::SetProgress(float progress, const std::string&) {
    useFont();
    if (sceneMode) prog = progress / 100;
}

void UI_LoadingWindow::SetAddProgress(int points) {
    useFont();
    if (sceneMode) prog = std::min(1.f, prog + float(points) / 100);
}

void UI_LoadingWindow::SetAutoProgress(float continueTime, std::function<void()> ac) {
    isAuto = continueTime > 0;
    prog = 1;
    if (!isAuto) {
        curt = 1;
        return;
    }
    curt = 0;
    isAutoOverAction = std::move(ac);
    mSpeed = Clock::realDelta() / continueTime;
}

void UI_LoadingWindow::showProgress() const {
    find<Image>("Root/LoadScene/ProgressSlider/ImageProgress").amount = curt;
    text("Root/LoadScene/ProgressSlider/ProgressText/Text", std::to_string(int(curt * 100)) + "%");
    const float along = std::clamp(curt, 0.f, 1.f);
    find<Widget>(marker).setLocalPosition({barStart + along * (barEnd - barStart), 86});
}

void UI_LoadingWindow::frame() {
    if (uiMode) {
        locate("Root/LoadPanel/cricle").rotation -= 360 * Clock::realDelta();
        locate("Root/LoadPanel/cricle (1)").rotation += 360 * Clock::realDelta();
    }
    if (isAuto) {
        curt += mSpeed;
        if (curt >= 0.95f) {
            curt = 1;
            isAuto = false;
            if (const auto done = std::exchange(isAutoOverAction, {})) done();
        }
    } else if (sceneMode) {
        const float factor = prog < curt || prog >= 1 ? 1 : mSpeed;
        curt += (prog - curt) * std::clamp(factor, 0.f, 1.f);
    }
    if (!sceneMode) return;
    showProgress();
    elips += Clock::realDelta();
    if (elips <= tipTime) return;
    elips = 0;
    LoadingWinSmallTipsIndex = (LoadingWinSmallTipsIndex + 1) % int(smalltips.size());
    text(tip, smalltips[std::size_t(LoadingWinSmallTipsIndex)]);
    SetAddProgress(2);
}

void UI_NetLoadingWindow::created() {
    pInit = this;
    Hide();
}

void UI_NetLoadingWindow::frame() { locate("Root/NetPanel/cricle").rotation -= 360 * Clock::gameDelta(); }
