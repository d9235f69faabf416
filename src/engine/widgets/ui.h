#pragma once

#include "engine/scene/object.h"

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

class Widget;

// What windows, rows and widgets do with the widgets below them, by path. An empty path is the object itself.
//
// A missing widget never crashes: it is a detached one that can be used like any other, and is logged once.
class Ui : public Component {
public:
    Object& locate(std::string_view path) const;
    bool has(std::string_view path) const { return path.empty() || object().find(path); }

    // The component of that class on the widget; it is added when the widget has none of it.
    template<class T> T& find(std::string_view path = {}) const {
        Object& target = locate(path);
        if (T* found = target.get<T>()) return *found;
        return *target.add<T>();
    }

    void text(std::string_view path, std::string_view value) const; // or its caption: the text in its child "Text"
    void text(std::string_view path, long long value) const;
    void image(std::string_view path, std::string_view sprite) const; // empty: none
    void show(std::string_view path, bool visible = true) const;      // switches the object on or off
    void hide(std::string_view path) const { show(path, false); }
    // A tap on the widget; binding again replaces the handler and its interval: taps that follow sooner are dropped.
    void onClick(std::string_view path, std::function<void()> action, float interval = 0.5f) const;
    void onClick(std::function<void()> action, float interval = 0.5f) const {
        onClick({}, std::move(action), interval);
    }

    // One row for each item: the first child of the list (or of what a scroll view scrolls) is the model and stays
    // hidden; rows are reused in order, surplus ones are hidden. A component of the model that is not `Copied` is
    // missing in the rows. `fill(Widget& row, const Item& item)`, or with the row's number as third argument.
    template<class Items, class Fill> void rows(std::string_view list, const Items& items, Fill&& fill) const {
        int count = 0;
        for (const auto& item : items) {
            Widget& row = takeRow(list, count);
            if constexpr (std::is_invocable_v<Fill, Widget&, decltype(item), int>)
                fill(row, item, count);
            else
                fill(row, item);
            ++count;
        }
        hideRowsFrom(list, count);
    }

private:
    Object& listAt(std::string_view path) const;
    Widget& takeRow(std::string_view list, int number) const;
    void hideRowsFrom(std::string_view list, int number) const;
};

// How taps are bound. The game's own click listener takes this over, with its sound and its interval.
using ClickBinder = void (*)(Object& target, std::function<void()> action, float interval);
void setClickBinder(ClickBinder binder);
