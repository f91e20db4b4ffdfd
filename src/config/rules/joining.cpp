#include "config/rules/joining.h"

#include <algorithm>

#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/gameplay/modifiers.h"
#include "config/root/settings.h"
#include "config/rules/levels.h"

namespace grindle {
namespace {

constexpr size_t kLongestText = 256;
constexpr int64_t kLastDate = 253402300799999;  // the end of the year 9999

// A gem adds its modifiers once for each place it is in, each hero has at most one perk, and only
// so many boosters run at once.
size_t MostModifiers(const GameConfig& config) {
    size_t places = config.entities.size();
    for (const auto& level : config.playerLevels) {
        if (level) places += level->socketUnlocks_id.size();
    }
    size_t largest = 0;
    for (const auto& gem : config.gearGems) {
        if (gem) largest = std::max(largest, gem->passiveModifiers.size());
    }
    size_t largestBooster = 0;
    for (const auto& booster : config.boosters) {
        if (booster) largestBooster = std::max(largestBooster, booster->modifiers.size());
    }
    const float boosters = config.Settings ? std::max(config.Settings->maxActiveBoosters, 0.0f) : 0;
    return places * largest + static_cast<size_t>(boosters) * largestBooster;
}

bool IsKnown(const ValueModifier& modifier, const GameConfig& config) {
    const auto isAmong = [&](const List<Box<ValueModifier>>& modifiers) {
        return std::ranges::any_of(
            modifiers, [&](const auto& known) { return known && Equal(*known, modifier); });
    };
    return std::ranges::any_of(
               config.gearGems,
               [&](const auto& gem) { return gem && isAmong(gem->passiveModifiers); }) ||
           std::ranges::any_of(config.boosters, [&](const auto& booster) {
               return booster && isAmong(booster->modifiers);
           });
}

}  // namespace

bool AcceptNetworkSetup(WorldSetupTO& setup, bool isReleaseBuild) {
    setup.recording.reset();
    if (!setup.level() || !setup.level()->ruleset()) return false;
    const bool forDevelopers = setup.devMode || setup.devSkipStart || setup.devMaxPlayers > 0;
    return !isReleaseBuild || !forDevelopers;
}

bool IsFair(const CharacterTO& character) {
    const CharacterCardTO* card = character.card.Get();
    const CharacterCardTemplate* known = card ? card->template_() : nullptr;
    return known && GetCardLevel(known->leveling(), card->level);
}

bool IsFair(const WorldPlayerTO& player, const GameConfig& config) {
    const auto isShort = [](const std::string& text) { return text.size() <= kLongestText; };
    return isShort(player.name) && isShort(player.varnel) && isShort(player.guildId) &&
           isShort(player.engineVersion) && isShort(player.appVersion) &&
           isShort(player.cmsVersion) && player.characters.size() <= config.characterCards.size() &&
           player.modifiers.size() <= MostModifiers(config) &&
           std::ranges::all_of(
               player.characters,
               [](const auto& character) { return character && IsFair(*character); }) &&
           std::ranges::all_of(player.modifiers, [&](const auto& modifier) {
               return modifier && IsKnown(*modifier, config);
           });
}

bool IsPlayedOffline(const LevelTemplate& level) {
    return level.offlineMode == YesNoAuto::Yes || !level.ruleset() ||
           level.ruleset()->maxPlayers < 2;
}

bool CanRejoin(const MatchJoinInfoTO& match, const MultiplayerConfig& config, DateTime now,
               std::string_view cmsVersion, std::string_view engineVersion) {
    // A damaged file can hold any time.
    if (match.timeMsecs < 0 || match.timeMsecs > kLastDate) return false;
    return config.forceRejoinMatch && match.setup && match.setup->level() &&
           now - match.time() <= config.forceRejoinTimeFrame() && match.cmsVersion == cmsVersion &&
           match.engineVersion == engineVersion;
}

}  // namespace grindle
