#include "battle/world/stage_requests.h"

#include "config/rows/gates.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "core/texts/text_form.h"
#include "engine/log.h"

#include <string>

EcsGateEvent EcsGateEvent::Parse(const char* text) {
    const std::string_view whole = text;
    const std::size_t colon = whole.find(':');
    EcsGateEvent event;
    event.EventType = StrParser::number<int>(whole.substr(0, colon));
    if (colon != whole.npos)
        event.Args = Fixed16Floats::FromList(StrParser::Parser(whole.substr(colon + 1)).CommaFloat());
    return event;
}

void EcsGateEvent::Init() {
    if (bInit) return;
    bInit = true;
    waitTime = Args[1];
    createTime = 0;
}

EcsMapInfo EcsMapInfo::of(int gateId) {
    EcsMapInfo info;
    const sm_gate* gate = GameConfigData::GetgateMo(gateId);
    if (!gate) return info;
    info.gateId = gate->gateId;
    gate->mapRes.copy(info.mapRes, sizeof info.mapRes - 1);
    info.mapDecorations = Fixed16Int2s::FromList(StrParser::Parser(gate->mapDecorations).CommaSemicolon_IntTuples());
    info.gateNum = gate->gateNum;
    info.hasGoldBox = gate->goldBujiBox > 0;
    info.hasSpreadCash = gate->gateId == GameConfigData::Ins().globalsettings().FirstGateId;
    return info;
}

SecretBox SecretBox::of(const sm_gate_sbox& row) { return {{}, row.posX, row.posY, row.DropId(), row.stype}; }

void EcsPlayerProps::Dump() const {
#define LINE(field)                                                                                                    \
    { #field, float(field) }
    const std::initializer_list<std::pair<const char*, float>> lines{LINE(playerId), LINE(ReseId), LINE(typeID),
        LINE(Starlvl), LINE(skillId), LINE(atk), LINE(hp), LINE(hpChange), LINE(hpMax), LINE(level), LINE(speed),
        LINE(mulSkillAtkRange), LINE(defaultCollectRadius), LINE(collectRadius), LINE(bigHitRate),
        LINE(bigHitWithBleedBuff), LINE(bigHitVal), LINE(santHitRate), LINE(instantKillMonsterRate), LINE(isReliveIng),
        LINE(extraInvincibleOnDeath), LINE(sheildLayer), LINE(sheildProtectTime), LINE(mulDamageOnBoss),
        LINE(mulDamageOnMonster), LINE(isInvincible)};
#undef LINE
    std::string text = "Hero :";
    for (const auto& [name, value] : lines) text += std::string("\n") + name + ":" + textForm(value);
    logInfo(text);
}
