/*
 * Turns the text of battle templates into template entities and hands them out by name or number.
 * createTemplates has TemplateFile read the lines; each line makes an entity, and the words on it
 * add components. The entities then go two ways: fill copies them by name into the config records,
 * which it puts into the world, and number sorts the numbered ones into maps. The GeneralHelper
 * functions read those maps and records, so createTemplates has to run before them. Bad words and
 * missing names are logged and the reading goes on.
 */
#include "battle/world/templates.h"

#include "battle/world/field/drawing.h"
#include "battle/world/field/traps.h"
#include "battle/world/field/view.h"
#include "battle/world/id_map.h"
#include "core/log_helper.h"
#include "core/texts/str_parser.h"
#include "engine/draw/sprite.h"
#include "engine/files/files.h"
#include "engine/world/schedule.h"

#include <algorithm>
#include <deque>
#include <map>

// The lines of "texts/battle_templates.txt": a name, a drawing, and what else there is to say. A line that begins with
// blanks is a part of the template above it. The words are told in the file itself.

using StrParser::number;

namespace {

// Each layer is a bit of its own, so that a mask can name several: MonsterLayer | BulletLayer |
// TrapLayer is 2 + 8 + 16 = 26.
enum Layer : std::uint32_t { HeroLayer = 1, MonsterLayer = 2, SkillLayer = 4, BulletLayer = 8, TrapLayer = 16 };

// Who a template is on the field: what it belongs to, whom it meets, and whether it hears of it.
struct Role {
    std::uint32_t belongsTo, collidesWith;
    bool trigger, hears;
};
// Look at both sides when changing a mask. "bullet" names SkillLayer, but of the two skill roles
// only "breaker" names BulletLayer in return. In the same way "trap" names HeroLayer, while "pet",
// which is on that layer, doesn't name TrapLayer.
const std::map<std::string_view, Role> roles{
    {"hero", {HeroLayer, MonsterLayer | BulletLayer | TrapLayer, false, true}},
    {"pet", {HeroLayer, MonsterLayer | BulletLayer, false, true}},
    {"opponent", {MonsterLayer, SkillLayer, false, false}},
    {"monster", {MonsterLayer, HeroLayer | MonsterLayer | SkillLayer, false, false}},
    {"skill", {SkillLayer, MonsterLayer, true, true}},
    {"breaker", {SkillLayer, MonsterLayer | BulletLayer, true, true}},
    {"bullet", {BulletLayer, HeroLayer | SkillLayer, true, false}},
    {"trap", {TrapLayer, HeroLayer, true, true}},
};

class TemplateFile {
public:
    explicit TemplateFile(World& world) : world(world) {}

    void read(std::string_view text) {
        // Who the next line may be a part of, and how far each is set in.
        std::vector<std::pair<std::size_t, Entity>> wholes;
        // For each line, wholes holds the chain of templates it could belong to, with the indents
        // growing from bottom to top. With indents 0, 4, 4 the second 4 removes the first and is
        // attached to the 0. An indent of 0 empties the chain and starts a new template.
        for (const std::string_view line : StrParser::Split(text, '\n')) {
            std::vector<std::string_view> words;
            for (const std::string_view word : StrParser::Split(line, ' '))
                if (!word.empty()) words.push_back(word);
            // Blank lines must be ruled out first, since an empty line has no first character. A #
            // marks a remark only in the first column; set in, it is read as a part.
            if (words.empty() || line[0] == '#') continue;
            const std::size_t indent = line.find_first_not_of(' ');
            while (!wholes.empty() && wholes.back().first >= indent) wholes.pop_back();
            const bool isPart = !wholes.empty();
            // Begins with a default Transform; an "at" word on the line gives it a place later.
            const Entity made = world.createTemplate(Transform{});
            if (isPart)
                world.attach(made, wholes.back().second);
            else
                named[std::string(words[0])] = made;
            wholes.push_back({indent, made});
            // Kept for the error message in describe. It is a view into the text, so it is good
            // only while read runs.
            this->line = line;
            describe(made, isPart, words);
        }
    }

    // Parts aren't entered here, as they have no name. When a name comes twice, the later line
    // takes it. The order of the map matters to number, which walks through neighbouring names.
    std::map<std::string, Entity, std::less<>> named;

private:
    // Takes the words from left to right after the drawing, then adds the components that depend
    // on the line as a whole. Those have to wait, since a role or an alpha may stand anywhere
    // among the words.
    void describe(Entity made, bool isPart, const std::vector<std::string_view>& words) {
        // A part's line begins with its drawing, a template's with its name.
        const std::size_t first = isPart ? 0 : 1;
        // Look keeps a pointer to this Drawing. A deque doesn't move its elements when it grows at
        // the end, and being static it outlives the TemplateFile.
        Drawing& drawing = drawings.emplace_back();
        const auto says = [&](std::string_view word) { return std::ranges::count(words, word) > 0; };
        // Needed before the loop, because draw picks the sheets by it.
        const bool isHero = says("hero") || says("pet") || says("opponent");
        const bool isFigure = words.size() > first && draw(drawing, words[first], isHero);
        Body body;
        const Role* role = nullptr;
        for (std::size_t i = first + 1; i < words.size(); ++i) {
            const std::size_t sign = words[i].find('=');
            const std::string_view name = words[i].substr(0, sign);
            const std::string_view value = sign == words[i].npos ? "" : words[i].substr(sign + 1);
            // The first of these that knows the word takes it and the rest aren't asked. A word
            // that none accepts is logged, as is a known one with the wrong count of numbers, such
            // as "box=2". If a line has two roles, the last one counts.
            if (const auto known = roles.find(name); known != roles.end())
                role = &known->second;
            else if (!look(drawing, name, value) && !shape(body, name, value) && !stand(made, name, value) &&
                !play(made, drawing, name, value) && !trap(made, name, value))
                LogHelper::LogError(
                    "texts/battle_templates.txt: \"" + std::string(words[i]) + "\" in " + std::string(line));
        }
        // Something drawn as "-" has no sprite and so gets no Look, though it may still have a
        // body or parts.
        if (drawing.rows[0].sprite) world.add(made, Look{.drawing = &drawing, .alpha = drawing.alpha});
        if (drawing.trail > 0) world.add(made, TrailData{});
        // A figure needs animation data even when its line doesn't ask for it; what "plays" or
        // "playsOnce" has set is left as it is.
        if (isFigure && !world.has<RoleAnimationData>(made)) world.add(made, RoleAnimationData{});
        // Without a role no body is added, even if the line gives a radius or a box.
        if (!role) return;
        // Set after the words are read, so it overrides a damping given on the line.
        if (isHero) body.damping = 1000; // the crowd gives way, not the hero
        body.trigger = role->trigger;
        body.belongsTo = role->belongsTo;
        body.collidesWith = role->collidesWith;
        world.add(made, body);
        if (!role->hears) return;
        // Those that hear get Triggers, and the solid ones among them Collisions too: a hero has
        // both, a skill only Triggers, a bullet neither.
        world.add(made, Triggers{});
        if (!role->trigger) world.add(made, Collisions{});
    }

    // True for a figure, which has its moves on sheets of their own. Those have a margin around the figure itself.
    static bool draw(Drawing& drawing, std::string_view name, bool isHero) {
        if (name == "-") return false;
        const std::string base(name);
        // Whether there is a "_run" sheet decides if this is a figure; otherwise the name is a
        // single sprite, held by its middle.
        const Sprite* walking = Sprites::find(base + "_run");
        // Stores the address of the sprite, so the sprite must live as long as the drawing.
        const auto put = [&](int row, const Sprite& sprite, Vec2 pivot) {
            drawing.rows[row] = {&sprite, sprite.frames, pivot};
        };
        if (!walking) {
            put(0, Sprites::get(name), {0.5f, 0.5f});
            return false;
        }
        drawing.stands = true;
        put(0, *walking, {0.5f, 0.32f});
        put(1, Sprites::get(base + "_death"), {0.5f, 0.32f});
        // Row 2 differs: heroes, pets and opponents use the sheet with the plain name, others
        // their "_attack" sheet.
        if (isHero)
            put(2, Sprites::get(base), {0.5f, 0.275f});
        else
            put(2, Sprites::get(base + "_attack"), {0.5f, 0.32f});
        return true;
    }

    // Returns whether the word was understood, as do shape, stand, play and trap; describe relies
    // on that for its log. An assignment followed by a comma and true stores the value and reports
    // success at once.
    static bool look(Drawing& drawing, std::string_view name, std::string_view value) {
        if (name == "scale") return drawing.scale = number<float>(value), true;
        if (name == "turn") return drawing.turn = number<float>(value), true;
        if (name == "trail") return drawing.trail = number<float>(value), true;
        if (name == "spin") return drawing.spin = number<float>(value), true;
        if (name == "stands") return drawing.stands = true;
        if (name == "depth") return drawing.depth = number<float>(value), true;
        if (name == "alpha") return drawing.alpha = number<float>(value), true;
        // A colour that can't be read becomes white and still counts as understood, so nothing is
        // logged.
        if (name == "color") return drawing.color = Color::parse(value).value_or(white), true;
        if (name != "pivot") return false;
        const auto parts = StrParser::Explode<float>(value, ',');
        // Replaces the pivot of row 0 only, which draw has already set; a figure's other rows keep
        // theirs.
        if (parts.size() == 2) drawing.rows[0].pivot = {parts[0], parts[1]};
        return parts.size() == 2;
    }

    static bool shape(Body& body, std::string_view name, std::string_view value) {
        if (name == "radius") return body.size = {number<float>(value), number<float>(value)}, true;
        if (name == "damping") return body.damping = number<float>(value), true;
        if (name != "box") return false;
        const auto sides = StrParser::Explode<float>(value, ',');
        if (sides.size() != 2) return false;
        body.shape = BodyShape::Box;
        // The file gives full sides and the body keeps halves: "box=2,1" becomes 1 and 0.5. A
        // radius goes into both places unhalved.
        body.size = {sides[0] / 2, sides[1] / 2};
        return true;
    }

    bool stand(Entity made, std::string_view name, std::string_view value) {
        const auto parts = StrParser::Explode<float>(value, ',');
        if (name != "at" || parts.size() != 3) return false;
        world.add(made, Transform{{parts[0], parts[1], parts[2]}});
        return true;
    }

    bool play(Entity made, Drawing& drawing, std::string_view name, std::string_view value) {
        if (name != "plays" && name != "playsOnce") return false;
        // Both words write this, so the last one on the line decides whether the drawing vanishes.
        drawing.vanishes = name == "playsOnce";
        world.add(made, RoleAnimationData{.playOnce = drawing.vanishes, .Frame = int(number<float>(value))});
        return true;
    }

    bool trap(Entity made, std::string_view name, std::string_view value) {
        if (name == "jiguan") {
            const auto type = eJiGuanType(int(number<float>(value)));
            world.add(made, JiGuanData{.jiguanType = type});
            // This kind also carries a tag of its own, besides the type in JiGuanData.
            if (type == eJiGuanType::ToEndWave) world.add(made, EndWaveJiGuanTag{});
        } else if (name == "progress")
            world.add(made, JiGuanProgressData{});
        else if (name == "rotation")
            world.add(made, JiGuanRotationData{.rotationSpeed = number<float>(value)});
        else if (name == "flame")
            world.add(made, PenHuoJiGuanData{});
        else if (name == "effect")
            world.add(made, JiGuanEffectData{});
        else if (name == "getEffect")
            world.add(made, JiGuanGetEffectData{});
        else if (name == "fullEffect")
            world.add(made, JiGuanFullEffectData{});
        else
            return false;
        return true;
    }

    World& world;
    std::string_view line;
    static std::deque<Drawing> drawings;
};
std::deque<Drawing> TemplateFile::drawings;

IdMap<Entity> heroTemplates, opponentTemplates, monsterTemplates, bulletTemplates;
Entity unknownHero, unknownMonster, emptyBullet;

// Puts a record of templates into the world, each under its own name: "EffectConfigData.BossZaDi" goes before
// "BossZaDi", for names that several records have.
template<class Config> void fill(World& world, const TemplateFile& file, const char* record) {
    // The record is filled as if it were an array of Entity, so it may hold nothing but Entity
    // members, in the order of its names. TEMPLATES makes both from one list; MonsterDecorateData,
    // written by hand, has to keep to this itself.
    Config config;
    auto* templates = reinterpret_cast<Entity*>(&config);
    for (const std::string_view cell : StrParser::Split(Config::names, ',')) {
        const std::string name(StrParser::Trim(cell));
        auto found = file.named.find(std::string(record) + "." + name);
        if (found == file.named.end()) found = file.named.find(name);
        if (found != file.named.end())
            *templates = found->second;
        else
            LogHelper::LogError("texts/battle_templates.txt has no line for " + name);
        // Moves on even when a name wasn't found, or each later template would land one member too
        // early.
        ++templates;
    }
    world.create(config, Kept{});
}

// Names with the same prefix stand side by side in the sorted map, so the walk starts at the first
// and stops at the first without it. The rest of the name must be a number: "skill11001" is
// entered as 11001, while "skillEmpty" is passed over. Clearing first drops the entities of an
// earlier call.
void number(const TemplateFile& file, std::string_view prefix, IdMap<Entity>& templates) {
    templates.clear();
    for (auto it = file.named.lower_bound(prefix); it != file.named.end() && it->first.starts_with(prefix); ++it)
        if (const auto id = StrParser::TryParse<int>(std::string_view(it->first).substr(prefix.size())))
            templates[*id] = it->second;
}

} // namespace

// The order matters: the file is read before records and maps are filled, and the fallbacks are
// taken from those. Without the file the records are still created, with no templates in them, and
// each missing name is logged.
void createTemplates(World& world) {
    TemplateFile file(world);
    const auto text = Files::readGame("texts/battle_templates.txt");
    if (!text) LogHelper::LogError("texts/battle_templates.txt is missing");
    file.read(text.value_or(""));
// Passes the type and also its name as text, which fill needs for names such as
// "EffectConfigData.BossZaDi".
#define FILL(Config) fill<Config>(world, file, #Config)
    FILL(PlayerConfigData);
    FILL(DroppedItemConfigData);
    FILL(EffectConfigData);
    FILL(BuffEffectConfigData);
    FILL(BossFenceConfigData);
    FILL(JiGuanConfigData);
    FILL(MonsterDecorateData);
    FILL(PetConfigData);
    FILL(PetSkillConfigData);
    FILL(SkillConfigData);
#undef FILL
    number(file, "hero_", heroTemplates);
    number(file, "opponent_", opponentTemplates);
    number(file, "monster_", monsterTemplates);
    number(file, "skill", bulletTemplates);
    unknownHero = file.named["player0"];
    unknownMonster = monsterTemplates[1100];
    emptyBullet = file.named["skillEmpty"];
    world.create(MonsterConfigData{}, MonsterSkillConfigData{}, Kept{});
}

static Entity known(const IdMap<Entity>& templates, int id, Entity other) {
    const Entity* found = templates.find(id);
    return found ? *found : other;
}

Entity GeneralHelper::GetPlayerEntity(int heroResID) { return known(heroTemplates, heroResID, unknownHero); }
Entity GeneralHelper::GetOpponentEntity(int heroResID) {
    return known(opponentTemplates, heroResID, opponentTemplates[1]);
}
Entity GeneralHelper::GetEntityFormMonsterID(int monsterResID) {
    return known(monsterTemplates, monsterResID, unknownMonster);
}
Entity GeneralHelper::GetSkillEntity(int skillRes) { return known(bulletTemplates, skillRes, emptyBullet); }

// Takes the record from the caller instead of the maps. The default serves pet 101 as well as
// unknown ids.
Entity GeneralHelper::GetPetEntity(int petID, const PetConfigData& config) {
    switch (petID) {
    case 102:
        return config.Pet102;
    case 103:
        return config.Pet103;
    case 201:
        return config.Pet201;
    case 202:
        return config.Pet202;
    case 203:
        return config.Pet203;
    case 301:
        return config.Pet301;
    case 302:
        return config.Pet302;
    case 303:
        return config.Pet303;
    case 1101:
        return config.Pet1101;
    case 2101:
        return config.Pet2101;
    case 3101:
        return config.Pet3101;
    default:
        return config.Pet101;
    }
}

// Numbers other than the two named kinds get penhuoPrefab, so a new kind with a template of its
// own needs a case here.
Entity GeneralHelper::GetEntityFormJiGuanID(int jiguanID, const JiGuanConfigData& config) {
    switch (eJiGuanType(jiguanID)) {
    case eJiGuanType::JinKuang:
        return config.jinkuangPrefab;
    case eJiGuanType::JiTan:
        return config.jitanPrefab;
    default:
        return config.penhuoPrefab;
    }
}

// A display type without a case gets emptyEntity.
Entity GeneralHelper::GetBuffEffectEntity(E_BuffDisplayType displayType, const BuffEffectConfigData& config) {
    using enum E_BuffDisplayType;
    switch (displayType) {
    case frozen:
        return config.frozenEntity;
    case burning:
        return config.burningEntity;
    case bleeding:
        return config.bleedingEntity;
    case frostbittenBleeding:
        return config.dongShangEntity;
    case slowness:
        return config.jianSuEntity;
    case stun:
        return config.stunEntity;
    case mabi:
        return config.mabiEntity;
    default:
        return config.emptyEntity;
    }
}
