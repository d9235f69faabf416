// The control that opens a list to choose from.

#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/layout.h"

#include <algorithm>

static constexpr float rowHeight = 96, border = 14;
static constexpr int mostRows = 8; // the others are reached by scrolling

static Widget& child(Object& parent, const std::string& name) {
    Widget& widget = *Object::create(name, &parent)->add<Widget>();
    widget.setAnchors({0, 0}, {1, 1});
    widget.setSizeDelta({});
    return widget;
}

void DropDown::setOptions(std::vector<std::string> texts) {
    options = std::move(texts);
    close();
    set(std::min(chosen, int(options.size()) - 1));
    showChoice();
}

void DropDown::set(int value) {
    value = std::clamp(value, 0, std::max(int(options.size()) - 1, 0));
    if (value == chosen) return;
    chosen = value;
    showChoice();
    changed(value);
}

void DropDown::showChoice() const {
    const Object* label = object().find("Label");
    if (Text* text = label ? label->get<Text>() : nullptr)
        text->set(chosen < int(options.size()) ? std::string_view(options[std::size_t(chosen)]) : "");
}

void DropDown::hear(TouchEvent event, const Pointer& pointer) {
    if (event == TouchEvent::Click) open();
    Touch::hear(event, pointer);
}

void DropDown::hidden() {
    Touch::hidden();
    close();
}

void DropDown::close() {
    if (list) list->destroy();
    list = {};
}

// The list lies in front of everything in its window; a tap beside it or the back key closes it.
void DropDown::open() {
    const Canvas* canvas = object().inParents<Canvas>();
    const Widget* own = widgetOf(object());
    if (list || options.empty() || !canvas || !own || !object().visible()) return;
    Widget& cover = child(canvas->object(), "DropDownList");
    list = &cover.object();
    list->add<Image>(); // without a sprite it is not seen, but catches the taps
    list->add<Touch>()->clicked = whileAlive([this](const Pointer&) { close(); });
    list->add<BackKey>()->pressed = whileAlive([this] { close(); });

    const Box place = own->box();
    const float height = rowHeight * float(std::min(int(options.size()), mostRows)) + 2 * border;
    const Vec2 under = own->placing()(place.min), over = own->placing()(place.max);
    const bool fitsBelow = under.y - height > -canvasSize.y / 2;
    Widget& frame = child(*list, "Frame");
    frame.object().add<Image>()->set("panel_tip");
    frame.object().add<Touch>()->clicked = [](const Pointer&) {}; // a tap on its border changes nothing
    frame.setAnchor({0.5f, 0.5f});
    frame.setPivot({0, fitsBelow ? 1.f : 0.f});
    frame.setSize({over.x - under.x, height});
    frame.setWorldPosition({under.x, fitsBelow ? under.y : over.y});

    Widget& view = child(frame.object(), "Viewport");
    view.setSizeDelta({-2 * border, -2 * border});
    view.object().add<Clip>();
    Widget& content = child(view.object(), "Content");
    content.setAnchors({0, 1}, {1, 1});
    content.setPivot({0.5f, 1});
    auto* layout = content.object().add<Layout>();
    layout->stretches = layout->fitsHeight = true;
    const Object* label = object().find("Label");
    const Text* model = label ? label->get<Text>() : nullptr;
    for (int i = 0; i < int(options.size()); ++i) {
        Widget& row = child(content.object(), options[std::size_t(i)]);
        row.setAnchor({0, 1});
        row.setSize({100, rowHeight});
        row.object().add<Image>()->set(i == chosen ? "panel_list_row_on" : "panel_list_row");
        row.object().add<Touch>()->clicked = whileAlive([this, i](const Pointer&) {
            close();
            set(i);
        });
        Widget& text = child(row.object(), "Text");
        text.setSizeDelta({-48, 0});
        auto* words = text.object().add<Text>();
        if (model) words->style = model->style;
        words->style.down = Align::Middle;
        words->style.shrinks = true;
        words->set(options[std::size_t(i)]);
    }
    auto* scroll = frame.object().add<ScrollView>();
    scroll->scrollTo(*content.object().children()[std::size_t(chosen)], 0);
}
