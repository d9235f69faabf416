#include "battle/stage/gate_manager.h"

#include "battle/stage/battle_event_acceptor.h"
#include "battle/stage/battle_screen.h"
#include "battle/stage/fight_snapshot.h"
#include "battle/stage/strength/affix.h"
#include "battle/stage/strength/skill_offer.h"
#include "battle/stage/strength/skill_slots.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "battle/world/battle_world.h"
#include "battle/world/field/items.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "config/rows/gates.h"
#include "config/rows/heroes.h"
#include "config/rows/plots.h"
#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "engine/clock.h"
#include "engine/world/world.h"
#include "player/records/signed_in.h"
#include "shell/dialogs/message_box.h"
#include "shell/settings/const.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/panel_helper.h"

#include <algorithm>

// The life of a fight, from the entry of the battle scene to the window of its result.

bool GateManager::startFight() { return BattleSharedData::isFightStarted; }

int GateManager::TowerGateId() {
    const GameConfigData& data = GameConfigData::Ins();
    return data.hasSettings() ? data.globalsettings().TowerGateId : 940011999;
}

void GateManager::clearBomb() { battleWorld().create(BombItemData{}); }

void GateManager::UpdateEcsPlayerProps(EcsPlayerProps props) {
    props.entity = battleWorld().create(DebugName{"fighter"});
    battleWorld().add(props.entity, props);
}

void GateManager::pushHero() { UpdateEcsPlayerProps(m_GateBattlingInfo->EcsPlayer()); }

static void leaveFight(const std::string& why) {
    if (UI_CueDialog::mInstance) UI_CueDialog::mInstance->OpenTips(why);
    if (LevelManager::pInit) LevelManager::pInit->toMain();
}

void GateManager::Init() {
    const int gateId = currentFight.gateId;
    World& world = battleWorld();
    EcsMapInfo map = EcsMapInfo::of(gateId);
    if (SSR::Value().seconds) map.hasGoldBox = map.hasSpreadCash = false; // a fight that goes on has had them
    world.create(map);
    if (const sm_gate* gate = GameConfigData::GetgateMo(gateId))
        for (const std::string_view event : StrParser::Split(gate->gateEvents, '|'))
            gateEventEntities.push_back(world.create(EcsGateEvent::Parse(std::string(event).c_str())));
    isDebuging = hasBegun = isOfferingRelive = InBoss = false;
    opponent.reset();
    m_GateBattlingInfo = std::make_unique<GateBattlingInfo>(gateId);
    m_GateBattlingInfo->setPlayer(SignedIn::player);
    ai_BattleInfo = std::make_unique<GateBattlingInfo>(gateId);
    if (BattleSharedData::IsPvPMode()) findOpponent();
}

void GateManager::Init_Debuging(const std::vector<int>& skills) {
    Init();
    isDebuging = true;
    for (const int id : skills)
        if (const sm_skills* row = GameConfigData::GetskillsMo(id))
            (row->skillType == 1 ? m_GateBattlingInfo->skill_zhudong : m_GateBattlingInfo->skill_beidong).push_back(id);
}

// A duel begins when its opponent is there.
void GateManager::findOpponent() {
    const auto failed = [] { leaveFight("没有找到对手"); };
    if (!FightServer::current) return failed();
    FightServer::current->PvPmatchOnePlayer(whileAlive([this](const Player& found) {
        if (!BattleSharedData::bBattle) return;
        opponent = found;
        ai_BattleInfo->setPlayer(*opponent);
        if (std::exchange(waitsForOpponent, false)) begin(false);
    }),
        failed);
}

void GateManager::ShowPlot(int gateId, int stage, Action callback) {
    StoryDialog* dialog = nullptr;
    PanelHelper::Instance().ShowPanel(
        "UI_TaskDialogWindow", [&](Object& window) { dialog = window.get<StoryDialog>(); });
    if (!dialog) return callback ? callback() : void();
    TimeManager::Instance().Pause(false);
    dialog->Init(gateId, stage, std::move(callback));
}

static bool hasStory(int gateId, int stage) {
    return BattleSharedData::IsMainPlot() && sm_plot::GetDialog(gateId, stage, 1);
}

// A battle entry has one fight: whoever calls again changes nothing.
void GateManager::StartFight() {
    if (!m_GateBattlingInfo || std::exchange(hasBegun, true)) return;
    fTime = 0;
    BattleEventAcceptor::Clear();
    isDealingEXp = false;
    const bool isRecover = !BattleSharedData::IsPvPMode() && SSR::Exist();
    if (isRecover || isDebuging || !hasStory(currentFight.gateId, 1)) return begin(isRecover);
    ShowPlot(currentFight.gateId, 1, [this] { begin(false); });
}

void GateManager::restoreOrRenew(bool isRecover) {
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    if (fighter.IsTowerGate()) {
        const Ins_TowerGateInfo& tower = SignedIn::player.gates.TowerGate;
        fighter.skill_zhudong.clear();
        for (int place = 0; place < 6; ++place) {
            if (const int id = tower.skill_zhudong.get(place); id > 0) fighter.skill_zhudong.push_back(id);
            if (const int id = tower.skill_beidong.get(place); id > 0) fighter.skill_beidong.push_back(id);
        }
    }
    if (isRecover) {
        const SSR snapshot = SSR::Value();
        fighter.InitBySSR(snapshot);
        if (!fighter.IsTowerGate()) TimeManager::Instance().Init(snapshot.seconds);
    } else {
        fighter.RecalculateSkillInfo();
        fighter.Initialize(0);
        TimeManager::Instance().Init(0);
    }
}

void GateManager::begin(bool isRecover) {
    waitsForOpponent = BattleSharedData::IsPvPMode() && !opponent;
    if (waitsForOpponent || !BattleSharedData::bBattle) return;
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    if (SignedIn::player.gates.IsFirstFight()) {
        PanelHelper::Instance().ShowPanel("UI_NewbieStickWindow");
        for (const int id : StrParser::Parser(GameConfigData::Ins().glc2().guide_skillids).CommaInt())
            fighter.guide_skills.push_back(id);
    }
    BattleSharedData::isFightStarted = true;
    restoreOrRenew(isRecover);
    TimeManager::Instance().Resume(false);
    WaveManager::Instance().StartFight();

    BattleScreen& screen = BattleScreen::Instance();
    if (fighter.ExpNum >= 1 || fighter.CurrLevel >= 2) {
        LogHelper::Log(
            "中断恢复 初始exp:" + std::to_string(fighter.ExpNum) + ", lvl:" + std::to_string(fighter.CurrLevel));
        screen.SetLV(fighter.CurrLevel);
        screen.IncreasesExp(fighter.ExpNum);
    }
    const auto takeSkills = [this] { m_GateBattlingInfo->UpdateEcsPlayerSkills(); };
    isDebuging ? takeSkills() : screen.ShowSelectOneSkill(takeSkills);
    pushHero();
    if (!fighter.IsTowerGate() && !isRecover && !isDebuging)
        eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
            if (affix.action != E_PredicateActionType::extraSkillSelect) return;
            while (affix.ins.effectedTimes++ < affix.i1()) screen.UpGradeExp(fighter.CurrLevel, [] {});
        });
    if (BattleSharedData::IsPvPMode()) strengthenOpponent();
}

// The opponent has no windows to choose in. When its treasures bring no skill, it has its hero's own, or the first one
// that it can cast.
static void teachOpponent(GateBattlingInfo& opponent) {
    if (!opponent.skill_zhudong.empty()) return;
    const sm_hero* hero = opponent.HeroBase().Mo();
    const sm_skills* skill = hero ? GameConfigData::GetskillsMo(hero->skillId) : nullptr;
    if (!skill || !opponentCanCast(skill->typeId)) {
        const auto& types = GateBattlingSkill::GetSkill(opponent, 1);
        const auto type = std::ranges::find_if(types, opponentCanCast);
        skill = type == types.end() ? nullptr : sm_skills::GetSkillListByTypeId(*type).front();
    }
    if (skill) opponent.skill_zhudong.push_back(skill->skillId);
}

void GateManager::strengthenOpponent() {
    teachOpponent(*ai_BattleInfo);
    ai_BattleInfo->HeroBase().hp *= 100;
    ai_BattleInfo->hp = float(ai_BattleInfo->HeroBase().hp);
    UpdateEcsPlayerProps(ai_BattleInfo->EcsPlayer());
    ai_BattleInfo->UpdateEcsPlayerSkills();
}

void GateManager::frame() {
    if (!startFight()) return;
    fTime += Clock::gameDelta();
    if (fTime > 1) {
        fTime -= 1;
        CheckSustainSkills();
    }
    removeSpentBuffs();
}

void GateManager::removeSpentBuffs() {
    std::vector<int> spent;
    for (const auto& [id, buff] : m_GateBattlingInfo->RunTimeExtraBuffs)
        if (buff.isFinishOrExpired()) spent.push_back(id);
    if (spent.empty()) return;
    for (const int id : spent) m_GateBattlingInfo->RemoveBuff(id);
    pushHero();
    m_GateBattlingInfo->UpdateEcsPlayerSkills();
}

// Regeneration, by buffs and by skills. A heal may change the lists of both, so the due ones are gathered first.
void GateManager::CheckSustainSkills() {
    using enum E_PredicateActionType;
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    std::vector<std::pair<float, const char*>> due; // shares of all hit points, and where they come from
    const auto now = float(Clock::sceneTime());
    for (auto& [id, buff] : fighter.RunTimeExtraBuffs) {
        if (buff.effectType != E_BuffEffectType::variable) continue;
        const sm_predicate* row = GameConfigData::GetpredicateMo(int(buff.Mo()->actionParam1));
        if (!row || row->PredicateActionType() != recoverHpPerSecs ||
            now - buff.lastEffectTs <= StrParser::number<float>(row->actionParam1))
            continue;
        buff.lastEffectTs = now;
        ++buff.effectedTimes;
        due.emplace_back(StrParser::number<float>(row->actionParam2), "[装备词条]");
    }
    eachAffix(fighter.SkillPredicateInss, [&](const Affix& affix) {
        if (affix.action != recoverHpPerSecs || ++affix.ins.innerCounter < affix.i1()) return;
        affix.ins.innerCounter = 0;
        ++affix.ins.effectedTimes;
        due.emplace_back(affix.f2(), "[技能词条]");
    });
    for (const auto& [share, source] : due) {
        const float amount = fighter.hpMax() * share, bonus = amount * fighter.fullBuff().mulHpRecover;
        AddHp(amount + bonus);
        if (Config_Debug::ShowHeroHPMsg)
            LogHelper::Log(source + ("玩家回血" + std::to_string(amount + bonus)) + ", 恢复效果加成" +
                std::to_string(bonus) + ".");
    }
}

// The screen is cleared first; the result comes a moment later, or after a story. Whoever closes the game before it is
// settled fights the last wave again, so its snapshot stays that long.
void GateManager::Win() {
    if (!startFight()) return;
    stopFight();
    clearBomb();
    later(
        2, [this] { LateWin(); }, "LateWin");
}

// A climb always brings something, so its snapshot stays as after a win.
void GateManager::Fail(bool forceQuit) {
    if (!startFight()) return;
    BattleSharedData::IsTowerMode() ? stopFight() : DropFight();
    clearBomb();
    if (forceQuit) return LateFail();
    later(
        0.5f, [this] { LateFail(); }, "LateFail");
}

void GateManager::LateWin() {
    // A box that is picked up at this very moment is opened first.
    if (TimeScale::isPause())
        return later(
            0, [this] { LateWin(); }, "LateWin");
    const auto show = [] {
        if (BattleSharedData::IsWorldBoss()) SSR::Clear(); // its window tells the damage, and nothing is settled
        BattleScreen::Instance().GameOver(true);
    };
    hasStory(currentFight.gateId, 2) && !isDebuging ? ShowPlot(currentFight.gateId, 2, show) : show();
}

// In the tower and before the world boss every fight ends like this, and counts.
void GateManager::LateFail() {
    const bool counts = BattleSharedData::IsTowerMode() || BattleSharedData::IsWorldBoss();
    if (BattleSharedData::IsMainPlot())
        if (Ins_GateInfo* gate = SignedIn::player.gates.CurrentGate())
            gate->setMaxSeconds(TimeManager::Instance().TotalSeconds);
    BattleScreen::Instance().GameOver(counts);
}

void GateManager::DropFight() {
    stopFight();
    SSR::Clear();
}

void GateManager::stopFight() {
    BattleSharedData::isFightStarted = false;
    withdrawRevive();
    WaveManager::Instance().DropFight();
    TimeManager::Instance().DropFight();
    for (const auto& fighter : {m_GateBattlingInfo.get(), ai_BattleInfo.get()})
        if (fighter) fighter->DestroyEntity();
}

void GateManager::UnInit() {
    LogHelper::Log("退出战场回到主界面.");
    for (const char* call : {"LateWin", "LateFail"}) cancel(call);
    for (const Entity event : gateEventEntities) battleWorld().destroy(event);
    gateEventEntities.clear();
    waitsForOpponent = false;
}
