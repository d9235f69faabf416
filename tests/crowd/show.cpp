#include "show.h"

#include "engine/app/assets.h"
#include "engine/app/screen.h"

#include <algorithm>
#include <vector>

#include <SDL.h>

static constexpr float unitsAcross = 120; // canvas units a world unit: the canvas shows 9 by 20

static void drawGround(Painter& painter) {
    const Sprite& grass = Sprites::get("ground_grass");
    for (float x = -540; x < 540; x += grass.size.x)
        for (float y = -1200; y < 1200; y += grass.size.y) painter.sprite(grass, {}, {{x, y}, Vec2{x, y} + grass.size});
}

// A figure stands on its place, which is at the middle of its feet.
static void drawFigure(Painter& painter, const Sprite& sprite, const Transform& place, float size, SpriteLook look) {
    const float facing = place.rotation.right().x < 0 ? -1.0f : 1.0f;
    const Placing placing = Placing::of(place.position.xy() * unitsAcross, 0, Vec2{facing, 1} * (size * unitsAcross));
    painter.sprite(sprite, placing, {{-0.5f, -0.3f}, {0.5f, 0.7f}}, look);
}

static void drawBattle(World& world, Painter& painter) {
    static const Sprite* kinds[] = {&Sprites::get("demon_frog_run"), &Sprites::get("demon_mushroom_run"),
        &Sprites::get("demon_boar_run"), &Sprites::get("demon_bat_run")};
    const Sprite &heroSprite = Sprites::get("hero_run"), &sword = Sprites::get("flying_sword");
    drawGround(painter);

    struct Figure {
        float depth;
        const Transform* place;
        const Demon* demon; // the hero is none
        bool hit;
    };
    std::vector<Figure> figures;
    const auto add = [&](const Transform& place, const Demon* demon, bool hit) {
        if (std::abs(place.position.x) < 5.2f && std::abs(place.position.y) < 11)
            figures.push_back({place.position.z, &place, demon, hit});
    };
    world.each([&](const Transform& place, const Demon& demon, const Flash* flash) { add(place, &demon, flash); });
    world.each([&](const Transform& place, const Hero&) { add(place, nullptr, false); });
    std::stable_sort(
        figures.begin(), figures.end(), [](const Figure& a, const Figure& b) { return a.depth > b.depth; });

    for (const Figure& figure : figures) {
        SpriteLook look;
        look.frame = int(world.time * 12 + figure.place->position.x) & 7;
        if (figure.hit) look.color = {255, 130, 130, 255};
        if (figure.demon)
            drawFigure(painter, *kinds[figure.demon->kind], *figure.place, 0.95f, look);
        else
            drawFigure(painter, heroSprite, *figure.place, 1.5f, look);
    }
    world.each([&](const Transform& place, const Bullet&) {
        const Vec2 half = sword.size * (0.5f * 0.6f / sword.size.x);
        painter.sprite(sword,
            Placing::of(place.position.xy() * unitsAcross, angleOf(place.rotation.right()), {unitsAcross, unitsAcross}),
            {-half, half});
    });
}

static bool closed() {
    for (SDL_Event event; SDL_PollEvent(&event);)
        if (event.type == SDL_QUIT) return true;
    return false;
}

int showCrowd(CrowdBattle& battle, float seconds, const std::string& picture) {
    const bool hidden = !picture.empty();
    if (!Screen::open({.hidden = hidden, .title = "crowd"}) || !Assets::open()) return 1;
    Screen::add([&](Painter& painter) { drawBattle(battle.world, painter); });
    if (hidden) {
        while (battle.world.time < seconds) battle.tick();
        Screen::draw();
        return Screen::savePng(picture) ? 0 : 1;
    }
    const Uint64 start = SDL_GetTicks64();
    while (!closed()) {
        const double now = double(SDL_GetTicks64() - start) / 1000;
        for (int i = 0; i < 5 && battle.world.time < now; ++i) battle.tick();
        Screen::draw();
    }
    return 0;
}
