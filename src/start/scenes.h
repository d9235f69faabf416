#pragma once

// Says how the scenes before and around the battle are built: "UpdateRes", "1Login" and "2Main".
void defineScenes();
