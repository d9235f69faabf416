#pragma once

#include "engine/scene/object.h"

#include <string>
#include <string_view>

// Sounds are the files of assets/sound, named without ending. A missing one is logged once and stays silent.
namespace Audio {

void open(bool silent); // silent: nothing is heard, everything else goes on
void close();
void setVolume(float volume); // of everything
void setMute(bool mute);
bool has(std::string_view sound);

}

// A place that sounds come from: short ones that overlap, and one long one, such as music.
class AudioSource : public Copied<AudioSource> {
public:
    void playOnce(std::string_view sound, float volume = 1);

    std::string clip; // the long one
    bool loops = false;
    void play(float fadeSeconds = 0); // from its start
    void stop(float fadeSeconds = 0);
    bool playing() const; // a muted source plays on silently

    float volume() const { return loudness; }
    void setVolume(float volume);
    bool muted() const { return isMuted; }
    void setMute(bool mute);

protected:
    void destroyed() override { stop(); }

private:
    void applyVolume() const;

    float loudness = 1;
    bool isMuted = false;
    int voice = -1;
    unsigned turn = 0; // which play of that voice is ours
};
