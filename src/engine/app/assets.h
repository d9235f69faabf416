#pragma once

// Sprites and fonts of the game folder, fit for the screen as it is now. Unless one was named, the game folder is
// "assets" beside the program.
namespace Assets {

bool open();

}
