#pragma once

#include "engine/scene/action.h"
#include "engine/widgets/graphic.h"

#include <vector>

// Sparks, petals, coins: a small emitter. It starts anew whenever it is shown.
//
// Its particles begin anywhere in its rectangle. All times in seconds, lengths in canvas units, angles in degrees
// counter-clockwise from the right.
class Particles : public Copied<Particles, Graphic> {
public:
    struct Range {
        float least, most;
    };

    std::string sprite;
    float rate = 20;   // a second
    int burst = 0;     // so many at once, at the start of each round
    float seconds = 1; // a round; `rate` rests when it is over, unless it `loops`
    bool loops = false;
    Range life{0.5f, 1}, speed{100, 200}, way{0, 360}, length{30, 40}, spin{0, 0};
    Vec2 pull;              // speed gained a second, mostly downwards
    float growsTo = 1;      // times its length, at its end
    float fadesFrom = 0.5f; // of its life; 1 never fades
    Color colorAtEnd = white;
    bool realTime = false;

    Particles() { takesHits = false; }
    void restart();
    bool over() const { return age >= seconds && !loops && particles.empty(); }

    void draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool grey) override;

protected:
    void shown() override { restart(); }
    void frame() override;

private:
    struct Particle {
        Vec2 at, speed;
        float age, life, length, angle, spin;
    };
    void emit(const Box& box);

    std::vector<Particle> particles;
    float age = 0, due = 0;
    bool hasBegun = false;
};

// Runs through the frames of its image's sprite. It starts anew whenever it is shown.
class Strip : public Copied<Strip> {
public:
    float framesPerSecond = 12;
    bool loops = false; // or stays on its last frame
    bool realTime = false;
    Action<> ended;

    void restart() { age = 0; }

protected:
    void shown() override;
    void frame() override;

private:
    float age = 0;
};
