#pragma once

#include "battle/world/enums.h"
#include "engine/scene/object.h"

#include <cstdint>

// The only way of news from the battle world to the stage. It gathers them and hands them on three times a second,
// added up where that makes no difference. Any thread may bring them.
class BattleEventAcceptor : public Component {
public:
    static void ReceiveECSEvent(eBattleEventType type, std::int64_t val, int playerId);
    static void ReceiveECSItemEvent(int itemId, int num, int playerId);
    static void ReceiveECSKillMonster(int monsterTypeId, int num, int skillid, bool isBoss, int playerId);
    static void Clear();

protected:
    void created() override;
    void frame() override;
    void destroyed() override;

private:
    float updateTime = 0.33f;
};
