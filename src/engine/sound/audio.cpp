/*
 * Plays sounds through SDL_mixer: short ones on a fixed set of voices, looping ones as the single
 * music stream. `AudioSource` asks for a sound, `load` fetches and keeps its decoded chunk, and
 * the voice taken remembers its source and volume. From these `levelOf` works out the loudness
 * again whenever a volume or mute changes. One `mixer` holds all this state; while it is not open,
 * nothing is loaded or played, but settings and the listener are still kept.
 */
#include "engine/sound/audio.h"

#include "engine/files/files.h"
#include "engine/log.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <array>
#include <map>

static constexpr int voiceCount = 48;

namespace {

struct Voice {
    Handle<AudioSource> source;
    float volume = 1;
};

struct Tune {
    Handle<AudioSource> source;
    std::string bytes; // the decoder reads them as long as it plays
    Mix_Music* stream = nullptr;
};

struct {
    bool open = false, mute = false;
    float volume = 1;
    std::map<std::string, Mix_Chunk*, std::less<>> sounds;
    std::array<Voice, voiceCount> voices;
    Tune tune;
    std::function<void(std::string_view)> ear;
} mixer;

}

static std::string fileOf(std::string_view sound) { return "sound/" + std::string(sound) + ".ogg"; }
// The bytes are not copied, so they must outlive the reader. A chunk is decoded in full while
// loading, hence a local string will do in `load`; music needs `Tune::bytes`.
static SDL_RWops* reader(const std::string& bytes) { return SDL_RWFromConstMem(bytes.data(), int(bytes.size())); }
static int millis(float seconds) { return int(seconds * 1000); }

static Mix_Chunk* load(std::string_view name) {
    if (!mixer.open || name.empty()) return nullptr;
    if (const auto known = mixer.sounds.find(name); known != mixer.sounds.end()) return known->second;
    const auto bytes = Files::readGame(fileOf(name));
    Mix_Chunk* chunk = bytes ? Mix_LoadWAV_RW(reader(*bytes), 1) : nullptr;
    if (!chunk) logWarning("no sound " + std::string(name) + (bytes ? ": " + std::string(Mix_GetError()) : ""));
    // A failure is stored as null too, so that a missing sound is looked for and logged only once.
    return mixer.sounds[std::string(name)] = chunk;
}

static int levelOf(const Handle<AudioSource>& source, float volume) {
    if (mixer.mute || !source || source->muted()) return 0;
    // Adding 0.5 rounds to the nearest step. With MIX_MAX_VOLUME at 128, a sound at 0.5 from a
    // source at 0.5 under full volume gets 32.
    return int(volume * source->volume() * mixer.volume * MIX_MAX_VOLUME + 0.5f);
}

static void applyVolumeTo(int voice) {
    const auto& [source, volume] = mixer.voices[std::size_t(voice)];
    Mix_Volume(voice, levelOf(source, volume));
}

static void applyVolumes() {
    if (!mixer.open) return;
    for (int voice = 0; voice < voiceCount; ++voice) applyVolumeTo(voice);
    Mix_VolumeMusic(levelOf(mixer.tune.source, 1));
}

static void endTune() {
    if (!mixer.tune.stream) return;
    Mix_HaltMusic();
    // The stream goes before the reset below, which drops the bytes it reads from.
    Mix_FreeMusic(mixer.tune.stream);
    mixer.tune = {};
}

static void beginTune(AudioSource& source, float fadeSeconds) {
    if (!mixer.open) return;
    endTune();
    Tune& tune = mixer.tune;
    // Stored in the mixer before the stream is made, because the reader points into this string.
    tune.bytes = Files::readGame(fileOf(source.clip)).value_or("");
    if (!tune.bytes.empty()) tune.stream = Mix_LoadMUS_RW(reader(tune.bytes), 1);
    if (!tune.stream) return logWarning("no sound " + source.clip);
    tune.source = &source;
    // Needs `tune.source` set, and comes before the start so that the music doesn't begin at the
    // level of the tune before it.
    applyVolumes();
    Mix_FadeInMusic(tune.stream, -1, millis(fadeSeconds));
}

namespace Audio {

void open(bool silent) {
    if (mixer.open) return;
    // SDL reads the driver's name when audio is initialised, so this has to come first.
    if (silent) SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudio(48000, MIX_DEFAULT_FORMAT, 2, 1024) != 0)
        return logWarning("there is no sound: " + std::string(SDL_GetError()));
    Mix_AllocateChannels(voiceCount);
    mixer.open = true;
}

void close() {
    if (!std::exchange(mixer.open, false)) return;
    endTune();
    // No voice may still be playing a chunk when the loop below frees it.
    Mix_HaltChannel(-1);
    for (const auto& [name, chunk] : mixer.sounds) Mix_FreeChunk(chunk);
    mixer.sounds.clear();
    Mix_CloseAudio();
}

void setVolume(float volume) {
    mixer.volume = std::clamp(volume, 0.f, 1.f);
    applyVolumes();
}

void setMute(bool mute) {
    mixer.mute = mute;
    applyVolumes();
}

void setPaused(bool paused) {
    if (!mixer.open) return;
    paused ? Mix_Pause(-1) : Mix_Resume(-1);
    paused ? Mix_PauseMusic() : Mix_ResumeMusic();
}

bool has(std::string_view sound) { return Files::gameHas(fileOf(sound)); }
void listen(std::function<void(std::string_view)> ear) { mixer.ear = std::move(ear); }

}

// With all voices busy it is not heard.
void AudioSource::begin(std::string_view sound, float volume, float fadeSeconds) {
    // Told before the sound is looked up, so the listener hears of it even when the file is
    // missing, no voice is free or the mixer is closed.
    if (mixer.ear) mixer.ear(sound);
    Mix_Chunk* chunk = load(sound);
    // Asks for a free voice among all of them; -1 means that there is none.
    const int voice = chunk ? Mix_GroupAvailable(-1) : -1;
    if (voice < 0) return;
    mixer.voices[std::size_t(voice)] = {this, volume};
    applyVolumeTo(voice);
    if (fadeSeconds > 0)
        Mix_FadeInChannel(voice, chunk, 0, millis(fadeSeconds));
    else
        Mix_PlayChannel(voice, chunk, 0);
}

void AudioSource::playOnce(std::string_view sound, float volume) {
    // A muted source doesn't begin short sounds at all, whereas `play` begins at level 0 and can
    // be heard once the mute is lifted.
    if (!isMuted) begin(sound, volume, 0);
}

void AudioSource::play(float fadeSeconds) {
    stop();
    if (!loops) return begin(clip, 1, fadeSeconds);
    if (mixer.ear) mixer.ear(clip);
    beginTune(*this, fadeSeconds);
}

bool AudioSource::playing() const {
    if (!mixer.open) return false;
    // A voice keeps its source after the sound has ended, so the mixer must also be asked whether
    // it still plays.
    for (int voice = 0; voice < voiceCount; ++voice)
        if (mixer.voices[std::size_t(voice)].source == this && Mix_Playing(voice)) return true;
    return mixer.tune.source == this && Mix_PlayingMusic();
}

void AudioSource::stop(float fadeSeconds) {
    if (!mixer.open) return;
    for (int voice = 0; voice < voiceCount; ++voice) {
        if (mixer.voices[std::size_t(voice)].source != this) continue;
        if (fadeSeconds > 0)
            Mix_FadeOutChannel(voice, millis(fadeSeconds));
        else
            Mix_HaltChannel(voice);
    }
    if (mixer.tune.source != this) return;
    if (fadeSeconds > 0)
        Mix_FadeOutMusic(millis(fadeSeconds));
    else
        endTune();
}

void AudioSource::setVolume(float volume) {
    loudness = std::clamp(volume, 0.f, 1.f);
    applyVolumes();
}

void AudioSource::setMute(bool mute) {
    isMuted = mute;
    applyVolumes();
}
