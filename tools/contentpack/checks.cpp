/*
 * Looks through the loaded game data, texts and news for what would fail or go unseen in play, and
 * describes each fault in a line of text. FindGameFaults walks all records once, giving each to
 * the checks of names, of required fields and of abilities that set themselves off, and then looks
 * at the player's levels and the sections as a whole. The other three functions stand alone.
 * Nothing here changes the data or stops at a fault: the lists go back to the caller, empty when
 * all is well. A fault about a record begins with the record's place, by which Sources::WithFile
 * finds the file to blame.
 */
#include "checks.h"

#include <algorithm>
#include <map>

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects_movement.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/meta/levelling.h"
#include "config/root/settings.h"
#include "foundation/text/culture.h"
#include "foundation/utils/lists.h"
#include "protostore/records/field_access.h"
#include "protostore/records/record_walk.h"

namespace grindle {
namespace {

using Faults = std::vector<std::string>;

// Case counts: "hitSound" ends with "Sound", but "hitsound" only with "sound", which is why
// NamesFor lists both.
bool EndsWithAny(std::string_view text, std::initializer_list<std::string_view> ends) {
    return std::ranges::any_of(ends, [&](std::string_view end) { return text.ends_with(end); });
}

// A field's name says what kind of name it holds.
const std::set<std::string>* NamesFor(std::string_view field, const Names& names) {
    // The first rule that fits decides. Null means that the field holds no name known here, and
    // CheckNames then leaves it alone.
    if (field.starts_with("sfx") || EndsWithAny(field, {"Sfx", "sound", "Sound", "SoundTrigger"}) ||
        field == "soundTrigger" || field == "voiceOverName") {
        return &names.sounds;
    }
    if (EndsWithAny(field, {"Music"})) return &names.music;
    if (field.starts_with("animationTrigger") || field.ends_with("AnimationTrigger")) {
        return &names.triggers;
    }
    if (field == "attachToBone") return &names.parts;
    if (field == "commentatorClassIntroLine") return &names.announcements;
    return nullptr;
}

// Whether a field names the model of a hero or of what he wears.
bool IsModel(const ProtoItem& record, std::string_view field) {
    // Many kinds of record may have a prototype_id, but only that of a character has to show
    // something.
    if (field == "prototype_id") return As<CharacterEntityTemplate>(&record) != nullptr;
    // Beginnings are compared, so a field with more behind these words, such as an "_id", is
    // covered as well.
    return field.starts_with("rightWeaponPrototype") || field.starts_with("leftWeaponPrototype") ||
           field.starts_with("backpackPrototype") || field.starts_with("skinPrototype");
}

void CheckNames(const std::string& place, const ProtoItem& record, const Names& names,
                Faults& faults) {
    const auto check = [&](const FieldType& field) {
        // The cast below holds only for a single string, so lists and other encodings must leave
        // here.
        if (field.encoding != Encoding::String || field.list) return;
        const auto& name = *static_cast<const std::string*>(ValueOf(record, field));
        // This comes before the test for references, so a model is checked even where its field
        // refers to a record. An empty name passes: whether a field may be empty is for
        // CheckMissing to say.
        if (IsModel(record, field.name) && !name.empty() && !names.models.contains(name)) {
            faults.push_back(place + "." + std::string(field.name) + " names \"" + name +
                             "\", which shows nothing");
        }
        // A reference names a record, and the sets in Names hold none of those.
        if (field.referred) return;
        const std::set<std::string>* known = NamesFor(field.name, names);
        if (known && !name.empty() && !known->contains(name)) {
            faults.push_back(place + "." + std::string(field.name) + " names \"" + name +
                             "\", which is not there");
        }
    };
    // Climbs from the record's own type to its bases, so that inherited fields are checked too.
    for (const RecordType* type = &record.Type(); type; type = type->base) {
        for (const FieldType& field : type->fields) check(field);
    }
}

void CheckMissing(const std::string& place, const ProtoItem& record, Faults& faults) {
    // Adds a fault for each field that is empty, so one level can have several.
    const auto require = [&](const char* field, bool isThere) {
        if (!isThere) faults.push_back(place + "." + field + " is missing");
    };
    // A record of another kind gives null here and is passed over.
    if (const auto* rule = As<LevelRuleTemplate>(&record)) require("steps", !rule->steps.empty());
    if (const auto* scene = As<LevelSceneTemplate>(&record)) {
        require("scene", !scene->scene.empty());
    }
    if (const auto* level = As<LevelTemplate>(&record)) {
        require("ruleset_id", !level->ruleset_id.empty());
        require("scene_id", !level->scene_id.empty());
        require("levelSettings_id", !level->levelSettings_id.empty());
        require("scoring_id", !level->scoring_id.empty());
        require("loadingScreen_id", !level->loadingScreen_id.empty());
        require("typeIcon_id", !level->typeIcon_id.empty());
        require("description", !level->description.empty());
    }
}

// Whether a record is of a kind that players meet only because something else leads to it.
bool NeedsMention(const ProtoItem& record) {
    constexpr uint32_t kForCustomRooms = 2;
    // A level with the tag for custom rooms can be met without being named anywhere; each other
    // level has to be named.
    if (const auto* level = As<LevelTemplate>(&record)) {
        return !Contains(level->tags_id, kForCustomRooms);
    }
    // Characters are entities too, but are left out, so a hero whom nothing names is no fault.
    const bool isThing = As<EntityTemplate>(&record) && !As<CharacterEntityTemplate>(&record);
    return isThing || As<AbilityTemplate>(&record) || As<EffectTemplate>(&record) ||
           As<GearTemplate>(&record);
}

// The abilities that each ability brings about: by itself, and with the mines that it sets off.
using Consequences = std::multimap<std::string, std::string>;

Consequences FindConsequences(const GameConfig& config) {
    Consequences found;
    ForEachRecord(config, [&](const std::string&, const ProtoItem& record) {
        // Mines link two abilities: the one that lays them leads to the one that they produce.
        if (const auto* mines = As<ProximityDetonationEffectTemplate>(&record)) {
            found.emplace(mines->landingAbility_id, mines->produceAbility_id);
        } else if (const auto* ability = As<AbilityTemplate>(&record)) {
            for (const std::string& id : ability->addedAbilities_id) found.emplace(ability->id, id);
            // Ends the work on this record only; the walk goes on with the next.
            if (!ability->output) return;
            for (const std::string& id : ability->output->subAbilities_id) {
                found.emplace(ability->id, id);
            }
        }
    });
    return found;
}

// Searches in depth from one ability to another. If B adds C and C has A as a sub-ability, B leads
// to A. The set seen must be empty at the first call and is shared by the whole search: an ability
// met twice is not followed again, so a ring such as B, C, B ends with false.
bool LeadsTo(const Consequences& consequences, const std::string& from, const std::string& to,
             std::set<std::string>& seen) {
    if (from == to) return true;
    if (!seen.insert(from).second) return false;
    const auto [first, last] = consequences.equal_range(from);
    return std::any_of(first, last, [&](const auto& next) {
        return LeadsTo(consequences, next.second, to, seen);
    });
}

// What an ability sets off may not lead to that ability again.
void CheckMines(const std::string& place, const ProtoItem& record, const Consequences& consequences,
                Faults& faults) {
    const auto* mines = As<ProximityDetonationEffectTemplate>(&record);
    std::set<std::string> seen;
    // The search starts at what the mines produce. Mines that produce the very ability that lays
    // them are found at once, as both ids are equal; without the test for an empty id, two unset
    // ids would look the same.
    if (mines && !mines->landingAbility_id.empty() &&
        LeadsTo(consequences, mines->produceAbility_id, mines->landingAbility_id, seen)) {
        faults.push_back(place + ".produceAbility_id would set itself off for ever");
    }
}

// The player's levels count from 1 without gaps.
void CheckPlayerLevels(const GameConfig& config, Faults& faults) {
    std::vector<const PlayerLevelTemplate*> levels;
    // Pointers are sorted, so the order in the config stays as it is.
    for (const auto& level : config.playerLevels) levels.push_back(level.Get());
    std::ranges::sort(levels, {}, &PlayerLevelTemplate::level);
    for (size_t i = 0; i < levels.size(); ++i) {
        const auto expected = static_cast<int>(i) + 1;
        // Levels 1, 2, 4 fail at the third, which is 4 where 3 is next; 1, 2, 2 fail there too, so
        // doubles are found as well as gaps.
        if (levels[i]->level == expected) continue;
        faults.push_back("PlayerLevelTemplate " + levels[i]->id + ".level is " +
                         std::to_string(levels[i]->level) + " where " + std::to_string(expected) +
                         " is next");
        // One gap shifts the levels behind it, so only the first is told.
        return;
    }
}

void CheckSections(const GameConfig& config, Faults& faults) {
    if (!config.uiFrontEnd) faults.push_back("uiFrontEnd is missing, and no screen works");
    if (!config.GameplaySettings) {
        faults.push_back("GameplaySettings is missing, and no match starts");
    }
    // The section is tested before its field is read, and both failures give the same fault.
    if (!config.Settings || config.Settings->versioning.empty()) {
        faults.push_back("Settings.versioning is empty, and nobody may log in");
    }
}

}  // namespace

std::vector<std::string> FindGameFaults(const GameConfig& config, const Names& names) {
    Faults faults;
    // Gathered from all records before the walk, since a chain may run through records that come
    // later.
    const Consequences consequences = FindConsequences(config);
    ForEachRecord(config, [&](const std::string& place, const ProtoItem& record) {
        CheckNames(place, record, names, faults);
        CheckMissing(place, record, faults);
        CheckMines(place, record, consequences, faults);
    });
    CheckPlayerLevels(config, faults);
    CheckSections(config, faults);
    return faults;
}

std::vector<std::string> FindLostThings(const GameConfig& config) {
    // FindUnmentioned asks NeedsMention which records count; each name it gives back becomes the
    // start of a fault.
    Faults faults = FindUnmentioned(config, NeedsMention);
    for (std::string& name : faults) name += " is named nowhere, so nobody meets it";
    return faults;
}

std::vector<std::string> FindTextFaults(const LangConfig& texts) {
    Faults faults;
    // A translation with an empty value counts as none.
    const auto in = [](const Translation& text, const std::string& language) {
        return std::ranges::any_of(text.translations, [&](const auto& each) {
            return each->key == language && !each->value.empty();
        });
    };
    for (const auto& text : texts.translations) {
        // Each key has to be the id of a language, or nobody could choose to read that text.
        for (const auto& each : text->translations) {
            if (texts.GetLanguageById(each->key)) continue;
            faults.push_back("Translation " + text->id + " is written in \"" + each->key +
                             "\", which is no language");
        }
    }
    for (const auto& language : texts.languages) {
        const std::string place = "LanguageConfig " + language->id;
        if (!FindCulture(language->defaultCulture)) {
            faults.push_back(place +
                             ".defaultCulture is not known, and so not how it writes numbers");
        }
        // Texts marked as not to be translated are never missed.
        const auto lacks = [&](const auto& text) {
            return !text->doNotTranlate && !in(*text, language->id);
        };
        const auto missing = std::ranges::count_if(texts.translations, lacks);
        // A language that is not enabled may have gaps, though its culture has been checked above.
        // With none missing, the search below would find nothing to point to.
        if (!language->enabled || missing == 0) continue;
        faults.push_back(place + " lacks " + std::to_string(missing) + " texts, " +
                         (*std::ranges::find_if(texts.translations, lacks))->id + " first");
    }
    return faults;
}

std::vector<std::string> FindNewsFaults(const NewsConfig& news) {
    Faults faults;
    // The default look is asked for once, whether or not a story uses it.
    const NewsFeedTemplate* look = news.GetTemplateById("default");
    if (!look || look->feedPrototype_id.empty()) {
        faults.push_back("NewsFeedTemplate default is missing, and so is the look of many stories");
    }
    for (const auto& story : news.stories) {
        const std::string place = "NewsFeedStory " + story->id;
        // An id is refused when it is empty or has a "|" anywhere in it.
        if (story->id.empty() || story->id.find('|') != std::string::npos) {
            faults.push_back(place + ".id cannot be remembered as seen");
        }
        if (story->items.empty()) faults.push_back(place + ".items is missing");
        // Equal times are a fault too: a story from 1000 to 1000 would have no time to be shown.
        if (story->endTimeMsecs <= story->startTimeMsecs) {
            faults.push_back(place + ".endTimeMsecs is before it starts");
        }
    }
    return faults;
}

}  // namespace grindle
