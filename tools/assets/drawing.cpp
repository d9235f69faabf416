/*
 * Reads SVG drawings and turns parts of them into pixels with librsvg and cairo. load takes size
 * and slice from the text by pattern, without parsing the document; render and boxOf parse the
 * text anew on each call. To draw one part, render rewrites the root tag so that the box becomes
 * the whole canvas. Faults are thrown without the file's name, which the caller in main.cpp puts
 * in front.
 */
#include "drawing.h"

#include "engine/files/read_whole.h"

#include <librsvg/rsvg.h>

#include <memory>
#include <regex>
#include <sstream>
#include <stdexcept>

namespace Art {

static std::shared_ptr<RsvgHandle> parse(const std::string& svg) {
    GError* error = nullptr;
    auto* bytes = reinterpret_cast<const guint8*>(svg.data());
    RsvgHandle* handle = rsvg_handle_new_from_data(bytes, svg.size(), &error);
    if (!handle) {
        // The message belongs to the error, so it is copied before the error is freed.
        std::string reason = error->message;
        g_error_free(error);
        throw std::runtime_error(reason);
    }
    // The shared pointer takes over the one reference we hold and gives it back through
    // g_object_unref.
    return {handle, g_object_unref};
}

Drawing Drawing::load(const std::filesystem::path& file) {
    const auto text = Files::readWhole(file);
    if (!text) throw std::runtime_error("cannot be read");

    Drawing drawing{file.stem(), *text};
    std::smatch found;
    // The origin must be 0 0 because frames are cut at multiples of the frame's width, counted
    // from 0.
    static const std::regex size("<svg[^>]* viewBox=\"0 0 ([0-9.]+) ([0-9.]+)\"");
    if (!std::regex_search(drawing.text, found, size)) throw std::runtime_error("has no viewBox that begins at 0 0");
    drawing.width = std::stod(found[1]);
    drawing.height = std::stod(found[2]);

    // A variable of its own, since the match points into the string it searched. Without a line
    // break the whole text counts as the first line.
    const std::string firstLine = drawing.text.substr(0, drawing.text.find('\n'));
    static const std::regex slice("<!-- slice ([0-9]+) -->");
    if (std::regex_search(firstLine, found, slice)) drawing.slice = std::stoi(found[1]);
    return drawing;
}

// The same document, showing another part of its canvas.
static std::string cutTo(const std::string& svg, Box box) {
    const size_t begin = svg.find("<svg"), end = svg.find('>', begin);
    // The old size goes too, or it would compete with the new box. The blank in front keeps
    // stroke-width from matching. The second frame of a 600 by 100 strip gets viewBox="100 0 100
    // 100".
    static const std::regex frame(" (viewBox|width|height)=\"[^\"]*\"");
    std::ostringstream root;
    root << std::regex_replace(svg.substr(begin, end - begin), frame, "") << " viewBox=\"" << box.x << ' ' << box.y
         << ' ' << box.width << ' ' << box.height << "\"";
    return svg.substr(0, begin) + root.str() + svg.substr(end);
}

Pixels render(const std::string& svg, Box box, int width, int height) {
    const auto handle = parse(cutTo(svg, box));
    Pixels picture(width, height);
    auto* bytes = reinterpret_cast<unsigned char*>(picture.data.data());
    // Cairo draws straight into the picture's memory, so the picture must outlive the surface.
    // This format holds colours premultiplied by alpha, and they are returned that way.
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(bytes, CAIRO_FORMAT_ARGB32, width, height, width * 4);
    cairo_t* canvas = cairo_create(surface);
    const RsvgRectangle whole{0, 0, double(width), double(height)};
    const bool drawn = rsvg_handle_render_document(handle.get(), canvas, &whole, nullptr);
    cairo_destroy(canvas);
    cairo_surface_finish(surface);
    cairo_surface_destroy(surface);
    // Checked only after canvas and surface are released, so that a failure leaks neither.
    if (!drawn) throw std::runtime_error("cannot be drawn");
    return picture;
}

Box boxOf(const std::string& svg, const std::string& group) {
    const auto handle = parse(svg);
    gdouble width = 0, height = 0;
    rsvg_handle_get_intrinsic_size_in_pixels(handle.get(), &width, &height);
    // With a canvas of the drawing's own size nothing is scaled, so the box comes out in the
    // drawing's units.
    const RsvgRectangle canvas{0, 0, width, height};
    RsvgRectangle ink{}, logical{};
    if (!rsvg_handle_get_geometry_for_layer(handle.get(), ("#" + group).c_str(), &canvas, &ink, &logical, nullptr))
        throw std::runtime_error("has no group " + group);
    // The logical box follows the shapes themselves; the ink box would also count the width of
    // their strokes.
    return {logical.x, logical.y, logical.width, logical.height};
}

}
