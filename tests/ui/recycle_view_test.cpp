/*
 * Runs the same tests on a vertical and a sideways list and checks which entries are filled, and
 * when. The callback given to Init() notes each filled index in `filled`, and takeFilled() hands
 * the notes over and empties them, so an expectation sees just what happened since the last call.
 * Scrolling and showing fill cells at once, without a frame in between.
 */
#include "ui/common/recycle_view.h"

#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "engine/widgets/controls.h"

#include <gtest/gtest.h>

// A list of cells of 50 x 50 with gaps of 5, of which five and a half are to be seen.
class RecycleViewTest : public testing::TestWithParam<RecycleView::E_Direction> {
protected:
    void SetUp() override {
        const bool isVertical = GetParam() == RecycleView::E_Direction::Vertical;
        Templates::provide("UI_Trial",
            std::string("window UI_Trial\n  scroll List size=300 content=300 ") + (isVertical ? "" : "sideways ") +
                "with=RecycleView\n    image Cell cell size=50");
        // The list belongs to the scene; this pointer is good until Scenes::shutDown() in
        // TearDown.
        list = Templates::make("UI_Trial")->find("List")->get<RecycleView>();
        list->dir = GetParam();
        list->Init([this](Widget& cell, int index) {
            EXPECT_EQ(cell.object().name, std::to_string(index));
            filled.push_back(index);
        });
    }
    void TearDown() override { Scenes::shutDown(); }

    std::vector<int> takeFilled() { return std::exchange(filled, {}); }
    std::size_t cells() const { return list->object().find("Viewport/Content")->children().size(); }

    RecycleView* list = nullptr;
    std::vector<int> filled;
};
INSTANTIATE_TEST_SUITE_P(BothWays, RecycleViewTest,
    testing::Values(RecycleView::E_Direction::Vertical, RecycleView::E_Direction::Horizontal));

using Entries = std::vector<int>;

// Cells start 55 apart, so a view of 300 shows those at 0 to 275, which are entries 0 to 5; the
// next would start at 330. Had the cells of the first two places been kept, there would be at
// least twelve by the end, not eight or fewer.
TEST_P(RecycleViewTest, CellsThatLeaveTheViewServeThoseThatComeIn) {
    list->ShowList(30);
    EXPECT_EQ(takeFilled(), (Entries{0, 1, 2, 3, 4, 5}));
    list->GoToCellPos(10);
    EXPECT_EQ(takeFilled(), (Entries{10, 11, 12, 13, 14, 15}));
    EXPECT_FALSE(list->GetCell(1));
    list->GoToCellPos(29);
    EXPECT_EQ(takeFilled().back(), 29);
    EXPECT_LE(cells(), 8u);
}

TEST_P(RecycleViewTest, OnlyAnotherLengthScrollsBackToTheStart) {
    list->ShowList(30);
    list->GoToCellPos(10);
    // Drops the notes of the scrolling, so that the next ones come from ShowList alone.
    takeFilled();
    // The same length fills the cells again where the list stands, from entry 10 on. Length 29
    // goes back to entry 0, and length 0 leaves no cell.
    list->ShowList(30);
    EXPECT_EQ(takeFilled().front(), 10);
    list->ShowList(29);
    EXPECT_EQ(takeFilled(), (Entries{0, 1, 2, 3, 4, 5}));
    list->ShowList(0);
    EXPECT_TRUE(takeFilled().empty());
    EXPECT_FALSE(list->GetCell(1));
}

TEST_P(RecycleViewTest, SingleEntriesAreCountedFromOne) {
    list->ShowList(30);
    list->GoToCellPos(10);
    list->GoToOneLine();
    takeFilled();
    // Number 1 is entry 0 and number 6 is entry 5, both in view. Number 7 is entry 6, just out of
    // view, and 0 and 31 lie outside the 30 entries; these three are ignored.
    for (const int number : {0, 1, 6, 7, 31}) list->UpdateCell(number);
    EXPECT_EQ(takeFilled(), (Entries{0, 5})) << "only those in view";
}
