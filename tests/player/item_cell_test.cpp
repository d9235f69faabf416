/*
 * Checks what an item cell displays for owned equipment, for rewards not yet owned, for gems and
 * for plain items. One cell is built from the real template and filled again and again by
 * SetItemData, so each filling also has to remove what the previous one left. look() turns the
 * visible parts into a short text to compare.
 */
#include "player/player_fixture.h"

#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/views/item_cell.h"

class ItemCellTest : public PlayerTest {
protected:
    Widget* cell = nullptr;

    void SetUp() override {
        PlayerTest::SetUp();
        Files::setFolders(testing::TempDir() + "item_cell", ASSETS_DIR);
        cell = Templates::make("ItemCell")->get<Widget>();
    }
    void TearDown() override {
        // The scenes go first, while the player and the config that SetUp made before the cell are
        // still there.
        Scenes::shutDown();
        PlayerTest::TearDown();
    }

    // "5 12级 +2": the frame and the texts that can be seen.
    std::string look() const {
        std::string text;
        // The names of all active frames are joined, so a frame left on by an earlier filling
        // would spoil the text.
        for (const Object* frame : cell->object().find("Border")->children())
            if (frame->active()) text += frame->name;
        for (const char* name : {"Num", "LevelNum"})
            if (cell->object().find(name)->active()) text += " " + cell->find<Text>(name).text();
        return text;
    }
};

TEST_F(ItemCellTest, ShowsWhatItHolds) {
    sm_item potion = item(1, EnumItemType::Gold, 3);
    load(potion, item(7, EnumItemType::Equip, 2), item(70, EnumItemType::Gem), equip(7, 1), gem(70, 1, 4));
    // An owned piece is framed by its own quality, here 9, and not by the 2 of its item row.
    SetItemData(*cell, own(11, 7, 9, 12));
    EXPECT_EQ(look(), "5 12级 +2");
    SetItemData(*cell, own(11, 7, 16, 1));
    EXPECT_EQ(look(), "7 1级");
    SetItemData(*cell, ItemVo(7, 1)); // a reward that is not owned yet
    EXPECT_EQ(look(), "2 1级");
    SetItemData(*cell, ItemVo(70, 1));
    // The frame follows the gem row's quality 4, not the item row's 1. The space at the end comes
    // from a text that is active but empty.
    EXPECT_EQ(look(), "4 ");
    SetItemData(*cell, ItemVo(1, 500));
    EXPECT_EQ(look(), "3 X500");
    // The cell held equipment and a gem before, so their position mark must be gone by now.
    EXPECT_FALSE(cell->object().find("Position")->active());
}
