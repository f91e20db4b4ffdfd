// Which heroes the players of a match may use.
#include <algorithm>

#include "config/gameplay/bots.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/levels.h"
#include "config/meta/cards.h"
#include "config/root/game_config_cache.h"
#include "config/rules/cards.h"
#include "foundation/utils/lists.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

bool WorldPlayers::IsHeroSelectable(const EntityTemplate* hero, bool isDevMode, bool isAi,
                                    int aiTeam) const {
    if (!hero || hero->defaultGears().empty() || !As<CharacterEntityTemplate>(hero)) return false;
    const auto& allowed = isAi ? GetAiHeroTemplates(aiTeam) : Setup->Level.allowedHeroes();
    if ((isAi || !allowed.empty()) && !Contains(allowed, hero)) return false;
    const auto& wanted = Setup->Ruleset.entityTags_id;
    if (wanted.empty()) return GameConfigCache::IsCharacterVisible(hero, isDevMode);
    return std::any_of(wanted.begin(), wanted.end(),
                       [&](uint32_t tag) { return Contains(hero->tags_id, tag); });
}

const std::vector<const EntityTemplate*>& WorldPlayers::GetAiHeroTemplates(int team) const {
    const auto* heroes = &Setup->Gameplay.aiEntityTemplates();
    for (const auto& entry : Setup->Level.allowedAiHeroes) {
        const bool applies = entry->forTeam == team || entry->forTeam == 0;
        if (applies && !entry->allowedHeros().empty()) heroes = &entry->allowedHeros();
    }
    return *heroes;
}

std::unordered_map<const EntityTemplate*, int> WorldPlayers::GetHeroesUsedCounts(
    int team, const WorldPlayer* except) const {
    std::unordered_map<const EntityTemplate*, int> counts;
    if (team == 0) return counts;
    for (const WorldPlayer* player : active_) {
        if (player == except || player->Team != team) continue;
        const EntityTemplate* hero = nullptr;
        if (player->HasActiveEntity()) {
            hero = &player->GetEntity()->Template;
        } else if (player->HeroWaitingToSpawn) {
            hero = GetEntity(player->HeroWaitingToSpawn);
        } else if (Setup->Gameplay.reserveLastHeroWhileDead) {
            hero = GetEntity(player->DiedHeroTO);
        }
        if (hero) ++counts[hero];
    }
    return counts;
}

const CharacterTO* WorldPlayers::PlayerChooseEntity(WorldPlayer& player,
                                                    const CharacterCardTemplate* card,
                                                    bool debugMode) {
    player.OnPlayerInput();
    if (player.Plays(card)) {
        player.HeroWaitingToSpawn = nullptr;
        if (&player == user_) UserChooseEntityResult = YesNoAuto::Yes;
        return player.SpawnedHeroTO;
    }
    const EntityTemplate* hero = card ? card->entity() : nullptr;
    const int limit = Setup->Ruleset.maxClassPerTeam;
    const CharacterTO* character = nullptr;
    if (IsHeroSelectable(hero, debugMode, false, 0) &&
        (limit < 1 || debugMode || GetHeroesUsedCounts(player.Team, &player)[hero] < limit)) {
        const bool lent = debugMode || Contains(Setup->Level.chooseHeroesNotOwned(), hero);
        character = player.FindCharacter(*card, lent);
    }
    if (character) {
        player.HeroWaitingToSpawn = character;
        player.HeroWaitingToChoose = false;
    }
    if (&player == user_) UserChooseEntityResult = character ? YesNoAuto::Yes : YesNoAuto::No;
    return character;
}

std::vector<const CharacterCardTemplate*> WorldPlayers::FindAllCardChoices(bool isDevMode,
                                                                           bool isAi,
                                                                           int team) const {
    std::vector<const CharacterCardTemplate*> choices;
    const auto& allowed = Setup->Level.allowedCharCards();
    for (const CharacterCardTemplate* card : ConfigCache().AllCharacterCards) {
        if ((allowed.empty() || Contains(allowed, card)) &&
            IsHeroSelectable(card->entity(), isDevMode, isAi, team)) {
            choices.push_back(card);
        }
    }
    return choices;
}

std::vector<const CharacterTO*> WorldPlayers::FindAvailableCardChoices(const WorldPlayer& player,
                                                                       bool isDevMode,
                                                                       bool isAi) const {
    const auto& characters = player.OwnedCharacters();
    const auto isSelected = [](const auto& c) { return c->card && c->card->selected; };
    // Only the deck that the player put together counts, if there is one.
    const bool onlySelected = std::any_of(characters.begin(), characters.end(), isSelected);
    const int limit = Setup->Ruleset.maxClassPerTeam;
    auto counts = GetHeroesUsedCounts(player.Team, nullptr);
    std::vector<const CharacterTO*> choices;
    for (const auto& character : characters) {
        const EntityTemplate* hero = GetEntity(character.Get());
        if ((!onlySelected || isSelected(character)) &&
            IsHeroSelectable(hero, isDevMode, isAi, player.Team) &&
            (limit < 1 || counts[hero] < limit)) {
            choices.push_back(character.Get());
        }
    }
    return choices;
}

const CharacterTO* WorldPlayers::GetCardChoiceForAi(const WorldPlayer& player) const {
    const auto choices = FindAvailableCardChoices(player, false, true);
    if (choices.empty()) return nullptr;
    return choices[static_cast<size_t>(World->Random->NextIndex(static_cast<int>(choices.size())))];
}

bool WorldPlayers::UserCanChangeClassNow() const {
    const bool noChoice =
        Setup->Level.allowedHeroes().size() == 1 && !Setup->Level.alwaysShowHeroSelectScreen;
    return user_ && !noChoice && user_->CanChangeClassNow();
}

}  // namespace grindle
