/*
 * Draws the same scene twice, once by the graphics card and once in memory, and compares the two
 * pictures byte by byte. pixels() reopens the screen in the wanted mode, saves a PNG and reads it
 * back; on failure it returns nothing, which the size checks in compare() report.
 */
#include "signed_in_play.h"

#include "engine/app/screen.h"
#include "services/fights/fight_proxy.h"
#include "shell/windows/level_manager.h"

#include <SDL_image.h>
#include <cstdlib>

using namespace Driver;

// Nearly every player's pictures come from a graphics card, all other tests' from the rasteriser.
class GraphicsCard : public MainScenePlay {
protected:
    void SetUp() override {
        if (!std::getenv("TEST_CARD")) GTEST_SKIP() << "it opens a window: TEST_CARD=1 asks for that";
        MainScenePlay::SetUp();
    }

    static std::vector<std::uint8_t> pixels(const std::string& name, bool byCard) {
        const std::string file = testing::TempDir() + name + (byCard ? "_card.png" : "_memory.png");
        if (!Screen::open({.hidden = !byCard, .pixelsForPictures = true, .needsCard = byCard})) return {};
        Screen::draw();
        SDL_Surface* image = Screen::savePng(file) ? IMG_Load(file.c_str()) : nullptr;
        if (!image) return {};
        const auto* first = static_cast<const std::uint8_t*>(image->pixels);
        std::vector<std::uint8_t> bytes(first, first + image->h * image->pitch);
        SDL_FreeSurface(image);
        return bytes;
    }

    // They round differently, and may differ on a pixel that an edge cuts in the middle.
    static void compare(const std::string& name) {
        // No pass() comes between the two drawings, so both show the same moment of the game.
        const auto card = pixels(name, true), memory = pixels(name, false);
        ASSERT_EQ(card.size(), 540u * 1200 * 4);
        ASSERT_EQ(memory.size(), card.size());
        std::size_t apart = 0;
        for (std::size_t i = 0; i < card.size(); ++i) apart += std::abs(card[i] - memory[i]) > 16;
        // The picture has 540 * 1200 * 4 = 2592000 bytes, so fewer than 5184 of them may be apart
        // by more than 16.
        EXPECT_LT(apart, card.size() / 500) << name;
    }
};

TEST_F(GraphicsCard, DrawsWhatTheRasteriserDraws) {
    compare("main_screen");
    FightProxy::Instance().StartFight(110011001, 0, E_FightModel::MainPlot);
    LevelManager::pInit->toBattle();
    wait("UI_BattleMainWindow/Panel");
    pass(6);
    compare("fight");
}
