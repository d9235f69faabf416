#pragma once

#include "engine/scene/object.h"
#include "engine/templates/template_element.h"

#include <string>
#include <vector>

// A component that is made by name whenever the template is copied, and where: the number of the child on each level.
struct NamedComponent {
    std::vector<int> way;
    std::string name;
    bool isOptional; // of a piece: its class has its name, if there is one
};

// Words that stand alone and are no sprite: `hidden`, `grey` ...
bool isFlag(std::string_view word);

// Makes the widgets of an element as a template to copy.
Object* buildElement(const Element& element, std::vector<NamedComponent>& named, Mistakes& mistakes);
