#pragma once

#include "engine/vec.h"
#include "engine/widgets/ui.h"
#include "player/records/item_vo.h"

// A bubble with rewards, which the lists of tasks and the sign-in can show anywhere. Nothing opens it yet.
class ShowRewardPanel : public Ui {
public:
    void Open(Vec2 worldPosition, const std::vector<ItemVo>& rewards, bool tellsOfItems) const;
};
