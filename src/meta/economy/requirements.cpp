/*
 * Decides whether a player meets the requirements of a record, and puts an unmet one into words.
 * Each kind of item has its own Check, which answers with a flag and a text. CheckAny picks it by
 * the type of the item, and CheckAll passes that choice to CheckRequirement. Both public functions
 * take this path, so they judge by the same rules.
 */
#include "meta/economy/requirements.h"

#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/meta/tutorials.h"
#include "config/root/game_config.h"
#include "config/rules/levels.h"
#include "config/rules/requirements.h"
#include "config/transfer/match.h"
#include "config/ui/common.h"
#include "config/ui/menu.h"
#include "foundation/logging/logger.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/meta_errors.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/player_profile.h"
#include "meta/profile/player_tutorial.h"

namespace grindle {
namespace {

using Answer = RequirementAnswer;

// Null when the front end or its texts are not configured. The checks then still decide, but leave
// the text empty.
const UIRequirementsConfig* TextsOf(const PlayerProfile& profile) {
    const auto& screens = profile.Config().uiFrontEnd;
    return screens ? screens->requirements.Get() : nullptr;
}

Answer Check(PlayerProfile& profile, const RequirePlayedLevel& item) {
    const LevelTemplate* level = item.level();
    // A record that names no level can never be met, and it has no name to show.
    if (!level) return {false};
    // The player's number goes first and the wanted one second; swapped, a greater-than test would
    // turn around.
    const bool met = Compare(item.comparer, profile.PlayedLevels.GetPlayedCount(level), item.count);
    const auto* texts = TextsOf(profile);
    return {met, met || !texts ? ""
                               : QZLang::ReplaceString(texts->played,
                                                       {{"name", level->name},
                                                        {"count", AddCommasToInt(item.count)}})};
}

Answer Check(PlayerProfile& profile, const RequireCard& item) {
    const CharacterCardTemplate* card = item.card();
    if (!card) return {false};
    // Without the card, level and copies both count as 0, so a comparer that accepts 0 is met by a
    // player who does not own it.
    const CharacterCardTO* owned = profile.CharacterCards.FindCardTo(card);
    const Replacements values{{"card", card->name},
                              {"level", std::to_string(item.level)},
                              {"count", std::to_string(item.count)}};
    // Level, copies and upgrade are tested in this order, and the first that fails supplies the
    // text.
    if (!Compare(item.levelComparer, owned ? owned->level : 0, item.level)) {
        return {false, QZLang::Tran("requirement-card-level", values, "Own [card] lvl [level]")};
    }
    if (!Compare(item.countComparer, owned ? owned->numCards : 0, item.count)) {
        return {false, QZLang::Tran("requirement-card-count", values, "Own [card] x [count]")};
    }
    // An empty answer means met. Without a card there is no upgrade to judge, and the two
    // comparisons above decide alone.
    if (!owned || !item.canAffordUpgrade) return {};
    // A card with no next level fails here, and so does one that lacks either the copies or the
    // money.
    const auto* next = GetNextCardLevel(card->leveling(), owned->level);
    const bool canUpgrade = next && profile.CharacterCards.HasCardsToUpgrade(*owned) &&
                            profile.Monies.CanAfford(next->price.Get());
    if (canUpgrade) return {};
    return {false, QZLang::Tran("requirement-card-upgrade", values, "Upgrade [card]")};
}

Answer Check(PlayerProfile& profile, const RequireTutorialStep& item) {
    const TutorialStep* step = item.step();
    // The flag works both ways: with finished set to false, the item is met only while the step is
    // still open.
    const bool met = step && profile.Tutorial.IsStepFinished(step) == item.finished;
    return {met, met || !step ? "" : "TutorialStep_" + std::to_string(step->id)};
}

Answer Check(PlayerProfile& profile, const RequireHeroCount& item) {
    const bool met = Compare(item.numOwnedHeroesComparer, profile.Heroes.GetNumOwnedHeroes(),
                             item.numOwnedHeroes);
    const auto* texts = TextsOf(profile);
    return {met, met || !texts
                     ? ""
                     : QZLang::ReplaceString(texts->ownedHeroes,
                                             {{"num", std::to_string(item.numOwnedHeroes)}})};
}

Answer Check(PlayerProfile& profile, const RequireDivision& item) {
    const TrophyDivision* required = item.division();
    const TrophyDivision* reached = profile.Arenas.TrophiesDivision();
    // The tier replaces the division before the comparison. It is looked up anew, so the null test
    // has to come after it.
    if (reached && item.useDivisionTier) {
        reached = profile.ConfigCache().GetTrophyDivisionTierOf(reached);
    }
    if (!required || !reached) return {false};
    // Divisions compare by their least trophies, not by identity: having reached one from 400 on
    // satisfies an at-least test for one from 300 on.
    if (Compare(item.divisionComparer, reached->minTrophies, required->minTrophies)) return {};
    return {false, QZLang::Tran("requirement-division", {{"division", required->name}},
                                "Reach [division]")};
}

// The kind of a requirement is the first that the item is. Kinds of newer data arrive as plain
// items, and count neither way.
template <class... Kinds>
std::optional<Answer> CheckAny(PlayerProfile& profile, const RequirementItem& item) {
    std::optional<Answer> answer;
    const auto tryKind = [&]<class Kind>(const Kind* found) {
        if (found) answer = Check(profile, *found);
        return found != nullptr;
    };
    // The fold stops at the first kind that fits, so a kind derived from another must be listed
    // before it. Only a kind of its own without a Check here is logged; plain items pass in
    // silence.
    if (!(tryKind(As<Kinds>(&item)) || ...) && &item.Type() != &RequirementItem::kType) {
        Logger::Error(MetaErrorCodes::Requirements, "Requirement item handle not found for",
                      item.Type().name);
    }
    return answer;
}

RequirementAnswer CheckAll(PlayerProfile& profile, const RequirementTemplate* requirement) {
    return CheckRequirement(requirement, [&](const RequirementItem& item) {
        // A new kind needs a Check above and an entry in this list.
        return CheckAny<RequirePlayedLevel, RequireCard, RequireTutorialStep, RequireHeroCount,
                        RequireDivision>(profile, item);
    });
}

}  // namespace

bool Requirements::IsRequirementsMet(PlayerProfile& profile,
                                     const RequirementTemplate* requirement) {
    return CheckAll(profile, requirement).met;
}

std::string Requirements::GetRequirement(PlayerProfile& profile,
                                         const RequirementTemplate* requirement) {
    const RequirementAnswer answer = CheckAll(profile, requirement);
    // An unmet requirement needs some words, or it would look as if the player might.
    if (answer.met || !answer.text.empty()) return answer.text;
    // This covers answers without a text, such as that for an item whose level or card is missing.
    return QZLang::Tran("requirement-other", "Not available yet");
}

}  // namespace grindle
