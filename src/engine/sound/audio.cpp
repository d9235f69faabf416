#include "engine/sound/audio.h"

#include "engine/files/files.h"
#include "engine/log.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <array>
#include <map>

static constexpr int voiceCount = 48;

static struct {
    bool open = false, mute = false;
    float volume = 1;
    std::map<std::string, Mix_Chunk*, std::less<>> sounds;
    std::array<unsigned, voiceCount> turns{}; // counts the plays of each voice
    std::array<float, voiceCount> volumes{};
} mixer;

static Mix_Chunk* load(std::string_view name) {
    if (!mixer.open || name.empty()) return nullptr;
    if (const auto known = mixer.sounds.find(name); known != mixer.sounds.end()) return known->second;
    const auto bytes = Files::readGame("sound/" + std::string(name) + ".ogg");
    Mix_Chunk* chunk = nullptr;
    if (bytes) chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes->data(), int(bytes->size())), 1);
    if (!chunk) logWarning("no sound " + std::string(name) + (bytes ? ": " + std::string(Mix_GetError()) : ""));
    return mixer.sounds[std::string(name)] = chunk;
}

static void applyVolumeTo(int voice) {
    Mix_Volume(voice, mixer.mute ? 0 : int(mixer.volumes[std::size_t(voice)] * mixer.volume * MIX_MAX_VOLUME + 0.5f));
}

// The voice that plays now, or -1 when all are busy.
static int start(Mix_Chunk* chunk, float volume, int loops, float fadeSeconds) {
    const int voice = chunk ? Mix_GroupAvailable(-1) : -1;
    if (voice < 0) return -1;
    ++mixer.turns[std::size_t(voice)];
    mixer.volumes[std::size_t(voice)] = volume;
    applyVolumeTo(voice);
    if (fadeSeconds > 0) return Mix_FadeInChannel(voice, chunk, loops, int(fadeSeconds * 1000));
    return Mix_PlayChannel(voice, chunk, loops);
}

namespace Audio {

void open(bool silent) {
    if (mixer.open) return;
    if (silent) SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudio(48000, MIX_DEFAULT_FORMAT, 2, 1024) != 0)
        return logWarning("there is no sound: " + std::string(SDL_GetError()));
    Mix_AllocateChannels(voiceCount);
    mixer.open = true;
}

void close() {
    if (!std::exchange(mixer.open, false)) return;
    Mix_HaltChannel(-1);
    for (const auto& [name, chunk] : mixer.sounds) Mix_FreeChunk(chunk);
    mixer.sounds.clear();
    Mix_CloseAudio();
}

void setVolume(float volume) {
    mixer.volume = std::clamp(volume, 0.f, 1.f);
    for (int voice = 0; mixer.open && voice < voiceCount; ++voice) applyVolumeTo(voice);
}

void setMute(bool mute) {
    mixer.mute = mute;
    setVolume(mixer.volume);
}

bool has(std::string_view sound) { return Files::gameHas("sound/" + std::string(sound) + ".ogg"); }

}

void AudioSource::playOnce(std::string_view sound, float volume) {
    if (!isMuted) start(load(sound), volume * loudness, 0, 0);
}

void AudioSource::play(float fadeSeconds) {
    stop();
    voice = start(load(clip), isMuted ? 0 : loudness, loops ? -1 : 0, fadeSeconds);
    if (voice >= 0) turn = mixer.turns[std::size_t(voice)];
}

bool AudioSource::playing() const {
    return mixer.open && voice >= 0 && mixer.turns[std::size_t(voice)] == turn && Mix_Playing(voice);
}

void AudioSource::stop(float fadeSeconds) {
    if (!playing()) return;
    if (fadeSeconds > 0)
        Mix_FadeOutChannel(voice, int(fadeSeconds * 1000));
    else
        Mix_HaltChannel(voice);
    voice = -1;
}

void AudioSource::applyVolume() const {
    if (!playing()) return;
    mixer.volumes[std::size_t(voice)] = isMuted ? 0 : loudness;
    applyVolumeTo(voice);
}

void AudioSource::setVolume(float volume) {
    loudness = std::clamp(volume, 0.f, 1.f);
    applyVolume();
}

void AudioSource::setMute(bool mute) {
    isMuted = mute;
    applyVolume();
}
