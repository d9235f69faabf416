#pragma once

// Sprites and fonts of the game folder, fit for the screen as it is now.
namespace Assets {

bool open();

}
