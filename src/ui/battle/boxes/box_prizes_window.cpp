/*
 * Shows prizes as cards that fly from given places into a row of slots, and then waits for a tap.
 * Both Init methods turn their goods into Card and meet in begin, which clears what an earlier
 * showing left and starts fly. That routine sends the cards off one after another and uncovers the
 * tap area at the end. The tap runs the closing function that Init chose, so the right box window
 * closes along with this one.
 */
#include "ui/battle/boxes/box_prizes_window.h"

#include "core/log_helper.h"
#include "engine/scene/tween.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/widget.h"
#include "shell/resources/audio.h"
#include "ui/battle/fight/fight_window.h"
#include "ui/battle/fight/skill_cards.h"

COMPONENT(UI_BattleGetRewardWindow)

static constexpr int slots = 5;
static constexpr float gap = 0.5f; // seconds between two cards

// Together with the real-time waits and tweens below, this keeps the window moving while the
// game's clock is stopped.
void UI_BattleGetRewardWindow::created() { runInRealTime(object()); }

void UI_BattleGetRewardWindow::Init(const std::vector<SkillItemVo>& skills, const std::vector<Vec2>& places) {
    std::vector<Card> cards;
    // A skill with isTupo gets zero stars and the super star instead, so a card never shows both.
    for (const SkillItemVo& skill : skills)
        cards.push_back({skill.icon(), skill.name(), skill.desc(), skill.isTupo() ? 0 : skill.lv(), skill.isTupo()});
    begin(std::move(cards), places, [this] { CloseSkillWindow(); });
}

void UI_BattleGetRewardWindow::Init(const std::vector<GoldBujiVo>& goods, const std::vector<Vec2>& places) {
    std::vector<Card> cards;
    for (const GoldBujiVo& good : goods)
        cards.push_back({good.icon, good.name, "获得" + std::to_string(good.goldNum) + "金币"});
    begin(std::move(cards), places, [this] { CloseGoodWindow(); });
}

void UI_BattleGetRewardWindow::begin(std::vector<Card> cards, std::vector<Vec2> places, std::function<void()> tapped) {
    // The smallest of the three numbers wins: 7 cards with 6 places leave 5. After this, fly can
    // read places[i] for every card that is left.
    cards.resize(std::min({cards.size(), places.size(), std::size_t(slots)}));
    if (!places.empty())
        LogHelper::Log(std::to_string(cards.size()) + " prizes, the first from " + textForm(places[0].x) + "," +
            textForm(places[0].y));
    hide("Panel/ClickImage");
    for (int i = 0; i < slots; ++i) show("Panel/PosPanel/Pos" + std::to_string(i), std::size_t(i) < cards.size());
    onClick("Panel/ClickImage", std::move(tapped));
    find<Widget>("Panel/ParentPanel").object().destroyChildren();
    // Must come before run, or a routine from an earlier showing would go on to send its old cards
    // in among the new ones.
    stopRoutines();
    run(fly(std::move(cards), std::move(places)));
}

// The tap counts from the moment in which the last card lands.
Routine UI_BattleGetRewardWindow::fly(std::vector<Card> cards, std::vector<Vec2> places) {
    // Cards and places are parameters by value, so they live in the routine itself across the
    // waits.
    co_await realSeconds(0.5);
    for (std::size_t i = 0; i < cards.size(); ++i) send(cards[i], int(i), places[i]);
    // Card i starts after i gaps and flies for one second. With three cards the last one starts at
    // 1.0 and lands at 2.0, which is 0.5 * 3 + 0.5. A change to the gap or the flight time needs a
    // new constant here.
    co_await realSeconds(gap * float(cards.size()) + 0.5f);
    show("Panel/ClickImage");
}

void UI_BattleGetRewardWindow::send(const Card& card, int number, Vec2 from) const {
    Object& made = *find<Widget>("Panel/Prefab").object().copy(&locate("Panel/ParentPanel"));
    Widget& place = *widgetOf(made);
    for (const char* icon : {"Item/IconImage", "Detail/IconImage"}) setSkillIcon(place, icon, card.icon);
    place.text("Detail/NameText", card.name);
    place.text("Detail/DescText", card.desc);
    place.show("Detail/Star", card.stars > 0);
    // A card with 3 stars shows star1 to star3 and hides the other two.
    for (int star = 1; star <= 5; ++star) place.show("Detail/Star/star" + std::to_string(star), star <= card.stars);
    place.show("Detail/SuperStar", card.isSuper);
    place.hide("Detail");
    // Placed before it becomes active, so a card that still waits for its turn is seen where it
    // was won and not where the prefab stands.
    place.setWorldPosition(from);
    made.setActive(true);

    const Vec2 to = find<Widget>("Panel/PosPanel/Pos" + std::to_string(number)).worldPosition();
    tween(made, 0, 1, 1, [&place, from, to](float way) { place.setWorldPosition(from + (to - from) * way); })
        .ease(Ease::CubicOut)
        .delay(gap * float(number))
        .realTime()
        .onBegin([&made] {
            UIAudioManager::PlayUISound("fanka");
            if (Animator* animator = made.get<Animator>()) animator->play("open");
        });
}

void UI_BattleGetRewardWindow::closeWith(const char* box) {
    // The fight window may be gone by now; the box and this window close in either case.
    if (UI_BattleMainWindow::pInit) UI_BattleMainWindow::pInit->CloseUILstWindow();
    PanelHelper::Instance().ClosePanel(box);
    close();
}
