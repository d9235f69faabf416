#pragma once

#include "engine/scene/object.h"

#include <functional>
#include <string>
#include <string_view>

// Sounds are the files of assets/sound, named without ending. A missing one is logged once and stays silent.
namespace Audio {

void open(bool silent); // silent: nothing is heard, everything else goes on
void close();
void setVolume(float volume); // of everything
void setMute(bool mute);
void setPaused(bool paused); // all sounds wait
bool has(std::string_view sound);
void listen(std::function<void(std::string_view sound)> ear); // for tests: hears of each sound that is begun

}

// A place that sounds come from: short ones that overlap, and one long one.
//
// A long one that loops is music. It is decoded while it plays and needs none of the voices that all other sounds
// share; there is one tune at a time, that of the source that began last.
class AudioSource : public Copied<AudioSource> {
public:
    void playOnce(std::string_view sound, float volume = 1);

    std::string clip; // the long one
    bool loops = false;
    void play(float fadeSeconds = 0); // from its start
    void stop(float fadeSeconds = 0); // all that it plays
    bool playing() const;             // anything; a muted source plays on silently

    float volume() const { return loudness; }
    void setVolume(float volume);
    bool muted() const { return isMuted; }
    void setMute(bool mute);

protected:
    void hidden() override { stop(); }

private:
    void begin(std::string_view sound, float volume, float fadeSeconds);

    float loudness = 1;
    bool isMuted = false;
};
