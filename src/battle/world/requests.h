#pragma once

#include "battle/world/enums.h"
#include "engine/world/schedule.h"
#include "shell/resources/audio_type.h"

// What systems ask of others. Each kind of request has one queue in the world, which is there from the start:
//
//     step.next.send(EventAcceptorDataRequest{.val = 100, .type = eBattleEventType::Gold});
//
// It is in the queue from the next tick on; whoever handles it empties the queue.

// News for the stage.
struct EventAcceptorDataRequest {
    std::int64_t val = 0;
    eBattleEventType type = eBattleEventType::None;
    int skillType = 0, id = 0, num = 0;
    bool isBoss = false;
    int playerID = 0; // whom it is about: 0 the player, 1 the opponent of a duel
};

struct AudioDataRequest {
    eDroppedItemType itemType = eDroppedItemType::None;
    eSkillType skill = eSkillType::None;
    eAudioType audioType = eAudioType::None;
};

// A number that flies up; see showDamageText.
struct DamageTextDataRequest {
    Vec3 pos;
    eDamageType type = eDamageType::Common;
    double damage = 0;
};

struct EffectCreateRequest {
    Vec3 pos;
    eEffectType type = eEffectType::Common;
    float liveTime = 0, scale = 0;
};

struct DroppedItemDataRequest {
    Vec3 pos;
    int count = 1;
    eDroppedItemType type = eDroppedItemType::None;
    float nearRandomRange = 0; // how far it is thrown at most
    int id = 0;                // of the equipment in a bag
    bool comes = false;        // to the hero, wherever it falls
};

struct JiGuanCreateRequest {
    int jiguanIndex = 0; // an eJiGuanType
};

struct MonsterDieEffectRequest {
    Vec3 pos;
    float liveTime = 0;
    Vec3 dir;
    float speed = 0;
};

struct BossFenceRequest {
    Vec3 pos;
    int type = 0; // 1 builds a fence; anything else only closes the rectangle
    int dis = 0;  // half its side
};

// Sending, by the name of the system that handles each queue.
#define QUEUE(System, operation, Request)                                                                              \
    namespace System {                                                                                                 \
    inline void operation(const Request& request, Commands& next) { next.send(request); }                              \
    }
QUEUE(EventAcceptorSystem, SendEvent, EventAcceptorDataRequest)
QUEUE(AudioSystem, PlaySound, AudioDataRequest)
QUEUE(EffectCreateSystem, EffectCreate, EffectCreateRequest)
QUEUE(DroppedItemCreateSystem, DroppedItem, DroppedItemDataRequest)
QUEUE(JiGuanCreateSystem, CreateJiGuan, JiGuanCreateRequest)
QUEUE(CreateMonsterDieEffectSystem, MonsterDieEffect, MonsterDieEffectRequest)
QUEUE(BossFenceSystem, CreateBossFence, BossFenceRequest)
#undef QUEUE

// Zero shows nothing.
inline void showDamageText(Commands& next, Vec3 pos, eDamageType type, double damage) {
    if (damage != 0) next.send(DamageTextDataRequest{pos, type, damage});
}
namespace DamageTextSystem {
inline void ShowDamageText(const DamageTextDataRequest& request, Commands& next) {
    showDamageText(next, request.pos, request.type, request.damage);
}
}

struct MonsterData;
// All that a dead monster leaves.
void dropItems(Commands& next, const MonsterData& monster);
// Its drops, where the fight has any, and the news for the stage.
void reportKill(Commands& next, const MonsterData& monster, eSkillType skill, int playerID = 0);

// Who hears the news: the stage puts itself here.
class BattleReports {
public:
    virtual void ReceiveECSEvent(eBattleEventType type, std::int64_t val, int playerID) = 0;
    virtual void ReceiveECSItemEvent(int id, int num, int playerID) = 0;
    virtual void ReceiveECSKillMonster(int id, int num, int skillType, bool isBoss, int playerID) = 0;

protected:
    ~BattleReports() = default;
};
inline BattleReports* battleReports = nullptr;
