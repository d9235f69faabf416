#include "stages/stage_player.h"

#include "battle/stage/battle_entry.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "battle/world/battle_world.h"
#include "battle/world/field/battlefield.h"
#include "battle/world/field/items.h"
#include "battle/world/field/map.h"
#include "battle/world/hero/hero.h"
#include "battle/world/monsters/monster_skills.h"
#include "battle/world/stage_requests.h"
#include "config/rows/gates.h"
#include "config/store.h"
#include "core/collections.h"
#include "engine/app/driver.h"
#include "engine/clock.h"
#include "engine/widgets/pointer.h"
#include "engine/world/world.h"
#include "player/records/signed_in.h"
#include "shell/settings/settings.h"
#include "shell/windows/level_manager.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace Stages {

using Driver::find;

static constexpr Vec2 thumb{0, -600}; // where the joystick is held

int PlayedStage::longestWait() const {
    const int end = bossCame ? bossCame : seconds;
    int longest = 0, before = 0;
    for (const int second : levels)
        if (second <= end) longest = std::max(longest, second - std::exchange(before, second));
    return std::max(longest, end - before);
}

std::string PlayedStage::text() const {
    char line[400];
    std::snprintf(line, sizeof line,
        "%s after %d:%02d in wave %d, %d kills, hit points %d%% (once %d%%), revives %d; level %d, first at %d s, "
        "longest wait %d s; crowds %s; boss %d s, %d%% in the picture",
        won ? "won" : "lost", seconds / 60, seconds % 60, wave, kills, health, leastHealth, revives, level,
        firstLevel(), longestWait(), Implode(crowds, " ").c_str(), bossSeconds,
        100 * bossSeenSeconds / std::max(bossSeconds, 1));
    return line;
}

// As in the table of sample/README.md.
static float expected(int stage, const float (&values)[7]) {
    static constexpr float stages[]{1, 5, 10, 15, 20, 25, 30};
    int i = 0;
    while (i < 5 && float(stage) > stages[i + 1]) ++i;
    const float way = (float(stage) - stages[i]) / (stages[i + 1] - stages[i]);
    return values[i] + (values[i + 1] - values[i]) * way;
}

void driveClock(int chance) { Clock::drive(1'767'585'600'000 + chance * 7); }

void enterStage(int number, int chance, int skill) {
    int id = 0;
    driveClock(chance);
    Settings::set("stage", "110011001");
    if (!tryStage()) Driver::fail("the sample game is not there");
    for (const sm_gate& gate : GameConfigData::Ins().Gate()) {
        if (gate.gateNum < 1 || gate.gateNum > number || gate.gateId / 100000000 != 1) continue;
        if (gate.gateNum == number) id = gate.gateId;
        SignedIn::player.gates.GateList[gate.gateId] = {
            .GateId = gate.gateId, .pass = gate.gateNum < number, .fightNum = 1 + (number > 1)};
    }
    if (!id) Driver::fail("there is no stage " + std::to_string(number));
    SignedIn::player.gates.CurrentGateId = currentFight.gateId = id;
    SignedIn::player.baseInfo.level = number;
    // Else the game's own opening comes, with its story and the choice of a first skill.
    BattleEntry::skillsInHand.clear();
    if (skill) BattleEntry::skillsInHand.push_back(skill);
    Driver::frame();
    Driver::wait("UI_BattleMainWindow");
    Battle_HeroBase& hero = GateManager::Instance().m_GateBattlingInfo->HeroBase();
    hero.atk = int(expected(number, {100, 190, 260, 340, 400, 460, 540}));
    hero.hp = int(expected(number, {1000, 1800, 2300, 3000, 3700, 4500, 5400}));
    if (!GateManager::startFight()) return GateManager::Instance().StartFight();
    GateBattlingInfo& fighter = *GateManager::Instance().m_GateBattlingInfo; // with a skill in hand it has begun
    fighter.Initialize(0);
    fighter.UpdateEcsPlayerSkills();
    GateManager::UpdateEcsPlayerProps(fighter.EcsPlayer());
}

static bool tapIfSeen(const std::string& path) {
    if (!find(path)) return false;
    Driver::tap(path);
    return true;
}

// What a card is worth to somebody who collects few weapons and raises them.
static int worth(const std::string& card) {
    if (find(card + "/BGImage/ChaoWuImage")) return 100;
    const bool isOwned = find(card + "/Star/star2/Active");
    const int weapons = int(GateManager::Instance().m_GateBattlingInfo->skill_zhudong.size());
    if (find(card + "/BGImage/ZhudongImage")) return isOwned ? 30 : weapons < 4 ? 40 : 5;
    return isOwned ? 15 : 20;
}

static bool pickCard(const Habits& habits) {
    const std::string cards = "UI_BattleSelectSkillWindow/Panel/SelectSkillPanel/SkillPanel/Skill";
    if (!find(cards + "0")) return false;
    // In the very first fight a guide comes after a moment, and lets only the first card through.
    if (SignedIn::player.gates.IsFirstFight()) Driver::pass(1);
    const bool chooses = habits.thinks && !find("ForeverUI/UI_GuidWindow/BG");
    int best = 0;
    for (int i = 1; chooses && i < 3; ++i)
        if (find(cards + std::to_string(i)) && worth(cards + std::to_string(i)) > worth(cards + std::to_string(best)))
            best = i;
    Driver::tap(cards + std::to_string(best) + "/ClickImage");
    return true;
}

static bool answerWindows(const Habits& habits, PlayedStage& played) {
    if (find("UI_ResurrectionWindow")) {
        const bool rises = habits.rises && played.revives == 0;
        played.revives += rises;
        Driver::tap(std::string("UI_ResurrectionWindow/Panel/") + (rises ? "Free" : "CloseButton"));
        return true;
    }
    static const char* const answers[]{"UI_TaskDialogWindow/Panel/CloseButton",
        "UI_BattleGetRewardWindow/Panel/ClickImage", "UI_BattleGoodsBoxWindow/Panel/SkipButton",
        "UI_BattleGoodsBoxWindow/Panel/StartButton"};
    return pickCard(habits) || std::ranges::any_of(answers, tapIfSeen);
}

// Where one stands after a step that walls and fences may stop.
static Vec3 after(Vec3 from, Vec2 way) {
    const Vec3 goal = from + Vec3{way.x, way.y, 0};
    const auto& fence = BossFenceSystem::FenceInfo;
    return fence.bCreate ? fence.clamp(goal) : MapManager::pInit->GetMapPos(goal);
}

static float danger(Vec3 place) {
    float sum = 0;
    const auto shun = [&](Vec3 enemy, float size) {
        const float away = std::max(length((place - enemy).xy()), 0.2f);
        if (away < 2 + size) sum += size / (away * away);
    };
    World& world = battleWorld();
    world.each([&](const MonsterData& monster) {
        if (!monster.isDie && monster.monsterType != MonsterKind::WoodBox) shun(monster.pos, monster.isBig() ? 3 : 1);
    });
    world.each([&](const MonsterBulletData&, const Transform& bullet) { shun(bullet.position, 1); });
    return sum;
}

static float treasures(Vec3 place) {
    float most = 0;
    battleWorld().each([&](const DroppedItemData& item, const Transform& spot) {
        const float value = item.itemType >= eDroppedItemType::Magnet ? 3 : 1;
        most = std::max(most, value / (1 + length((place - spot.position).xy())));
    });
    return most;
}

// In a corner there is no way out: within a fence, the middle is worth something.
static float offMiddle(Vec3 place) {
    const auto& fence = BossFenceSystem::FenceInfo;
    if (!fence.bCreate) return 0;
    return length(place.xy() - Vec2{fence.minX + fence.maxX, fence.minY + fence.maxY} / 2) * 0.3f;
}

static Vec2 wayOut(const Habits& habits) {
    const Vec3 here = HeroActor::pInit->playPos;
    Vec2 best;
    float least = 1e9f;
    for (int i = 0; i < 16; ++i) {
        const float angle = float(i) * pi / 8;
        const Vec2 way{std::cos(angle), std::sin(angle)};
        const Vec3 near = after(here, way), far = after(here, way * 2.5f), farther = after(here, way * 5);
        const float cost = danger(near) + danger(far) + danger(farther) + offMiddle(farther) -
            (habits.thinks ? 3.0f : 1.5f) * treasures(near);
        if (cost < least) least = cost, best = way;
    }
    return best;
}

static void steer(const Habits& habits) {
    pointerDown(1, thumb);
    pointerMove(1, thumb + wayOut(habits) * 90);
    Driver::pass(habits.thinks ? 0.15 : 0.4);
    pointerUp(1, thumb);
}

// Once a second.
static void lookAround(PlayedStage& played) {
    const MainCameraData& camera = battleWorld().one<MainCameraData>();
    constexpr Vec3 margin{0.5f, 0.5f, 0};
    int crowd = 0;
    bool hasBoss = false, isBossSeen = false;
    battleWorld().each([&](const MonsterData& monster) {
        if (monster.isDie || monster.birthTime > 0 || monster.monsterType == MonsterKind::WoodBox) return;
        crowd += camera.InScreen(monster.pos);
        if (monster.monsterType != MonsterKind::Boss) return;
        hasBoss = true;
        isBossSeen |= camera.InScreen(monster.pos - margin) && camera.InScreen(monster.pos + margin);
    });
    played.bossSeconds += hasBoss;
    played.bossSeenSeconds += isBossSeen;
    if (!played.bossCame && GateManager::Instance().InBoss) played.bossCame = played.seconds;
    if (played.bossCame) return;
    played.crowds.resize(std::size_t(played.seconds / 60 + 1));
    played.crowds.back() = std::max(played.crowds.back(), crowd);
}

PlayedStage playStage(const Habits& habits, const std::function<void(int second)>& eachSecond) {
    PlayedStage played;
    const GateManager& gate = GateManager::Instance();
    for (int second = -1; !find("UI_BattleWinWindow") && !find("UI_BattleFailedWindow");) {
        if (answerWindows(habits, played)) continue;
        habits.walks && !TimeScale::isPause() ? steer(habits) : Driver::pass(0.15);
        if (!GateManager::startFight()) continue;
        const GateBattlingInfo& hero = *gate.m_GateBattlingInfo;
        played.health = int(100 * std::max(hero.hp, 0.0f) / hero.hpMax());
        played.leastHealth = std::min(played.leastHealth, played.health);
        const int now = int(battleWorld().time);
        if (std::exchange(second, now) == now) continue;
        if (hero.CurrLevel != std::exchange(played.level, hero.CurrLevel)) played.levels.push_back(now);
        played.seconds = now;
        lookAround(played);
        played.kills = hero.killedMonsterNum;
        played.wave = WaveManager::Instance().curWave.waveId();
        if (eachSecond) eachSecond(now);
        if (now > 900) Driver::fail("the stage does not end");
    }
    played.won = find("UI_BattleWinWindow");
    return played;
}

}
