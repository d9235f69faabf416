#include "engine/app/card.h"

#include <cstddef>
#include <string_view>

#include <SDL.h>

// Vertices go to the card as they are.
static_assert(sizeof(Vertex) == sizeof(SDL_Vertex) && offsetof(Vertex, color) == offsetof(SDL_Vertex, color) &&
    offsetof(Vertex, uv) == offsetof(SDL_Vertex, tex_coord));

static bool isImitation(SDL_Renderer* renderer) {
    SDL_RendererInfo info;
    if (SDL_GetRendererInfo(renderer, &info) != 0 || info.flags & SDL_RENDERER_SOFTWARE) return true;
    if (!std::string_view(info.name).starts_with("opengl")) return false;
    using GetString = const unsigned char* (*)(unsigned);
    constexpr unsigned rendererName = 0x1f01;
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    const auto* text = getString ? reinterpret_cast<const char*>(getString(rendererName)) : nullptr;
    const std::string_view name = text ? text : "";
    for (const char* imitation : {"llvmpipe", "softpipe", "SwiftShader", "Software"})
        if (name.find(imitation) != name.npos) return true;
    return false;
}

bool Card::open(SDL_Window* window, bool evenImitated) {
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (renderer && !evenImitated && isImitation(renderer)) close();
    return renderer;
}

void Card::close() {
    if (renderer) SDL_DestroyRenderer(renderer); // with its textures
    renderer = nullptr;
    textures.clear();
}

void Card::forget() {
    for (SDL_Texture* texture : textures)
        if (texture) SDL_DestroyTexture(texture);
    textures.clear();
}

SDL_Texture* Card::texture(int number) {
    if (number >= int(textures.size())) textures.resize(std::size_t(number) + 1);
    SDL_Texture*& texture = textures[number];
    Page& page = Pages::get(number);
    if (!texture) {
        texture =
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, page.width, page.height);
        const SDL_BlendMode multiplied =
            SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
        SDL_SetTextureBlendMode(texture, multiplied);
        page.changed = {0, 0, page.width, page.height};
    }
    if (const PixelBox& box = page.changed; !box.empty()) {
        const SDL_Rect part{box.left, box.top, box.width(), box.height()};
        SDL_UpdateTexture(texture, &part, page.at(box.left, box.top), page.width * 4);
        page.changed = {};
    }
    return texture;
}

void Card::draw(const Picture& picture) {
    for (int first = int(corners.size()) / 6 * 4; first < int(picture.quads.size()) * 4; first += 4)
        corners.insert(corners.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    for (const Batch& batch : picture.batches) {
        const auto* vertices = reinterpret_cast<const SDL_Vertex*>(&picture.quads[batch.first]);
        const int quads = batch.end - batch.first;
        SDL_RenderGeometry(renderer, texture(batch.page), vertices, quads * 4, corners.data(), quads * 6);
    }
}

void Card::show(const Picture& picture) {
    draw(picture);
    SDL_RenderPresent(renderer);
}

// What has been shown is gone from the card, so it is drawn once more.
bool Card::read(const Picture& picture, const Surface& into) {
    draw(picture);
    return SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, into.pixels, into.pitch * 4) == 0;
}
