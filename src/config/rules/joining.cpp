/*
 * Decides whether setups, players and interrupted matches that come from elsewhere may be used, by
 * holding them against the configuration. For players it works out upper limits: how many
 * modifiers gems and boosters could bring in all, and how often one of them could occur. A player
 * who exceeds a limit is refused, not trimmed. The functions keep no state, and only
 * AcceptNetworkSetup changes what it is given.
 */
#include "config/rules/joining.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "config/gameplay/entities.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/gameplay/modifiers.h"
#include "config/meta/gear_levels.h"
#include "config/meta/levelling.h"
#include "config/root/settings.h"
#include "config/rules/bonuses.h"
#include "config/rules/levels.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

// Counted in bytes, as std::string does, so a text beyond ASCII reaches it with fewer letters.
// Exactly 256 is still accepted.
constexpr size_t kLongestText = 256;
constexpr int64_t kLastDate = 253402300799999;  // the end of the year 9999

// Null for an entity that is no hero as well as for a hero without levels, so callers need only
// one test.
const HeroLevelsTemplate* LevelsOf(const EntityTemplate* entity) {
    const auto* hero = As<CharacterEntityTemplate>(entity);
    return hero ? hero->leveling() : nullptr;
}

bool Teaches(const HeroLevelsTemplate& levels, const GemTemplate& perk) {
    return std::ranges::any_of(levels.levels, [&](const auto& level) {
        return level && level->perkUnlocked_id == perk.id;
    });
}

size_t MostBoosters(const GameConfig& config) {
    return static_cast<size_t>(GetBoosterPlaces(OrDefault(config.Settings)));
}

// How many modifiers a player can have in all: one gem for each socket and each hero, and boosters.
size_t MostModifiers(const GameConfig& config) {
    // Gem places are the sockets unlocked over all player levels, plus one for each hero that has
    // levels.
    size_t places = 0;
    for (const auto& level : config.playerLevels) {
        if (level) places += level->socketUnlocks_id.size();
    }
    places += std::ranges::count_if(config.entities,
                                    [](const auto& entity) { return LevelsOf(entity.Get()); });
    size_t largest = 0;
    for (const auto& gem : config.gearGems) {
        if (gem) largest = std::max(largest, gem->passiveModifiers.size());
    }
    size_t largestBooster = 0;
    for (const auto& booster : config.boosters) {
        if (booster) largestBooster = std::max(largestBooster, booster->modifiers.size());
    }
    // A ceiling that takes the largest gem for each place. With 5 places, gems of at most 2
    // modifiers, 3 boosters and at most 1 modifier each, it is 5 * 2 + 3 * 1 = 13.
    return places * largest + MostBoosters(config) * largestBooster;
}

size_t CountOf(const ValueModifier& modifier, const List<Box<ValueModifier>>& modifiers) {
    return std::ranges::count_if(
        modifiers, [&](const auto& other) { return other && Equal(*other, modifier); });
}

// How often a player can have one modifier: in each socket he wears one gem, of each hero one perk
// acts, and then there are boosters.
size_t MostOf(const ValueModifier& modifier, const GameConfig& config) {
    // Gems without the modifier are dropped here, so the searches for each socket and hero below
    // run over a short list.
    std::vector<std::pair<const GemTemplate*, size_t>> gems;  // that bring it, and how often
    for (const auto& gem : config.gearGems) {
        const size_t count = gem ? CountOf(modifier, gem->passiveModifiers) : 0;
        if (count > 0) gems.emplace_back(gem.Get(), count);
    }
    // Gives the highest count among the gems that fit a place, or 0 if none fits. If a socket
    // takes one gem with the modifier twice and another with it once, it adds 2, not 3, as only
    // one can be worn.
    const auto most = [&](auto isPossible) {
        size_t found = 0;
        for (const auto& [gem, count] : gems) {
            if (count > found && isPossible(*gem)) found = count;
        }
        return found;
    };
    size_t sum = 0;
    for (const auto& level : config.playerLevels) {
        if (!level) continue;
        for (const uint32_t socket : level->socketUnlocks_id) {
            sum += most([&](const auto& gem) { return Contains(gem.sockets_id, socket); });
        }
    }
    for (const auto& entity : config.entities) {
        const HeroLevelsTemplate* levels = LevelsOf(entity.Get());
        // A hero adds the best perk among those that his levels teach, whatever level he has
        // reached.
        if (levels) sum += most([&](const auto& gem) { return Teaches(*levels, gem); });
    }
    size_t ofBooster = 0;
    for (const auto& booster : config.boosters) {
        if (booster) ofBooster = std::max(ofBooster, CountOf(modifier, booster->modifiers));
    }
    // Assumes the most generous booster in every place, so the result is a limit and not an exact
    // number.
    return sum + ofBooster * MostBoosters(config);
}

}  // namespace

bool AcceptNetworkSetup(WorldSetupTO& setup, bool isReleaseBuild) {
    // Comes before the checks, so the recording is gone even from a setup that is then refused.
    setup.recording.reset();
    if (!setup.level() || !setup.level()->ruleset()) return false;
    // Any one of the three marks a developers' match; that matters in a release build only.
    const bool forDevelopers = setup.devMode || setup.devSkipStart || setup.devMaxPlayers > 0;
    return !isReleaseBuild || !forDevelopers;
}

bool IsFair(const CharacterTO& character) {
    const CharacterCardTO* card = character.card.Get();
    const CharacterCardTemplate* known = card ? card->template_() : nullptr;
    // The level must have a row in the card's own table, so a level beyond its end is refused.
    return known && GetCardLevel(known->leveling(), card->level);
}

// The sizes are tested before the lists are walked, and && stops at the first failure. This order
// bounds the work of the last test, which compares each modifier with all the others.
bool IsFair(const WorldPlayerTO& player, const GameConfig& config) {
    const auto isShort = [](const std::string& text) { return text.size() <= kLongestText; };
    return isShort(player.name) && isShort(player.varnel) && isShort(player.guildId) &&
           isShort(player.engineVersion) && isShort(player.appVersion) &&
           isShort(player.cmsVersion) && player.characters.size() <= config.characterCards.size() &&
           player.modifiers.size() <= MostModifiers(config) &&
           player.boosters_id.size() <= MostBoosters(config) &&
           std::ranges::all_of(player.boosters_id,
                               [&](const auto& id) { return config.GetBoosterById(id); }) &&
           std::ranges::all_of(
               player.characters,
               [](const auto& character) { return character && IsFair(*character); }) &&
           std::ranges::all_of(player.modifiers, [&](const auto& modifier) {
               // A modifier that no gem or booster brings has a limit of 0, while it counts at
               // least itself, so a single one is enough to refuse the player.
               return modifier && CountOf(*modifier, player.modifiers) <= MostOf(*modifier, config);
           });
}

// A level without a ruleset counts as offline, and so does one whose ruleset admits fewer than two
// players, whatever offlineMode says.
bool IsPlayedOffline(const LevelTemplate& level) {
    return level.offlineMode == YesNoAuto::Yes || !level.ruleset() ||
           level.ruleset()->maxPlayers < 2;
}

bool CanRejoin(const MatchJoinInfoTO& match, const MultiplayerConfig& config, DateTime now,
               std::string_view cmsVersion, std::string_view engineVersion) {
    // A match's time may be anything when it comes from a damaged file.
    if (match.timeMsecs < 0 || match.timeMsecs > kLastDate) return false;
    // The setup and its level are tested before the time is used. An age of exactly the time frame
    // still passes, but both versions must be equal to the letter.
    return config.forceRejoinMatch && match.setup && match.setup->level() &&
           now - match.time() <= config.forceRejoinTimeFrame() && match.cmsVersion == cmsVersion &&
           match.engineVersion == engineVersion;
}

}  // namespace grindle
