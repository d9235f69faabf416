/*
 * Decides which cells of the train hold prizes and passes their places on to the reward window.
 * begin stores the counts and the kind of draw, FillData spreads pictures and prizes over the
 * ring, and handOver collects where the prizes lie. Derived classes supply the pictures through
 * showOffer and showPrize. posList ties it together: its entry i is the cell of prize i, while
 * rewardList holds just the cells that were drawn.
 */
#include "ui/battle/boxes/box_wheel.h"

#include "core/log_helper.h"
#include "engine/chance.h"
#include "engine/widgets/widget.h"
#include "ui/battle/boxes/box_prizes_window.h"
#include "ui/battle/fight/fight_window.h"

#include <algorithm>

void BoxWheel::begin(std::size_t offers, std::size_t prizes) {
    if (prizes == 0) return leave();
    offerCount = offers;
    // FillData looks for a different cell for each prize, so more prizes than cells would keep its
    // loop running forever.
    prizeCount = std::min<std::size_t>(prizes, ring);
    rewardType = prizes == 1 ? 0 : prizes == 5 ? 2 : 1;
    BaseXingyunlieche::Init();
}

void BoxWheel::leave() const {
    if (UI_BattleMainWindow::pInit) UI_BattleMainWindow::pInit->CloseUILstWindow();
    object().setActive(false); // it may still be on its way into the registry
}

void BoxWheel::putPrize(int cell) {
    // The size before the push is the number of the prize: the first cell gets prize 0, the next
    // prize 1.
    showPrize(cellAt(cell), posList.size());
    posList.push_back(cell);
}

void BoxWheel::FillData() {
    const auto anyOf = [](std::size_t count) { return std::size_t(Chance::range(0, int(count))); };
    // Fills the whole ring first; the prizes are put over some of these pictures afterwards.
    // Without offers, the prizes themselves serve as filling.
    for (int i = 0; i < ring; ++i)
        offerCount ? showOffer(cellAt(i), anyOf(offerCount)) : showPrize(cellAt(i), anyOf(prizeCount));
    rewardList.clear();
    posList.clear();
    // Five prizes need a single draw, as the others follow from it. In the other cases a cell
    // drawn twice is thrown away and drawn again.
    while (rewardList.size() < (rewardType == 2 ? 1 : prizeCount)) {
        const int cell = Chance::range(0, ring);
        if (std::ranges::count(rewardList, cell)) continue;
        rewardList.push_back(cell);
        putPrize(cell);
    }
    // The other four lie in a row behind the drawn cell. From cell 2 they take 1 and 0, and
    // wrapped then carries -1 and -2 round to the far end.
    for (int behind = 1; rewardType == 2 && behind < 5; ++behind) putPrize(wrapped(rewardList.front() - behind));
}

void BoxWheel::logPrize(int id) const {
    // Needs at least one placed prize, so the cells must have been filled before.
    const int cell = posList.front();
    const Vec2 place = find<Widget>(cellAt(cell)).worldPosition();
    LogHelper::Log("prize " + std::to_string(id) + " lies on cell " + std::to_string(cell) + " at " +
        textForm(place.x) + "," + textForm(place.y));
}

void BoxWheel::handOver(const std::function<void(UI_BattleGetRewardWindow&, const std::vector<Vec2>&)>& fill) {
    std::vector<Vec2> places;
    for (const int cell : posList) places.push_back(find<Widget>(cellAt(cell)).worldPosition());
    const bool isOpen = PanelHelper::Instance().ShowPanel("UI_BattleGetRewardWindow", [&](Object& window) {
        hide("Effect_1");
        hide("Effect_2");
        fill(*window.get<UI_BattleGetRewardWindow>(), places);
    });
    // Without the reward window there would be no tap to lead back to the fight.
    if (!isOpen) leave();
}
