/*
 * Fills a hero's button from the profile: he counts as owned once a card of his is found, and that
 * decides between his saved state and a grey portrait with the division that unlocks him.
 */
#include "menus/heroes/main_hero_button.h"

#include "app/config/game_config_handle.h"
#include "engine/container/container.h"
#include "meta/economy/player_character_cards.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void MainHeroButton::Inject(Container& scope) {
    scope.Get(gameConfig_, user_);
}

void MainHeroButton::Populate(const EntityTemplate& hero) {
    PlayerProfile& profile = user_->Profile;
    Owned = profile.CharacterCards.FindACardForEntity(hero) != nullptr;
    SetActiveIfExists(OwnsGO, Owned);
    SetActiveIfExists(NotOwnedGO, !Owned);
    if (portrait) {
        Owned ? portrait->Populate(profile.Heroes.GetOrCreateHeroTO(hero), true)
              : portrait->Populate(hero, true);
        portrait->SetPortraitGrayscale(!Owned);
    }
    if (rooster) {
        // The callback keeps references to the profile and the hero, so both must outlive its use.
        rooster->SetQueryCallback(
            [&profile, &hero] { return profile.Heroes.GetRoosterCount(&hero); });
    }
    const TrophyDivision* unlocking =
        Owned ? nullptr : gameConfig_->Cache().GetTrophyDivisionHeroUnlocked(&hero);
    // Hidden for an owned hero, and also for one whom no division unlocks.
    SetActiveIfExists(unlocksAtDivision, unlocking != nullptr);
    if (unlocksAtDivision && unlocking) unlocksAtDivision->Populate(unlocking);
}

}  // namespace grindle
