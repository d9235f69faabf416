#include "ui/main/stages/chapter_map.h"

#include "config/rows/gates.h"
#include "config/rows/heroes.h"
#include "config/store.h"
#include "engine/clock.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "player/rules/vo_hero.h"
#include "services/fights/fight_proxy.h"
#include "shell/resources/audio.h"
#include "shell/resources/icon_manager.h"
#include "ui/main/stages/stage_list_window.h"

#include <algorithm>
#include <cmath>
#include <numbers>

COMPONENT(ChapterMap)
COMPONENT(DottedPath)

static constexpr int nodes = 37;
static constexpr Vec2 iconAbove{0, 170}, pedestalOff{-72, -56}, newestIsland{600, 600}, olderIsland{360, 360};
static constexpr float pathWidth = 32, dotEvery = 46, shore = 170;

static const std::string content = "GatePanel/Rect";

void DottedPath::draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool grey) {
    const Sprite& dot = Sprites::get("path_dot");
    const Vec2 half = Vec2{pathWidth, pathWidth} / 2.4f;
    for (float x = box.min.x + shore; x < box.max.x; x += dotEvery) {
        const Vec2 at{x, box.center().y};
        painter.sprite(dot, placing, {at - half, at + half}, {color.withAlpha(this->alpha() * alpha), grey});
    }
}

void ChapterMap::created() {
    ScrollView& scroll = find<ScrollView>("GatePanel");
    scroll.contentPath = "Rect";
}

Widget& ChapterMap::widget(const char* group, int number) const {
    return find<Widget>(content + "/" + group + "/" + std::to_string(number));
}

Vec2 ChapterMap::placeOf(int number) const { return widget("Gates", number).anchoredPosition(); }

void ChapterMap::showNode(int number, bool visible) const {
    for (const char* group : {"Gates", "DiZuos"}) widget(group, number).object().setActive(visible);
}

void ChapterMap::build() {
    if (reveal) return;
    const auto chapters = UserProxy::player.GetMapChapterVos();
    const int count = std::min(int(chapters.size()), nodes);
    for (int number = 1; number <= nodes; ++number) {
        if (number < nodes) widget("Gatelines", number).object().setActive(number < count);
        showNode(number, number <= count);
        if (number > count) continue;
        fillNode(number, chapters[std::size_t(number - 1)].chapterId);
        widget("Gates", number).setSize(number == count ? newestIsland : olderIsland);
        if (number < count) connect(number);
    }
    if (!count) return;
    const MapChapterVo& newest = chapters[std::size_t(count - 1)];
    moveTo(count);
    showStages(count, newest.chapterId);
    const bool isNew = newest.tag == 1 && newest.chapterId != revealed;
    show(content + "/Icon", !isNew);
    show(content + "/Stages", !isNew);
    if (!isNew) return;
    // Its path grows first; the very first chapter has none.
    showNode(count, false);
    reveal = Reveal{count, count > 1 ? connect(count - 1) : 0};
    if (count > 1) widget("Gatelines", count - 1).setSize({0, pathWidth});
}

void ChapterMap::fillNode(int number, int chapterId) {
    widget("DiZuos", number).setAnchoredPosition(placeOf(number) + pedestalOff);
    Widget& node = widget("Gates", number);
    node.onClick([chapterId] { UI_GateListWindow::Open(chapterId); });
    for (const sm_gate_chapter& chapter : GameConfigData::Ins().Gate_Chapter()) {
        if (chapter.chapterId != chapterId) continue;
        node.image("", chapter.icon);
        widget("DiZuos", number).text("Name", chapter.name);
    }
}

// The island comes to the middle of the screen, and the player stands there.
void ChapterMap::moveTo(int number) const {
    const Vec2 place = placeOf(number);
    find<Widget>(content).setAnchoredPosition({-place.x, canvasSize.y - place.y});
    find<Widget>(content + "/Icon").setAnchoredPosition(place + iconAbove);
    const auto hero = UserProxy::player.CurHero();
    if (hero && hero->Mo())
        IconManager::Instance().SetIcon(
            find<Image>(content + "/Icon/Hero"), IconPrefixConst::RoleBody, hero->Mo()->imgBig);
}

// The path to the next island; its length.
float ChapterMap::connect(int number) const {
    Widget& line = widget("Gatelines", number);
    const Vec2 from = placeOf(number), way = placeOf(number + 1) - from;
    const float length = std::hypot(way.x, way.y);
    line.setAnchoredPosition(from);
    line.setSize({length, pathWidth});
    line.object().rotation = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    return length;
}

// Below the island: which of its stages are won, and who waits at the end.
void ChapterMap::showStages(int number, int chapterId) const {
    find<Widget>(content + "/Stages").setAnchoredPosition(placeOf(number));
    onClick(content + "/Stages/FightButton", [chapterId] { UI_GateListWindow::Open(chapterId); });
    const auto gates = FightProxy::GetGateInfoVos(chapterId);
    rows(content + "/Stages/Row", gates, [&](Widget& row, const GateInfoVo& gate, int place) {
        const bool isLast = std::size_t(place) + 1 == gates.size();
        row.image("", isLast ? "node_boss" : gate.isPass() ? "node_on" : "node_off");
        row.find<Image>().grey = isLast && !gate.isUnLock();
        row.show("Next", gate.isUnLock() && !gate.isPass());
    });
}

void ChapterMap::frame() {
    if (!reveal) return;
    if (!reveal->isShown && !playChapterAni) return;
    reveal->lineWaitTime -= Clock::gameDelta();
    if (reveal->isShown) {
        if (reveal->lineWaitTime >= 0) return;
        widget("Gates", reveal->node).find<Animator>().enabled = false;
        return reveal.reset();
    }
    if (reveal->lineMaxDis > 0) {
        if (reveal->lineWaitTime >= 0) return;
        reveal->lineCurDis = std::min(reveal->lineCurDis + Clock::gameDelta() * reveal->lineMaxDis, reveal->lineMaxDis);
        widget("Gatelines", reveal->node - 1).setSize({reveal->lineCurDis, pathWidth});
        if (reveal->lineCurDis < reveal->lineMaxDis) return;
    }
    finishLine();
}

void ChapterMap::finishLine() {
    showNode(reveal->node, true);
    show(content + "/Icon");
    show(content + "/Stages");
    Animator& island = widget("Gates", reveal->node).find<Animator>();
    island.enabled = true;
    island.play("titujiesuo_1");
    UIAudioManager::PlayUISound("jiesuo");
    playChapterAni = false;
    reveal->isShown = true;
    reveal->lineWaitTime = 1.5f;
    revealed = UserProxy::player.gates.newChapterId;
    FightProxy::Instance().resetMapChapterUnlockEffect();
}

// The next visit builds the map anew, with the island that was just shown.
void ChapterMap::hidden() {
    if (reveal && reveal->isShown) reveal.reset();
}

void ChapterMap::toChapterOf(int gateID) {
    int number = 0;
    for (const MapChapterVo& chapter : UserProxy::player.GetMapChapterVos()) {
        if (++number > nodes) return;
        const auto gates = FightProxy::GetGateInfoVos(chapter.chapterId);
        if (std::ranges::find(gates, gateID, &GateInfoVo::gateId) == gates.end()) continue;
        moveTo(number);
        return UI_GateListWindow::Open(chapter.chapterId);
    }
}
