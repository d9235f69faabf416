#include "engine/widgets/ui.h"

#include "engine/log.h"
#include "engine/widgets/controls.h"

#include <map>

// One for each path that a table or a window names in vain. They are few, and live on for who kept a reference.
static Object& standIn(const std::string& path) {
    static auto* known = new std::map<std::string, Object*>;
    // A reference to the map's slot: null on the first ask, and filled below, so that later asks
    // return before the warning.
    Object*& object = (*known)[path];
    if (object) return *object;
    logWarning("there is no widget " + path);
    object = Object::createTemplate(path.substr(path.rfind('/') + 1));
    object->add<Widget>();
    return *object;
}

Object& Ui::locate(std::string_view path) const {
    if (path.empty()) return object();
    Object* target = object().find(path);
    return target ? *target : standIn(object().path() + "/" + std::string(path));
}

// What has no words itself may have a caption.
void Ui::text(std::string_view path, std::string_view value) const {
    const Object& target = locate(path);
    const Object* caption = target.get<Text>() ? nullptr : target.find("Text");
    // A child "Text" without a Text component leaves this null, and the target then gets a Text of
    // its own.
    Text* text = caption ? caption->get<Text>() : nullptr;
    (text ? *text : find<Text>(path)).set(value);
}

void Ui::text(std::string_view path, long long value) const { text(path, std::to_string(value)); }
void Ui::image(std::string_view path, std::string_view sprite) const { find<Image>(path).set(sprite); }
void Ui::show(std::string_view path, bool visible) const { locate(path).setActive(visible); }

static void bindPlainClick(Object& target, std::function<void()> action, float) {
    Touch* touch = target.get<Touch>();
    if (!touch) touch = target.add<Touch>();
    touch->clicked = [action = std::move(action)](const Pointer&) { action(); };
}

static ClickBinder clickBinder = bindPlainClick;

// Null brings back the plain binder. Only later calls of onClick() use the new one.
void setClickBinder(ClickBinder binder) { clickBinder = binder ? binder : bindPlainClick; }

void Ui::onClick(std::string_view path, std::function<void()> action, float interval) const {
    Object& target = locate(path);
    clickBinder(target, std::move(action), interval);
    // Whoever listens must be there to be hit: a text, too, and a mere place for others.
    if (Graphic* graphic = target.get<Graphic>())
        graphic->takesHits = true;
    else
        target.add<Image>();
}

// The list itself, or what scrolls in it.
Object& Ui::listAt(std::string_view path) const {
    Object& list = locate(path);
    Object* content = list.get<ScrollView>() ? list.find("Viewport/Content") : nullptr;
    return content ? *content : list;
}

Widget& Ui::takeRow(std::string_view list, int number) const {
    Object& parent = listAt(list);
    if (parent.children().empty()) {
        logWarning("there is no row to copy in " + parent.path());
        Object::create("Row", &parent)->add<Widget>();
    }
    Object* model = parent.children().front();
    model->setActive(false);
    const auto& children = parent.children();
    // Number 2 with three children (the model and two rows) finds no child 3, so the model is
    // copied. Rows must be asked for in ascending order, or more than one would be lacking.
    Object* row = std::size_t(number) + 1 < children.size() ? children[std::size_t(number) + 1] : model->copy(&parent);
    row->setActive(true);
    Widget* widget = widgetOf(*row);
    return widget ? *widget : *row->add<Widget>();
}

void Ui::hideRowsFrom(std::string_view list, int number) const {
    const auto& children = listAt(list).children();
    for (std::size_t i = std::size_t(number) + 1; i < children.size(); ++i) children[i]->setActive(false);
    // With no items takeRow() never ran, so the model is hidden here as well.
    if (!children.empty()) children.front()->setActive(false);
}
