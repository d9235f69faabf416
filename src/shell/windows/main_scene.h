#pragma once

// The tabs of the main scene.
enum class ETabEnum { tabShop = 1, tapEquip, tapGate, tapChallenge, tapQiling, tapFabao };

// What the challenge tab opens by itself.
enum class eChallengeSubWindow { None, ZhuXian, YaoWu, WordBoss };

// Where the main scene opens when one comes back to it.
namespace MainScene {

inline ETabEnum chooseTab = ETabEnum::tapGate;
inline eChallengeSubWindow subWindow = eChallengeSubWindow::None;

}
