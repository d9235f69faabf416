// Turns drawings into pages of sprites; README.md tells what comes out.
//
//     draw_sprites FOLDER windows NAME DRAWING...          small drawings together, once for each density
//     draw_sprites FOLDER field NAME DRAWING...            the same for the battle, where things are small: drawn once
//     draw_sprites FOLDER picture NAME DRAWING             one drawing as a page of its own
//     draw_sprites FOLDER actor NAME DRAWING PALETTES      the moves of an actor in all its colours
//     draw_sprites FOLDER index NAME...                    joins what the others left into the index
//
// The first four leave their part of the index in NAME.txt and NAME_hd.txt.

#include "drawing.h"
#include "moves.h"
#include "pages.h"
#include "palettes.h"

#include <cmath>
#include <fstream>
#include <iostream>
#include <set>
#include <sstream>
#include <stdexcept>

using namespace Art;

using std::filesystem::path;

static void write(const path& file, const std::string& text) {
    std::ofstream out(file);
    out << text;
    if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
}

// What goes wrong with a drawing tells which one it was.
template<class Work> static auto with(const path& file, Work work) {
    try {
        return work(Drawing::load(file));
    } catch (const std::exception& fault) {
        throw std::runtime_error(file.string() + ": " + fault.what());
    }
}

static Sprite standing(const Drawing& drawing, double density) {
    const int frames = drawing.frames();
    const double width = drawing.width / frames;
    Sprite sprite{drawing.name, {}, width, drawing.height, drawing.slice};
    for (int frame = 0; frame < frames; frame++)
        sprite.frames.push_back(render(drawing.text, {frame * width, 0, width, drawing.height},
            int(std::lround(width * density)), int(std::lround(drawing.height * density))));
    return sprite;
}

static std::string sheet(const path& folder, const std::string& name, const std::vector<path>& files, double density) {
    std::vector<Sprite> sprites;
    for (const path& file : files)
        sprites.push_back(with(file, [&](const Drawing& drawing) { return standing(drawing, density); }));
    return writePages(folder, name, std::move(sprites));
}

static std::string picture(const path& folder, const path& file) {
    return with(file, [&](const Drawing& drawing) { return writePicture(folder, standing(drawing, 1)); });
}

static std::string actor(const path& folder, const path& file, const path& palettes) {
    return with(file, [&](const Drawing& drawing) {
        std::string lines = writePages(folder, drawing.name, moves(drawing), true);
        for (const Drawing& other : recoloured(drawing, palettes))
            lines += writePages(folder, other.name, moves(other), true);
        return lines;
    });
}

static std::string joined(const path& folder, const std::vector<path>& names, const std::string& suffix) {
    std::string index;
    std::set<std::string> sprites;
    for (const path& name : names) {
        std::ifstream part(folder / (name.string() + suffix));
        for (std::string line; std::getline(part, line); index += line + '\n') {
            std::istringstream words(line);
            std::string kind, sprite;
            words >> kind >> sprite;
            if (kind == "sprite" && !sprites.insert(sprite).second)
                throw std::runtime_error("two drawings are called " + sprite);
        }
    }
    return index;
}

int main(int count, char** arguments) {
    if (count < 4) {
        std::cerr << "draw_sprites FOLDER windows|field|picture|actor|index NAME...\n";
        return 2;
    }
    const path folder = arguments[1];
    const std::string kind = arguments[2], name = arguments[3];
    const std::vector<path> files(arguments + 4, arguments + count);
    try {
        if (kind == "index") {
            const std::vector<path> names(arguments + 3, arguments + count);
            write(folder / "index.txt", joined(folder, names, ".txt"));
            write(folder / "index_hd.txt", joined(folder, names, "_hd.txt"));
        } else if (kind == "windows") {
            write(folder / (name + ".txt"), sheet(folder, name, files, 1));
            write(folder / (name + "_hd.txt"), sheet(folder, name + "_hd", files, 2));
        } else {
            std::string lines;
            if (kind == "field") lines = sheet(folder, name, files, 1);
            if (kind == "picture") lines = picture(folder, files.at(0));
            if (kind == "actor") lines = actor(folder, files.at(0), files.at(1));
            write(folder / (name + ".txt"), lines);
            write(folder / (name + "_hd.txt"), lines);
        }
    } catch (const std::exception& fault) {
        std::cerr << fault.what() << '\n';
        return 1;
    }
}
