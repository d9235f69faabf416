#include "ui/common/star_steps.h"

#include "config/rows/treasures.h"
#include "engine/widgets/widget.h"
#include "player/records/info_store.h"
#include "shell/resources/icon_manager.h"

void SetStar(const Ui& panel, const std::string& row, int stars) {
    int number = 0;
    for (Object* star : panel.find<Widget>(row).object().children()) widgetOf(*star)->show("Active", ++number <= stars);
}

void showStarSteps(const Ui& panel, const std::string& list, const std::map<int, std::string>& words, int star) {
    for (Object* child : panel.find<Widget>(list).object().children()) {
        const Widget& row = *widgetOf(*child);
        const int step = std::stoi(child->name);
        const auto found = words.find(step);
        for (const std::string look : {"Active", "Pass"}) {
            row.text(look + "/Desc/DescText", found == words.end() ? "" : found->second);
            SetStar(row, look + "/Star", step);
            row.show(look, (look == "Active") == (step <= star));
        }
    }
}

void showTreasure(const Ui& panel, const Ins_FaBao& treasure) {
    const sm_fabao* row = treasure.Mo();
    if (!row) return;
    panel.text("ATK/Num", treasure.atk());
    panel.text("HP/Num", treasure.hp());
    panel.text("Name", row->name);
    SetStar(panel, "Star", treasure.star);
    IconManager::Instance().SetIcon(panel.find<Image>("IconImage"), IconPrefixConst::FabaoBody, row->image);
    showStarSteps(panel, "ScrollView/Viewport/Content", treasure.skillDesc, treasure.star);
}
