// The field that a player types into.

#include "engine/app/application.h"
#include "engine/clock.h"
#include "engine/scene/guard.h"
#include "engine/utf8.h"
#include "engine/widgets/controls.h"

#include <algorithm>
#include <cmath>

static Handle<InputField> editedOne;

// What a field takes of a text from outside: no control characters, line breaks only where there are lines.
static std::string cleaned(std::string_view text, bool lines) {
    std::string clean;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '\r' && i + 1 < text.size() && text[i + 1] == '\n') continue;
        if (c == '\n' || c == '\r' || c == '\t')
            clean += lines && c != '\t' ? '\n' : ' ';
        else if ((unsigned char)c >= ' ' && c != 127)
            clean += c;
    }
    return clean;
}

// Draws what is selected, what an input method still composes, and the caret. It lies on the text, as large as it.
class FieldMarks : public Graphic {
public:
    FieldMarks() { takesHits = false; }

    void draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool) override {
        const InputField* field = object().inParents<InputField>();
        if (!field || !field->focused()) return;
        const TextBlock block = field->layOut();
        const float size = block.style.size;
        const std::size_t caret = field->inShown(field->caretAt), composed = field->composed.size();
        const auto [from, to] = std::minmax({caret, field->inShown(field->anchorAt)});
        const auto mark = [&](std::size_t first, std::size_t end, float low, float high, Color color) {
            for (const TextBlock::Line& line : block.lines) {
                float left = 0, right = 0;
                for (int i = line.first; i < line.end; ++i) {
                    const TextBlock::Glyph& glyph = block.glyphs[std::size_t(i)];
                    if (glyph.index < first || glyph.index >= end) continue;
                    if (right == 0) left = glyph.at.x;
                    right = glyph.at.x + glyph.advance;
                }
                const Vec2 corner = box.min + Vec2{0, line.baseline};
                if (right > left)
                    painter.box(placing, {corner + Vec2{left, low * size}, corner + Vec2{right, high * size}}, color);
            }
        };
        mark(from, to, -0.25f, 0.95f, Color{89, 183, 232, 110}.withAlpha(0.43f * alpha));
        mark(caret - composed, caret, -0.16f, -0.11f, block.style.color.withAlpha(alpha));
        if (std::fmod(Clock::sinceStart() - field->touchedAt, 1.06) > 0.53) return;
        const Vec2 foot = box.min + block.caret(caret) - Vec2{2, 0};
        painter.box(placing, {foot, foot + Vec2{4, size * 1.1f}}, block.style.color.withAlpha(alpha));
    }
};

InputField* InputField::edited() { return editedOne.get(); }

Text* InputField::label() const {
    const Object* child = object().find("Text");
    return child ? child->get<Text>() : nullptr;
}

void InputField::created() { refresh(); }

void InputField::hidden() {
    Touch::hidden();
    leave();
}

void InputField::set(std::string_view text) { replace(0, value.size(), text); }

// The one place where the text changes.
void InputField::replace(std::size_t from, std::size_t to, std::string_view text) {
    std::string fresh = cleaned(text, multiLine);
    const std::string kept = value.substr(0, from) + value.substr(to);
    if (limit > 0) {
        const std::size_t used = Utf8::count(kept), room = used < std::size_t(limit) ? std::size_t(limit) - used : 0;
        fresh.resize(Utf8::placeOf(fresh, std::min(room, Utf8::count(fresh))));
    }
    const std::string before = std::exchange(value, value.substr(0, from) + fresh + value.substr(to));
    moveTo(from + fresh.size(), false);
    if (value != before) guarded(*this, "changed", [this] { changed(value); });
}

void InputField::focus() {
    if (focused() || !interactable || !object().visible()) return;
    if (InputField* other = edited()) other->leave();
    editedOne = this;
    if (Text* text = label(); text && !text->find("Marks")) {
        Object* marks = Object::create("Marks", &text->object());
        Widget* widget = marks->add<Widget>();
        widget->setAnchors({0, 0}, {1, 1});
        widget->setSizeDelta({});
        marks->add<FieldMarks>();
    }
    moveTo(value.size(), false);
}

void InputField::leave() {
    if (!focused()) return;
    if (!composed.empty()) {
        type(std::string(composed)); // what can be read there counts
        Application::endComposing();
    }
    editedOne = {};
    refresh();
    guarded(*this, "ended", [this] { ended(value); });
}

void InputField::type(std::string_view text) {
    composed.clear();
    // An input method that is still on makes other signs of a password than its owner means, and nobody sees them.
    if (masked && std::ranges::any_of(text, [](char c) { return c & 0x80; })) return;
    const auto [from, to] = std::minmax({caretAt, anchorAt});
    replace(from, to, text);
}

void InputField::compose(std::string_view text) {
    if (caretAt != anchorAt && !text.empty()) type({});
    composed = masked ? "" : cleaned(text, false);
    refresh();
}

void InputField::press(Key key, bool selects) {
    if (!composed.empty()) return; // the keys belong to the input method
    const auto [from, to] = std::minmax({caretAt, anchorAt});
    const bool any = from != to;
    switch (key) {
    case Key::Left:
        return moveTo(any && !selects ? from : Utf8::before(value, caretAt), selects);
    case Key::Right:
        return moveTo(any && !selects ? to : Utf8::after(value, caretAt), selects);
    case Key::Up:
    case Key::Down: {
        const TextBlock block = layOut();
        const float step = block.style.size * 1.2f * block.style.lineSpacing;
        const Vec2 foot = block.caret(inShown(caretAt)) + Vec2{0, step / 3};
        return moveTo(fromShown(block.indexAt(foot + Vec2{0, key == Key::Up ? step : -step})), selects);
    }
    case Key::Home:
        return moveTo(caretAt == 0 ? 0 : value.rfind('\n', caretAt - 1) + 1, selects);
    case Key::End:
        return moveTo(std::min(value.find('\n', caretAt), value.size()), selects);
    case Key::Backspace:
        return any ? type({}) : replace(Utf8::before(value, caretAt), caretAt, {});
    case Key::Delete:
        return any ? type({}) : replace(caretAt, Utf8::after(value, caretAt), {});
    case Key::Enter:
        return multiLine ? type("\n") : leave();
    case Key::All:
        return select(0, value.size());
    case Key::Copy:
        if (any && !masked) Application::setClipboard(selected());
        return;
    case Key::Cut:
        if (!any || masked) return;
        Application::setClipboard(selected());
        return type({});
    case Key::Paste: {
        // Copied lines bring their end along, and a number or code with a blank behind it is another one.
        std::string text = Application::clipboard();
        if (!multiLine) text.erase(text.find_last_not_of(" \t\r\n") + 1);
        return type(text);
    }
    }
}

void InputField::select(std::size_t from, std::size_t to) {
    anchorAt = std::min(from, value.size());
    moveTo(to, true);
}

std::string InputField::selected() const {
    const auto [from, to] = std::minmax({caretAt, anchorAt});
    return masked ? "" : value.substr(from, to - from);
}

void InputField::moveTo(std::size_t index, bool selects) {
    caretAt = std::min(index, value.size());
    if (!selects) anchorAt = caretAt;
    touchedAt = Clock::sinceStart();
    refresh();
}

// The text as it is drawn: masked, and with what is being composed at the caret.
static constexpr std::string_view mask = "●";

std::size_t InputField::inShown(std::size_t index) const {
    const std::size_t drawn = masked ? Utf8::count(value.substr(0, index)) * mask.size() : index;
    return index >= caretAt ? drawn + composed.size() : drawn;
}

std::size_t InputField::fromShown(std::size_t index) const {
    if (index > inShown(caretAt) - composed.size()) index -= std::min(index, composed.size());
    return std::min(masked ? Utf8::placeOf(value, index / mask.size()) : index, value.size());
}

TextBlock InputField::layOut() const {
    const Text* text = label();
    const Widget* widget = text ? widgetOf(text->object()) : nullptr;
    return widget ? layOutText(text->text(), text->style, widget->size()) : TextBlock();
}

// A text that is too long for its field moves so far that the caret is in view, but shows no more than its end.
static float intoView(float slid, float caret, float room, float least, float most) {
    return std::max({least, -caret, std::min({slid, most, room - caret})});
}

void InputField::refresh() {
    if (Object* hint = object().find("Hint")) hint->setActive(value.empty() && composed.empty());
    Text* text = label();
    Widget* widget = text ? widgetOf(text->object()) : nullptr;
    if (!widget) return;
    text->style.markup = text->style.shrinks = false;
    text->style.wraps = multiLine;
    std::string shown = value;
    if (masked) {
        shown.clear();
        for (std::size_t i = Utf8::count(value); i-- > 0;) shown += mask;
    }
    text->set(shown.insert(inShown(caretAt) - composed.size(), composed));

    const TextBlock block = layOut();
    const Vec2 caret = block.caret(inShown(caretAt)), mark{6, block.style.size * 1.2f};
    const Vec2 room = widget->size(), surplus = block.size + Vec2{mark.x, 0} - room;
    Vec2 slide;
    if (!multiLine && surplus.x > 0) {
        const float most = surplus.x * float(block.style.across) / 2; // from the end that is aligned
        slide.x = focused() ? intoView(slid.x, caret.x, room.x - mark.x, most - surplus.x, most) : most;
    }
    if (multiLine && surplus.y > 0 && focused()) slide.y = intoView(slid.y, caret.y, room.y - mark.y, 0, surplus.y);
    widget->setAnchoredPosition(widget->anchoredPosition() - slid + slide);
    slid = slide;
}

std::size_t InputField::indexAt(Vec2 canvasPoint) const {
    const Text* text = label();
    const Widget* widget = text ? widgetOf(text->object()) : nullptr;
    if (!widget) return 0;
    return fromShown(layOut().indexAt(widget->placing().inverse()(canvasPoint) - widget->box().min));
}

Box InputField::caret() const {
    const Text* text = label();
    const Widget* widget = text ? widgetOf(text->object()) : nullptr;
    if (!widget) return {};
    const Vec2 foot = widget->placing()(widget->box().min + layOut().caret(inShown(caretAt)));
    return {foot, foot + Vec2{4, text->style.size * 1.1f}};
}

void InputField::hear(TouchEvent event, const Pointer& pointer) {
    const bool wasFocused = focused();
    if (event == TouchEvent::Click) focus();
    if ((event == TouchEvent::Press && wasFocused) || (event == TouchEvent::Click && !wasFocused))
        moveTo(indexAt(pointer.at), false);
    else if (event == TouchEvent::DragBegin || event == TouchEvent::Drag)
        moveTo(indexAt(pointer.at), true);
    Touch::hear(event, pointer);
}
