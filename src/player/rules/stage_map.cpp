/*
 * Answers what the boxes of a stage are called, what they hold and whether they can be opened. The
 * objects keep only ids and look up their config rows on each call, and the player's progress
 * comes from Info_Gates. The texts and the condition both build on minutes().
 */
#include "player/rules/stage_map.h"

#include "config/rows/gates.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/records/signed_in.h"

// Passed in place of a survival time when a box has no minutes.
constexpr int onlyByPassing = 1999999999;

const sm_gate_chapter* MapChapterVo::Mo() const { return GameConfigData::Getgate_chapterMo(chapterId); }

const sm_gate* GateBoxVo::gateMo() const { return GameConfigData::GetgateMo(gateId); }

std::string GateBoxVo::gateName() const {
    const sm_gate* gate = gateMo();
    return gate ? gate->gateName : "";
}

std::string GateBoxVo::minutes() const {
    const sm_gate* gate = gateMo();
    // An empty text also stands for an unknown stage, so callers can't tell that from the last
    // box.
    if (!gate || (index != 1 && index != 2)) return "";
    return index == 1 ? gate->first_ts1 : gate->first_ts2;
}

std::string GateBoxVo::IndexDesc() const { return index == 1 || index == 2 ? minutes() + "分钟" : "通过"; }

std::string GateBoxVo::titleName() const {
    return index == 1 || index == 2 ? "生存超过" + minutes() + "分钟" : "通过" + gateName();
}

std::string GateBoxVo::desc() const { return titleName() + "才可领取"; }

bool GateBoxVo::isReviced() const { return SignedIn::player.gates.isReceivedGateTs(gateId, index); }

bool GateBoxVo::IsSatisfyCondition() const { return IsSatisfyCondition(SignedIn::player.gates); }

bool GateBoxVo::IsSatisfyCondition(const Info_Gates& gates) const {
    const auto survived = StrParser::TryParse<int>(minutes());
    // The config has minutes and the record is asked in seconds: "5" becomes 300. The third box
    // has no number to parse and takes the other value.
    return gates.isExistGateTs(gateId, survived ? *survived * 60 : onlyByPassing);
}

std::vector<ItemVo> GateBoxVo::prizeList() const {
    const sm_gate* gate = gateMo();
    // The index is checked here because the choice below would treat every number other than 1 and
    // 2 as the third box.
    if (!gate || index < 1 || index > 3) return {};
    return ItemVo::ParsItemContentStr(index == 1 ? gate->first_reward1
            : index == 2                         ? gate->first_reward2
                                                 : gate->first_reward3);
}
