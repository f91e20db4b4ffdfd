#include "match/runtime/hero_numbers.h"

#include <algorithm>

#include "app/config/game_config_handle.h"
#include "config/gameplay/entities.h"
#include "config/rules/cards.h"
#include "config/rules/ui_measures.h"
#include "foundation/utils/lists.h"
#include "meta/economy/player_character_cards.h"
#include "meta/profile/user_profile.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

const CharacterTO* FindOwned(const GameWorld& world, const CharacterCardTemplate& card) {
    const auto& all = world.Players->User()->OwnedCharacters();
    const auto found = std::ranges::find_if(
        all, [&](const auto& each) { return each->card->template_() == &card; });
    return found == all.end() ? nullptr : found->Get();
}

bool IsWanted(const CharacterTO& character, const UserProfile* user) {
    if (!user) return character.card->selected;
    const CharacterCardTO* card =
        user->Profile.CharacterCards.FindCurrentCardSelected(*GetEntity(&character));
    return card && card->template_() == character.card->template_();
}

}  // namespace

std::vector<const EntityTemplate*> HeroesByNumber(const GameWorld& world,
                                                  GameConfigHandle& config) {
    const auto& general = InGameUiOf(config.Data());
    std::vector<const EntityTemplate*> heroes;
    for (const CharacterCardTemplate* card : config.Cache().AllCharacterCards) {
        const EntityTemplate* hero = card->entity();
        if (Contains(heroes, hero)) continue;
        if (!world.Players->IsHeroSelectable(hero, world.Setup.DevMode(), false, 0)) continue;
        if (general.hideMissingCardsInGame && !FindOwned(world, *card)) continue;
        heroes.push_back(hero);
    }
    std::ranges::stable_sort(heroes, std::less(), [](const EntityTemplate* hero) {
        return std::pair(-hero->ordering, hero->id);
    });
    return heroes;
}

const CharacterTO* FindUsersHero(const GameWorld& world, GameConfigHandle& config,
                                 const UserProfile* user, const EntityTemplate& hero) {
    const CharacterTO* found = nullptr;
    for (const CharacterCardTemplate* card : config.Cache().AllCharacterCards) {
        if (card->entity() != &hero || (found && IsWanted(*found, user))) continue;
        if (const CharacterTO* owned = FindOwned(world, *card)) found = owned;
    }
    return found;
}

}  // namespace grindle
