#pragma once

// Says how the scenes are built.
void defineScenes();
