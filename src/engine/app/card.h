#pragma once

#include "engine/draw/picture.h"

#include <vector>

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

// Draws with a graphics card: one call a batch. Pages are copied to it and renewed where they change.
class Card {
public:
    // False when there is none, or only a slow imitation: `rasterize` is faster than that.
    bool open(SDL_Window* window, bool evenImitated);
    void close();
    explicit operator bool() const { return renderer; }

    void show(const Picture& picture); // with the display's next refresh
    bool read(const Picture& picture, const Surface& into);
    void forget(); // the system has taken the textures

private:
    void draw(const Picture& picture);
    SDL_Texture* texture(int page);

    SDL_Renderer* renderer = nullptr;
    std::vector<SDL_Texture*> textures; // by page
    std::vector<int> corners;           // in which order those of quads make triangles
};
