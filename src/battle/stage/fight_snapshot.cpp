#include "battle/stage/fight_snapshot.h"

#include "config/enums.h"
#include "config/rows/gates.h"
#include "config/rows/waves.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "core/texts/str_parser.h"
#include "engine/files/files.h"
#include "shell/settings/const.h"

#include <algorithm>
#include <bit>
#include <cstddef>
#include <optional>

static_assert(std::endian::native == std::endian::little);
static_assert(offsetof(SSR, hp) == 28 && offsetof(SSR, waveId) == 48 && offsetof(SSR, skillZhudong) == 60 &&
    offsetof(SSR, reliveNum) == 109);

// The day on which the record got its form.
static constexpr FileHeader form{{'k', 'x'}, 24, 7, 30, 0};

void SSR::InitHeader() {
    header = form;
    cfgVer = StrParser::number<std::int64_t>(GameConfigData::Ins().ver());
    const auto parts = StrParser::Explode<int>(Const::Ver(), '.');
    for (int i = 0; i < 3; ++i) ClientVer[i] = parts.size() == 3 ? parts[std::size_t(i)] : 999;
}

static bool areSkills(const Int6& ids) {
    return std::all_of(
        ids.begin(), ids.end(), [](int id) { return id < 1 || GameConfigData::Ins().Skills().find(id); });
}

static bool hasWave(int gateId, int waveId) {
    for (const sm_waves& wave : sm_waves::ofGate(gateId))
        if (wave.waveId == waveId) return true;
    return false;
}

static bool canBeResumed(E_FightModel model) {
    using enum E_FightModel;
    return model == MainPlot || model == MainChallenge || model == WorldBoss || model == Tower;
}

static bool isPlayable(const SSR& snapshot) {
    SSR now;
    now.InitHeader();
    now.header.prereseved = snapshot.header.prereseved;
    return snapshot.header == now.header && snapshot.cfgVer == now.cfgVer &&
        std::ranges::equal(snapshot.ClientVer, now.ClientVer) && GameConfigData::Ins().Gate().find(snapshot.gateId) &&
        hasWave(snapshot.gateId, snapshot.waveId) && snapshot.level > 0 && canBeResumed(E_FightModel(snapshot.model)) &&
        areSkills(snapshot.skillZhudong) && areSkills(snapshot.skillBeidong);
}

SSR SSR::FromBytes(std::string_view bytes) {
    SSR snapshot;
    bytes.copy(reinterpret_cast<char*>(&snapshot), sizeof snapshot);
    return snapshot;
}

static std::optional<SSR> stored() {
    if (SSR::isSetAside) return {};
    const auto bytes = Files::read(Const::StatusStorageRecordFileName);
    if (!bytes) return {};
    const SSR snapshot = SSR::FromBytes(*bytes);
    if (bytes->size() == sizeof snapshot && isPlayable(snapshot)) return snapshot;
    SSR::Clear();
    return {};
}

bool SSR::Exist() { return stored().has_value(); }
SSR SSR::Value() { return stored().value_or(SSR()); }

static constexpr const char* climbBegun = "climb_begun";

void SSR::Clear() {
    if (isSetAside) return;
    Files::remove(Const::StatusStorageRecordFileName);
    Preferences::remove(climbBegun);
}

void SSR::BeginClimb() {
    if (!isSetAside) Preferences::set(climbBegun, 1);
}

bool SSR::IsClimbBegun() { return Preferences::getInt(climbBegun); }

void SSR::Save() const {
    if (isSetAside) return;
    const std::string bytes(reinterpret_cast<const char*>(this), sizeof *this);
    if (!Files::write(Const::StatusStorageRecordFileName, bytes)) LogHelper::LogError("SSR.data cannot be written");
}
