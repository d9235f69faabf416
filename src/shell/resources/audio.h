#pragma once

#include "engine/scene/object.h"
#include "engine/sound/audio.h"
#include "shell/resources/audio_type.h"

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// The player's two switches: 0 sounds, 1 is mute. They are kept from one run to the next.
namespace SharedStaticAudioControl {

void load(); // when the process starts
int GetSoundMute();
int GetMusicMute();
void SetSoundMute(int mute);
// A window that silences the music only while it is open does not store it.
void SetMusicMute(int mute, bool bSave);

}

// Short sounds and music of windows.
class UIAudioManager : public Component {
public:
    static inline Handle<UIAudioManager> pInit;

    static void PlayUISound(std::string_view name);
    static void PlayUIMusic(std::string_view name);
    static void StopUIMusic(std::string_view name);

protected:
    void created() override;
    AudioSource* audioSource = nullptr;
};

// The music of a scene: one of its clips by chance. Muted music plays on silently.
class BackgroundMusicControl : public Component {
public:
    std::vector<std::string> musicClips;

    static void addToScene(std::vector<std::string> musicClips); // on an object "Music"

protected:
    void shown() override;
    void frame() override;

private:
    void applyMute();

    AudioSource* audioSource = nullptr;
    int mute = 0, speedCount = 0;
};

// The battle's sounds, by skill type or dropped item. One type sounds at most ten times a second.
class AudioManager : public Component {
public:
    void PlaySkillSound(int skillType) { play(eAudioType::PlaySkill, skillType); }
    void PlayBeAttackSound(int skillType);
    void PlayDropItemSound(int itemType) { play(eAudioType::DropItem, itemType); }
    void PlayPutupItemSound(int itemType) { play(eAudioType::PutupItem, itemType); }

protected:
    void created() override;
    void frame() override;

private:
    struct Clip {
        std::string sound;
        float volumeScale = 1;
    };
    struct Category {
        std::map<int, Clip> clips;
        std::map<int, int> counts; // plays of each type since the last clearing
        float time = 0;
    };

    void play(eAudioType kind, int type);
    Category& category(eAudioType kind) { return categories[std::size_t(kind) - 1]; }

    std::array<Category, 4> categories;
    std::map<std::string, double> lastBegun; // of each sound, in real seconds
    AudioSource* audioSource = nullptr;
};
