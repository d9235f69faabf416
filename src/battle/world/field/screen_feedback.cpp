#include "battle/world/battle_world.h"
#include "battle/world/field/traps.h"
#include "battle/world/field/view.h"
#include "battle/world/hero/hero.h"
#include "battle/world/requests.h"
#include "battle/world/shared_data.h"
#include "engine/scene/scene.h"
#include "engine/world/schedule.h"
#include "shell/resources/audio.h"

// What leaves the battle world for the player's ears, and the pointers at the screen's edge.

static void playSounds(Step& step) {
    static Handle<AudioManager> player;
    if (!BattleSharedData::bBattle) return;
    if (!player) {
        const auto players = Scenes::all<AudioManager>();
        if (players.empty()) return;
        player = players.front();
    }
    auto& requests = *step.world.find<Buffer<AudioDataRequest>>();
    for (const AudioDataRequest& request : requests) {
        if (SharedStaticAudioControl::GetSoundMute()) break;
        switch (request.audioType) {
        case eAudioType::PlaySkill:
            player->PlaySkillSound(int(request.skill));
            break;
        case eAudioType::BeAttack:
            player->PlayBeAttackSound(int(request.skill));
            break;
        case eAudioType::DropItem:
            player->PlayDropItemSound(int(request.itemType));
            break;
        case eAudioType::PutupItem:
            player->PlayPutupItemSound(int(request.itemType));
            break;
        default:
            break;
        }
    }
    requests.clear();
}

static void pointOut(Step& step) {
    if (!boxTips) return;
    boxTips->HideAll();
    const auto& camera = step.world.one<MainCameraData>();
    const Vec3 hero = playerAttribute.pos;
    int index = 0;
    step.world.each([&](const SceenTipData& tip, const Transform& place) {
        if (!camera.InScreen(place.position))
            boxTips->Show(index++, tip.type, tip.iconID, unit(place.position - hero), place.position);
    });
    step.world.each([&](const EndWaveJiGuanTag&, const Transform& place) {
        if (!camera.InScreen(place.position)) boxTips->ShowEndWave(place.position, unit(place.position - hero));
    });
}

void addScreenFeedback(Schedule& schedule) {
    schedule.add(Schedule::Presentation, "AudioSystem", playSounds).needs<Buffer<AudioDataRequest>>();
    schedule.add(Schedule::Presentation, "SceenTipSystem", pointOut).needs<PlayerData, MainCameraData>();
}
