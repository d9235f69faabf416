#include "battle/stage/waves/wave_manager.h"

#include "battle/stage/battle_screen.h"
#include "battle/stage/fight_snapshot.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/strength/affix.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/world/battle_world.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/stage_seed.h"
#include "battle/world/static_tool.h"
#include "config/rows/battle_items.h"
#include "config/rows/gates.h"
#include "config/rows/plots.h"
#include "config/rows/settings.h"
#include "config/rows/waves.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "core/texts/enum_names.h"
#include "engine/chance.h"
#include "engine/files/files.h"
#include "engine/world/numbers.h"
#include "engine/world/world.h"
#include "player/records/signed_in.h"
#include "shell/windows/panel_helper.h"

#include <algorithm>

static constexpr const char* storySkip = "kovu_storySkip";

template<class Request> static void post(Request request) {
    World& world = battleWorld();
    request.entity = world.create(DebugName{"request of the stage"});
    world.add(request.entity, request);
}

void WaveManager::NotifyECS(const WaveComponent& wave) { post(wave); }
void WaveManager::NotifyECS(const WoodBoxWave& box) { post(box); }
void WaveManager::NotifyECS(const SecretBox& box) { post(box); }
void WaveManager::NotifyECS(const WaveEventItem& event) { battleWorld().next.send(event); }

void WaveManager::NotifyECS(const OrderedMap<int, int>& monsterSummary) {
    World& world = battleWorld();
    EcsMonsterSummary& summary = *world.get<EcsMonsterSummary>(world.create(EcsMonsterSummary{}));
    for (const auto& [id, count] : monsterSummary) summary.add({id, count});
}

void WaveManager::OnAwake() {
    rnd.state = GUtls::Instance().Random ? GUtls::Instance().Random : 1;
    subscription = TimeManager::Instance().SecondElapsed.subscribe([this](int secs) { CheckWaves(secs); });
}

void WaveManager::DoOnDestroy() {
    if (TimeManager::IsInstanceValid()) TimeManager::Instance().SecondElapsed.unsubscribe(subscription);
}

// "90,3": every 90 seconds three boxes. Treasures change it.
void WaveManager::readBoxRules(const sm_gate* gate) {
    const sm_globalsettings& rules = GameConfigData::Ins().globalsettings();
    const auto parts =
        StrParser::Parser(gate && gate->isOpenMap >= 1 ? rules.OpenMapSmallBoxFreq : rules.ClosedMapSmallBoxFreq)
            .CommaInt();
    if (parts.size() >= 2) {
        woodBoxInterSecond = float(parts[0]);
        woodBoxNumPerSecond = parts[1];
    } else {
        LogHelper::LogError("全局配置表中小木箱刷新设定字段格式错误!");
    }
    woodBoxExtraItems.clear();
    for (const sm_predicate* row : SignedIn::player.EquipedFabaoPredicates()) {
        const auto action = row->PredicateActionType();
        if (action == E_PredicateActionType::mulBoxRefreshTS)
            woodBoxInterSecond += woodBoxInterSecond * StrParser::number<float>(row->actionParam1);
        if (action == E_PredicateActionType::addBoxRefreshNum)
            woodBoxNumPerSecond += StrParser::number<int>(row->actionParam1);
        if (action == E_PredicateActionType::addBoxRefreshItems) woodBoxExtraItems = row->actionParam1;
    }
}

OrderedMap<int, int> WaveManager::MonsterSummary(int gateId) {
    OrderedMap<int, int> monsters;
    std::vector<int> events;
    const auto add = [&](int id, int count) {
        if (id > 0) monsters[id] = std::max(monsters.get(id), count);
    };
    for (const sm_waves& wave : sm_waves::ofGate(gateId)) {
        for (const Int2 share : Fixed16Int2s::Parse(wave.monsterIds)) add(share.x, share.y);
        add(wave.bossId, 1);
        for (const int event : StrParser::Parser(wave.events).CommaInt()) events.push_back(event);
    }
    for (const sm_wave_event& event : GameConfigData::Ins().Wave_Event())
        if (std::ranges::count(events, event.eventId))
            for (const int id : StrParser::Parser(event.monsterIds).CommaInt()) add(id, event.num);
    return monsters;
}

// The tower goes on at the player's layer, for 20 at most; a fight that was cut off, at its wave among those.
void WaveManager::takeRows(int gateId) {
    const bool isTower = gateId == GateManager::TowerGateId();
    const int firstLayer = isTower ? SignedIn::player.gates.TowerGate.CurLayer : 0;
    const SSR snapshot = SSR::Value();
    const int first = std::max<int>(firstLayer, snapshot.gateId == gateId ? snapshot.waveId : 0);
    li.clear();
    lastWaveId = 0;
    const sm_waves* last = nullptr;
    int layers = 0;
    for (const sm_waves& wave : sm_waves::ofGate(gateId)) {
        if (!last || wave.waveId > last->waveId) last = &wave;
        if (isTower && wave.waveId >= firstLayer && ++layers > 20) continue;
        if (wave.waveId < first)
            lastWaveId = std::max(lastWaveId, wave.waveId);
        else
            li.push_back(&wave);
    }
    if (li.empty() && last) li.push_back(last);
    finalWaveId = 0;
    for (const sm_waves* wave : li) finalWaveId = std::max(finalWaveId, wave->waveId);
}

void WaveManager::Init(int gateId) {
    curWave = {};
    gotoFinalWave = false;
    li_events.clear();
    readBoxRules(GameConfigData::GetgateMo(gateId));
    NotifyECS(MonsterSummary(gateId));
    takeRows(gateId);
    li_plots.clear();
    if (Preferences::getInt(storySkip) > 0) return;
    for (const sm_plots& line : GameConfigData::Ins().Plots())
        if (line.gateId == gateId && line.stage > 2) li_plots.push_back(&line);
}

void WaveManager::StartFight() {
    startFight = true;
    woodBoxCounter = 0;
    if (!li.empty()) NewWave(TimeManager::Instance().TotalSeconds);
}

void WaveManager::DropFight() {
    startFight = false;
    li.clear();
    if (auto* events = battleWorld().find<Buffer<WaveEventItem>>()) events->clear();
}

void WaveManager::OnKillMonster(int id, int num, int, bool) {
    if (!curWave.Mo) return;
    curWave.curKilledMonsterNums += num;
    const auto type = curWave.WaveConditionType;
    if ((type == E_WaveConditionType::KillBossIdInTime && id == curWave.ConditionValue2) ||
        (type == E_WaveConditionType::KillMonsterId && id == curWave.ConditionValue))
        curWave.curKilldSpecifiedMonsterCount += num;
}

bool WaveManager::isFinalBoss() const {
    return startFight && (li.empty() || li.back()->waveId * 60 < TimeManager::Instance().TotalSeconds);
}

// A duel has no waves to win, and a boss that is only held has its strength back in a moment.
bool WaveManager::isWon() const {
    return startFight && li.size() == 1 && !BattleSharedData::IsPvPMode() &&
        curWave.WaveConditionType != E_WaveConditionType::BossHpLittleThanX &&
        curWave.HasFinishWave(TimeManager::Instance().TotalSeconds);
}

void WaveManager::ShowPlot(int gateId, int stage, std::function<void()> callback) {
    GateManager::Instance().ShowPlot(gateId, stage, std::move(callback));
}

// After a jump the wave that counts is the one it was made from.
int WaveManager::LastLayer() const {
    return std::abs(curWave.waveId() - lastWaveId) > 1 ? lastWaveId : curWave.waveId();
}

int WaveManager::MaxTowerLayer() {
    int highest = 0;
    for (const sm_waves& wave : GameConfigData::GetwavesMo(GateManager::TowerGateId()))
        highest = std::max(highest, wave.waveId);
    return highest;
}

// A hundred places, filled by the shares of the wave and shuffled, from which single monsters come.
static void fillPool(const Fixed16Int2s& shares) {
    auto& pool = MonsterWaveUpdateSystem::waveInfo.MonsterPool;
    int used = 0;
    std::ranges::fill(pool, 0);
    for (const Int2 share : shares)
        if (share.x > 0)
            for (int i = 0; i < share.y && used < 100; ++i) pool[used++] = share.x;
    for (int i = 1; i < 100; ++i) std::swap(pool[i], pool[Chance::range(0, i + 1)]);
}

static void announceWave(const WaveState& wave) {
    const sm_waves& row = *wave.Mo;
    const GateBuff_Monster& challenge = BattleSharedData::gateBuff_Monster;
    const Fixed16Int2s shares = Fixed16Int2s::Parse(row.monsterIds);
    fillPool(shares);
    WaveManager::NotifyECS(WaveComponent{
        .monsterIds = shares,
        .minnum = truncated((1 + challenge.MulMonsterNum_min) * float(row.minnum)),
        .maxnum = truncated((1 + challenge.MulMonsterNum_max) * float(row.maxnum)),
        .frequency = row.frequency,
        .bossId = row.bossId,
        .bossId2 = row.bossId2,
        .cameraControl = row.cameraControl,
        .bornOffset = row.bornOffset,
        .mechanism = row.mechanism,
        .isBianshen = row.isBianshen,
        .BianshenHpPer = wave.ConditionValue,
        .isFinalWave = wave.IsFinalWave(),
    });
}

void WaveManager::NewWave(int secs) {
    const sm_waves& row = **std::ranges::min_element(li, {}, &sm_waves::waveId);
    curWave = WaveState::of(row, secs, finalWaveId);
    if (row.gateId == GateManager::TowerGateId()) BattleScreen::Instance().ChallengeLevel(row.waveId);
    if (!BattleSharedData::IsPvPMode()) GateManager::Instance().m_GateBattlingInfo->save();

    const sm_gate* gate = GateManager::Instance().m_GateBattlingInfo->GateMo();
    BattleSharedData::gatewave_MonsterRate = {
        (gate ? gate->monsterAtkRate : 1) * row.monsterAtkRate, (gate ? gate->monsterHpRate : 1) * row.monsterHpRate};
    LogHelper::Log("第 " + std::to_string(row.waveId) + " 波次来袭: " + std::to_string(row.minnum) + ", " +
        std::to_string(row.frequency));
    if (row.boom > 0) {
        LogHelper::Log("释放清屏炸弹!");
        GateManager::clearBomb();
    }
    SharedStaticTool::waveId = row.waveId;
    SharedStaticTool::gateId = row.gateId;
    SharedStaticTool::UpdateWaveDropList();
    announceWave(curWave);

    const auto& events = StrParser::Parser(row.events).CommaInt();
    for (const sm_wave_event& event : GameConfigData::Ins().Wave_Event())
        if (std::ranges::count(events, event.eventId)) li_events.push_back({&event, event.repeat});
    meetBoss();
    warn();
}

// The clock waits for a boss, unless the fight with it has a time.
void WaveManager::meetBoss() {
    if (!curWave.hasBoss()) return;
    if (curWave.WaveConditionType != E_WaveConditionType::KillBossIdInTime) TimeManager::Instance().Pause(true);
    BattleScreen::Instance().EnterBoss();
    GateManager::Instance().InitBossHpMax(curWave.Mo->bossId);
}

void WaveManager::warn() {
    const int warning = curWave.Mo->warning;
    if (warning != 1 && warning != 2) return;
    PanelHelper::Instance().ShowPanel(
        warning == 1 ? "UI_BattleWarningWindow" : "UI_BattleBossWarningWindow", [](Object& window) {
            if (WaveBanner* banner = window.get<WaveBanner>()) banner->Init(1);
        });
}

void WaveManager::dropBoxes(int secs) {
    if (woodBoxInterSecond <= 0) return;
    const int batch = rounded(float(secs) / woodBoxInterSecond);
    if (woodBoxCounter >= batch) return;
    woodBoxCounter = batch;
    const sm_battleBox* box = GameConfigData::GetbattleBoxMo(int(eDroppedItemType::woodBox));
    for (int i = 0; i < woodBoxNumPerSecond; ++i) {
        const int drop = box ? box->GetWoodBoxBoomItems(woodBoxExtraItems) : 0;
        NotifyECS(WoodBoxWave{.dropId = drop});
        LogHelper::Log("刷新小木箱 " + enumText(eDroppedItemType(drop)));
    }
}

void WaveManager::showTimes(int secs) {
    const auto type = curWave.WaveConditionType;
    const bool countsDown = type == E_WaveConditionType::CountSeconds || type == E_WaveConditionType::KillBossIdInTime;
    const int passed = secs - curWave.startTs;
    const int shown = countsDown ? curWave.ConditionValue - passed : passed;
    BattleScreen::Instance().UpdateTimeText(shown);
    const int done = type == E_WaveConditionType::KillMonsterNumber ? curWave.curKilledMonsterNums : shown;
    if (curWave.ConditionValue)
        BattleScreen::Instance().UpdateTimeProgress(std::min(1.0f, float(done) / float(curWave.ConditionValue)));
}

// A wave tells its story when it begins, when its boss is held, and when it is over. The fight waits meanwhile. True
// when one is being told.
bool WaveManager::playStory(int secs) {
    GateManager& gate = GateManager::Instance();
    TimeManager& clock = TimeManager::Instance();
    const int gateId = curWave.Mo->gateId;
    if (!curWave.startFinish) {
        LogHelper::LogWarning("波次开始剧情.");
        ShowPlot(gateId, curWave.startStage, [this, &clock] {
            curWave.startFinish = true;
            clock.Resume(false);
            LogHelper::LogWarning("波次开始剧情播放完毕, 恢复波次运行.");
        });
        return true;
    }
    if (!curWave.HasFinishWave(secs)) return false;
    if (curWave.WaveConditionType == E_WaveConditionType::BossHpLittleThanX && !curWave.middleFinish) {
        LogHelper::LogWarning("达到锁血条件, 开始播剧情.");
        ShowPlot(gateId, curWave.middleStage, [this, &clock, &gate] {
            curWave.middleFinish = true;
            clock.Resume(false);
            LogHelper::LogWarning("剧情播放完毕,恢复波次检测, 并播放CG");
            BattleScreen::Instance().BossBianShen([this, &gate] {
                if (!startFight) return;
                BattleScreen::Instance().EnterBoss();
                gate.InitBossHpMax(curWave.Mo->bossId);
                LogHelper::LogWarning("CG结束, 刷新boss血条");
            });
        });
        return true;
    }
    if (curWave.endFinish) return false;
    LogHelper::LogWarning("达成击杀条件, 开始播剧情.");
    ShowPlot(gateId, curWave.endStage, [this, &clock, &gate] {
        curWave.endFinish = true;
        clock.Resume(false);
        gate.InBoss = false;
        clock.Resume(true);
        BattleScreen::Instance().ExitBoss();
        LogHelper::LogWarning("剧情播放完毕, 恢复波次运行.");
    });
    return true;
}

void WaveManager::endWave(int secs) {
    if (curWave.hasBoss()) {
        GateManager::Instance().InBoss = false;
        TimeManager::Instance().Resume(true);
        BattleScreen::Instance().ExitBoss();
    }
    std::erase(li, curWave.Mo);
    if (li.empty()) return GateManager::Instance().Win();
    lastWaveId = curWave.waveId();
    NewWave(secs);
}

void WaveManager::CheckWaves(int secs) {
    if (!startFight || !curWave.Mo) return;
    if (!BattleSharedData::IsTowerMode()) dropBoxes(secs);
    if (BattleSharedData::IsPvPMode()) return BattleScreen::Instance().UpdateTimeText(secs);
    if (BattleSharedData::IsTowerMode() || BattleSharedData::IsWorldBoss()) showTimes(secs);
    if (gotoFinalWave.exchange(false)) {
        if (li.size() > 1) li.erase(li.begin(), li.end() - 1);
        lastWaveId = curWave.waveId();
        return NewWave(secs);
    }
    if (playStory(secs)) return;
    if (curWave.HasFinishWave(secs)) endWave(secs);
    if (!startFight) return;
    if (curWave.IsWaveFail(secs)) GateManager::Instance().Fail(false);
    fireEvents(secs);
    speak();
}

// An event that misses its chance tries again in the next second.
void WaveManager::fireEvents(int secs) {
    for (Wave_event_Mo& event : li_events) {
        const sm_wave_event& row = *event.mo;
        if (event.repeat < 1 || std::int64_t(secs) * 1000 - event.r_msFromLast < row.delay) continue;
        const bool isCertain = row.chance < 1 || row.chance > 99;
        if (!isCertain && int(rnd.below(101)) >= row.chance) continue;
        NotifyECS(WaveEventItem{
            .eventType = parseEnum(row.eventType, En_EventType::WaveComing),
            .monsterIds = Fixed16Ints::FromList(StrParser::Parser(row.monsterIds).CommaInt()),
            .num = row.num,
            .duration = row.duration,
            .radius = row.radius,
        });
        event.r_msFromLast = secs * 1000;
        --event.repeat;
    }
}

// "Name:words": the name keeps its colon.
void WaveManager::speak() {
    if (li_plots.empty() || !showSpeech || Preferences::getInt(storySkip) > 0) return;
    std::vector<const sm_plots*> due;
    std::erase_if(li_plots, [&](const sm_plots* line) {
        const bool isDue = line->fireTs <= curWave.waveId();
        if (isDue) due.push_back(line);
        return isDue;
    });
    std::ranges::stable_sort(due, {}, &sm_plots::order);
    for (const sm_plots* line : due) {
        const std::string& words = line->dialogue;
        const auto colon = words.find(':');
        const std::size_t name = colon == words.npos ? 0 : colon + 1;
        showSpeech(line->speakerRes, words.substr(0, name), words.substr(name));
    }
}
