// What the stage map shows a player, and the guides that wait there.

#include "player/records/player.h"

#include "config/rows/gates.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/records/signed_in.h"
#include "player/rules/guides.h"
#include "player/rules/stage_map.h"

#include <algorithm>

// A cell "x,y"; any other keeps the usual place.
static Vec2 place(const TextCell& cell, Vec2 usual) {
    // Both numbers must be readable, or the usual place is kept as a whole: "10,x" does not mix a
    // new x with the usual y. Parts after the second are ignored.
    const auto parts = StrParser::Split(cell, ',');
    if (parts.size() < 2) return usual;
    const auto x = StrParser::TryParse<float>(parts[0]), y = StrParser::TryParse<float>(parts[1]);
    return x && y ? Vec2{*x, *y} : usual;
}

// The steps of a guide are the rows that share an id, kept in the order of the table.
OrderedMap<int, std::vector<sGuidInfo>> Player::GetGuides() {
    OrderedMap<int, std::vector<sGuidInfo>> guides;
    for (const sm_guide& row : GameConfigData::Ins().Guide()) {
        sGuidInfo step;
        step.btnPath = row.btnPath;
        step.lightPath = row.lightPath;
        step.step = row.stepId;
        // The step's own default goes in as the usual place, so a cell that is empty or unreadable
        // leaves it unchanged.
        step.arrOffsetPos = place(row.arrOffsetPos, step.arrOffsetPos);
        step.tipsOffsetPos = place(row.tipsOffsetPos, step.tipsOffsetPos);
        step.tips = row.tips;
        step.arrAngle = row.arrAngle;
        step.type = row.type;
        step.guidParameter = row.guidParameter;
        step.forceSave = row.forceSave == 1;
        step.notGoOn = row.notGoOn == 1;
        step.delayTime = row.delayTime;
        step.ignoreClickEvent = row.ignoreClickEvent == 1;
        step.floatWindowType = row.floatWindowType;
        guides[row.id].push_back(std::move(step));
    }
    return guides;
}

// Both preview methods go through here, so they answer for SignedIn::player whichever Player they
// are called on.
static const sm_gate* previewGate() { return GameConfigData::GetgateMo(SignedIn::player.gates.GetPreviewGateId()); }

int Player::GetPreviewGateIndex() const {
    const sm_gate* gate = previewGate();
    return gate ? gate->gateNum : 0;
}

std::vector<ItemVo> Player::GetPreviewGateRewards() const {
    const sm_gate* gate = previewGate();
    return ItemVo::ParsItemContentStr(columnOf(gate, &sm_gate::first_reward3));
}

// Chapters are shown up to the first that is still closed.
std::vector<MapChapterVo> Player::GetMapChapterVos() const {
    std::vector<MapChapterVo> chapters;
    for (const sm_gate_chapter& chapter : GameConfigData::Ins().Gate_Chapter()) {
        // A row with chapterId 0 is passed over without ending the list.
        if (!chapter.chapterId) continue;
        const Ins_GateInfo* before = chapter.unlockGateId ? gates.GateList.find(chapter.unlockGateId) : nullptr;
        // A chapter is closed while its gate lies beyond UnlockedGatesMaxId or is listed without a
        // pass. A gate within the limit that is not in GateList does not close it. Since the loop
        // ends here, rows must stand in the order in which chapters open.
        if (chapter.unlockGateId > gates.UnlockedGatesMaxId || (before && !before->pass)) break;
        chapters.push_back({chapter.chapterId, chapter.chapterId == gates.newChapterId});
    }
    return chapters;
}

std::vector<std::vector<GateBoxVo>> Player::GetGateInfoVos() const {
    std::vector<int> ids;
    for (const auto& [id, gate] : gates.GateList)
        if (!gates.isReceivedGateTs(id, 1) || !gates.isReceivedGateTs(id, 2) || !gates.isReceivedGateTs(id, 3))
            ids.push_back(id);
    // Sorting makes the stages go by id, whatever order GateList has.
    std::ranges::sort(ids);
    std::vector<std::vector<GateBoxVo>> boxes;
    // All three boxes of a stage are listed as soon as one is left, taken ones too: stage 5 with
    // only box 2 left still gives boxes 1, 2 and 3.
    for (const int id : ids) boxes.push_back({{id, 1, ""}, {id, 2, ""}, {id, 3, ""}});
    return boxes;
}
