/*
 * Plays the sounds of windows, scenes and battles, each through an audio source on the component's
 * own object. Window sounds and music ask the mute switches at the moment of playing, while scene
 * music looks at its switch again and again and mutes its source. Battle sounds are read from a
 * text file into one category per kind, and play() thins them out by two limits: a count for each
 * type and a shortest gap for each sound.
 */
#include "shell/resources/audio.h"

#include "core/log_helper.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/files/files.h"

#include <sstream>

namespace SharedStaticAudioControl {

static int soundMute = 0, musicMute = 0;

void load() {
    musicMute = Preferences::getInt("QOMRT_musicMute");
    soundMute = Preferences::getInt("QOMRT_soundMute");
}

int GetSoundMute() { return soundMute; }
int GetMusicMute() { return musicMute; }

void SetSoundMute(int mute) {
    soundMute = mute;
    Preferences::set("QOMRT_soundMute", mute);
}

void SetMusicMute(int mute, bool bSave) {
    musicMute = mute;
    if (bSave) Preferences::set("QOMRT_musicMute", mute);
}

}

static AudioSource* sourceOf(Object& object) {
    AudioSource* source = object.get<AudioSource>();
    return source ? source : object.add<AudioSource>();
}

void UIAudioManager::created() {
    // Set before pInit, because the static methods use the source as soon as pInit is there.
    audioSource = sourceOf(object());
    pInit = this;
}

void UIAudioManager::PlayUISound(std::string_view name) {
    if (pInit && !SharedStaticAudioControl::GetSoundMute()) pInit->audioSource->playOnce(name);
}

void UIAudioManager::PlayUIMusic(std::string_view name) {
    // Music is not replaced: while the source is playing, a call with another name does nothing.
    if (!pInit || SharedStaticAudioControl::GetMusicMute() || pInit->audioSource->playing() || !Audio::has(name))
        return;
    pInit->audioSource->clip = name;
    pInit->audioSource->play();
}

void UIAudioManager::StopUIMusic(std::string_view name) {
    if (pInit && Audio::has(name)) pInit->audioSource->stop();
}

void BackgroundMusicControl::addToScene(std::vector<std::string> musicClips) {
    Object* player = Object::create("Music");
    // Kept inactive until the clips are in place, since shown() picks one of them and gives up if
    // there are none.
    player->setActive(false);
    player->add<BackgroundMusicControl>()->musicClips = std::move(musicClips);
    player->setActive(true);
}

void BackgroundMusicControl::applyMute() {
    mute = SharedStaticAudioControl::GetMusicMute();
    audioSource->setMute(mute);
}

void BackgroundMusicControl::shown() {
    audioSource = sourceOf(object());
    applyMute();
    if (musicClips.empty()) return;
    audioSource->clip = Chance::oneOf(musicClips);
    audioSource->loops = true;
    audioSource->play();
}

void BackgroundMusicControl::frame() {
    // The switch is read on every tenth frame, about six times a second at 60 frames, so a change
    // is heard after a short delay.
    if (++speedCount % 10 == 0 && mute != SharedStaticAudioControl::GetMusicMute()) applyMute();
}

// Lines of "texts/battle_sounds.txt": kind, type, sound, volume.
void AudioManager::created() {
    audioSource = sourceOf(object());
    audioSource->setVolume(0.5f); // a crowd of them must leave the music to be heard
    static const std::map<std::string, eAudioType, std::less<>> kinds{{"skill", eAudioType::PlaySkill},
        {"hit", eAudioType::BeAttack}, {"drop", eAudioType::DropItem}, {"pick", eAudioType::PutupItem}};
    std::istringstream lines(Files::readGame("texts/battle_sounds.txt").value_or(""));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string kind;
        int type;
        Clip clip;
        if (!(words >> kind) || kind.starts_with('#')) continue;
        const auto known = kinds.find(kind);
        if (known == kinds.end() || !(words >> type >> clip.sound)) {
            LogHelper::LogError("texts/battle_sounds.txt: not a sound: " + line);
            continue;
        }
        words >> clip.volumeScale;
        // The volume may be left out. A failed read can also set the number to 0, so 1 is put
        // back.
        if (words.fail()) clip.volumeScale = 1;
        // emplace keeps the first line for a type; a later one with the same kind and type is
        // ignored.
        category(known->second).clips.emplace(type, clip);
    }
}

void AudioManager::PlayBeAttackSound(int skillType) {
    // Type 0 is the common hit sound for skills without one of their own.
    const bool hasOwn = category(eAudioType::BeAttack).clips.count(skillType);
    play(eAudioType::BeAttack, hasOwn ? skillType : 0);
}

void AudioManager::play(eAudioType kind, int type) {
    Category& sounds = category(kind);
    const auto clip = sounds.clips.find(type);
    if (clip == sounds.clips.end()) return;
    int& count = sounds.counts[type];
    if (++count > 10) return;
    // The second play of a type starts a second of game time for the whole kind, unless one is
    // running. Plays up to the tenth pass this limit, the eleventh is dropped, and frame() clears
    // the counts when the time is up. Plays that the gap below swallows have been counted too.
    if (count > 1 && sounds.time <= 0) sounds.time = 1;
    // A blow that meets several monsters is heard once: the same sound on itself would only be too loud.
    double& begun = lastBegun.try_emplace(clip->second.sound, -1).first->second;
    if (Clock::sinceStart() - begun < 0.03) return;
    begun = Clock::sinceStart();
    audioSource->playOnce(clip->second.sound, clip->second.volumeScale);
}

void AudioManager::frame() {
    for (Category& sounds : categories) {
        if (sounds.time <= 0) continue;
        sounds.time -= Clock::gameDelta();
        if (sounds.time <= 0) sounds.counts.clear();
    }
}
