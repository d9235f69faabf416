/*
 * Turns template texts into objects, keeping the work of each stage. `fileOf` reads a file into
 * lines once, `findTop` and `findFrom` pick the line that a name means, and `modelOf` builds one
 * model object from it, which `make` copies for each request. Classes named in the template are
 * attached to the copy, not to the model. In a development build `lookForChanges` throws away
 * models and files when a file's time has changed, so the next request starts from the text again.
 */
#include "engine/templates/template.h"

#include "engine/app/application.h"
#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/templates/template_build.h"

#include <filesystem>
#include <map>

namespace Templates {

namespace fs = std::filesystem;

namespace {

struct File {
    std::vector<TemplateLine> lines;
    Mistakes mistakes;
    fs::file_time_type changedAt;
    bool exists = false;
};

// A template as it is copied, and the components that cannot be.
struct Model {
    Object* object;
    std::vector<NamedComponent> named;
};

std::map<std::string, File, std::less<>> files;                // by the name between "windows/" and ".window"
auto& models = *new std::map<std::string, Model, std::less<>>; // no static's end takes their objects away
int changes = 0;

std::string pathOf(std::string_view name) { return "windows/" + std::string(name) + ".window"; }

fs::file_time_type timeOf(std::string_view name) {
    // With an error code given, a missing file yields the earliest time instead of an exception,
    // so its later appearance counts as a change.
    std::error_code none;
    return fs::last_write_time(Files::gamePath(pathOf(name)), none);
}

void take(File& file, std::string_view name, std::string_view text) {
    file.exists = true;
    file.lines = readTemplateText(pathOf(name), text, file.mistakes);
}

const File& fileOf(std::string_view name) {
    if (const auto known = files.find(name); known != files.end()) return known->second;
    // The entry is made even when there is no such file, so the answer is remembered. References
    // to it stay good while other files are added, as a map doesn't move its entries.
    File& file = files[std::string(name)];
    // Taken before the text is read: a write that falls in between still shows up as a change.
    file.changedAt = timeOf(name);
    if (!Files::isPlainName(name) || !Files::gameHas(pathOf(name))) return file;
    take(file, name, Files::readGame(pathOf(name)).value_or(""));
    return file;
}

const TemplateLine* findIn(std::string_view file, std::string_view kind, std::string_view name) {
    for (const TemplateLine& line : fileOf(file).lines)
        if (line.kind() == kind && line.words.size() > 1 && line.words[1].value == name) return &line;
    return nullptr;
}

// Shared things stand in two files, large pieces each in its own. What a file says itself comes first.
const TemplateLine* findFrom(std::string_view file, std::string_view kind, std::string_view name) {
    if (const TemplateLine* line = findIn(file, kind, name)) return line;
    if (kind == "style") return findIn("styles", kind, name);
    if (const TemplateLine* line = findIn("pieces", kind, name)) return line;
    return findIn(name, kind, name);
}

const TemplateLine* findTop(std::string_view name) {
    const TemplateLine* line = findIn(name, "window", name);
    // A window must stand in the file of its own name; a piece may also stand in "pieces".
    return line ? line : findFrom(name, "piece", name);
}

Element elementOf(const TemplateLine& line, Mistakes& mistakes) {
    // The search starts from the file in which the line stands, not from the name that was asked
    // for: "windows/pieces.window" gives "pieces".
    const std::string file = fs::path(line.place.file).stem().string();
    const FindLine find = [&](std::string_view kind, std::string_view name) { return findFrom(file, kind, name); };
    return readElement(line, find, mistakes);
}

Model build(const TemplateLine& line, Mistakes& mistakes) {
    Model model{nullptr, {}};
    model.object = buildElement(elementOf(line, mistakes), model.named, mistakes);
    return model;
}

const Model* modelOf(std::string_view name) {
    if (const auto known = models.find(name); known != models.end()) return &known->second;
    const TemplateLine* line = findTop(name);
    if (!line) return nullptr;
    // A copy, so that mistakes found while building don't pile up in the file's own record.
    Mistakes mistakes = fileOf(fs::path(line->place.file).stem().string()).mistakes;
    Model model = build(*line, mistakes);
    for (const std::string& mistake : mistakes.found) logError(mistake);
    return &models.emplace(name, std::move(model)).first->second;
}

void lookForChanges() {
    // The files' times are compared at most twice a second.
    static double lookAgainAt = 0;
    if (Clock::sinceStart() < lookAgainAt || !Application::isDevelopmentBuild()) return;
    lookAgainAt = Clock::sinceStart() + 0.5;
    bool anyChanged = false;
    for (const auto& [name, file] : files) anyChanged |= file.changedAt != timeOf(name);
    if (!anyChanged) return;
    // All models go, not just those of the changed file, because a model may have taken in pieces
    // and styles from other files.
    for (const auto& [name, model] : models) model.object->destroy();
    models.clear();
    // Entries that exist without a file came through `provide` and couldn't be read again, so they
    // stay. Those remembered as missing go too, as they may exist by now.
    std::erase_if(files, [](const auto& file) { return !file.second.exists || Files::gameHas(pathOf(file.first)); });
    ++changes;
}

// Setting this constant registers the check with the loop before the program's main part runs.
[[maybe_unused]] const bool isInLoop = (Loop::add(Phase::Input, lookForChanges), true);

}

bool exists(std::string_view name) { return findTop(name); }

std::optional<Element> read(std::string_view name) {
    const TemplateLine* line = findTop(name);
    Mistakes mistakes; // `check` tells them
    return line ? std::optional(elementOf(*line, mistakes)) : std::nullopt;
}

Object* make(std::string_view name, Object* parent, bool active) {
    const Model* model = modelOf(name);
    if (!model) {
        logError("there is no template " + std::string(name));
        return nullptr;
    }
    Object* made = model->object->copy(nullptr);
    for (const NamedComponent& component : model->named) {
        Object* place = made;
        // Follows child indexes down from the top: {1, 0} is the first child of the second child.
        // An empty way is the top itself.
        for (int child : component.way) place = place->children()[std::size_t(child)];
        if (auto part = makeComponent(component.name))
            place->attach(std::move(part));
        else if (!component.isOptional)
            logError("there is no component class " + component.name + " for " + std::string(name));
    }
    // Comes before `setParent`, so that an inactive one is already inactive when it gets its
    // place.
    if (!active) made->setActive(false);
    made->setParent(parent);
    return made;
}

void provide(std::string_view name, std::string_view text) {
    // The old model would otherwise be copied on and the new text never looked at.
    if (const auto model = models.find(name); model != models.end()) {
        model->second.object->destroy();
        models.erase(model);
    }
    File& file = files[std::string(name)] = {};
    file.changedAt = timeOf(name);
    take(file, name, text);
}

std::vector<std::string> check(const std::string& file) {
    const std::string name = fs::path(file).stem().string();
    const File& found = fileOf(name);
    // Building adds to this copy; checking the same file again doesn't report a mistake twice.
    Mistakes mistakes = found.mistakes;
    if (!found.exists) mistakes.add({file, 0}, "there is no such file");
    for (const TemplateLine& line : found.lines) {
        if (line.kind() == "style") continue; // checked by those who use it
        // Built only for the mistakes that this brings up; the object is destroyed at once.
        if (line.kind() == "window" || line.kind() == "piece")
            build(line, mistakes).object->destroy();
        else
            mistakes.add(line.place, "a file holds windows, pieces and styles, no " + std::string(line.kind()));
    }
    return mistakes.found;
}

int edition() { return changes; }

}
