/*
 * Shows the hero named by a signal and remembers him in shown_, so that he can be drawn again
 * without a new signal. The signals are connected in AddEvents and let go in RemoveEvents. A
 * changed skin redraws only the model, not the other parts.
 */
#include "menus/heroes/hero_details.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "engine/container/container.h"
#include "meta/economy/player_character_cards.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void HeroDetails::Inject(Container& scope) {
    scope.Get(user_, populate_, gearSkinChanged_);
}

void HeroDetails::AddEvents() {
    populates_ = Connection(*populate_, Bind<&HeroDetails::Populate>(this));
    skinChanges_ = Connection(*gearSkinChanged_, Bind<&HeroDetails::DrawPortrait>(this));
    // RemoveEvents gave the model back, so the remembered hero is drawn anew. He equals shown_,
    // and without ForceRefresh the portrait and the abilities would be skipped.
    if (!returnToPoolEachTime || !shown_.Hero) return;
    HeroDetailPopulationInfo again = shown_;
    again.ForceRefresh = true;
    Populate(again);
}

void HeroDetails::RemoveEvents() {
    populates_ = {};
    skinChanges_ = {};
    if (returnToPoolEachTime && portraitView) portraitView->ReturnToPool();
}

void HeroDetails::Populate(const HeroDetailPopulationInfo& info) {
    // Must be compared before shown_ is overwritten.
    const bool isOther = info.Hero != shown_.Hero || info.ForceRefresh;
    shown_ = info;
    if (!info.Hero) return;
    if (isOther) PopulatePortrait(*info.Hero);
    if (isOther && abilityList) abilityList->Populate(info.Hero);
    if (perkList) perkList->ShowHero(*info.Hero);
    if (WeaponsRooster) {
        // The hero is captured by value, so the query keeps asking about him without reading
        // shown_.
        WeaponsRooster->SetQueryCallback([user = user_, hero = info.Hero] {
            return user->Profile.CharacterCards.GetRoosterCount(hero);
        });
    }
    if (PerksRooster) {
        PerksRooster->SetQueryCallback([user = user_, hero = info.Hero] {
            return user->Profile.Heroes.GetPerkRoosterCount(hero);
        });
    }
    DrawPortrait();
}

void HeroDetails::PopulatePortrait(const CharacterEntityTemplate& hero) const {
    if (!portrait) return;
    const PlayerHeroTO* known = user_->Profile.Heroes.GetHeroTO(&hero);
    known ? portrait->Populate(*known, false) : portrait->Populate(hero, false);
}

// The hero's model is made anew, because what he wears may look different.
void HeroDetails::DrawPortrait() {
    constexpr float kNarrowest = 5;  // degrees
    if (!portraitView || !shown_.Hero) return;
    portraitView->ReturnToPool();
    portraitView->Populate(*shown_.Hero);
    if (!portraitView->camViewImg) return;
    // Smaller angles are raised to the minimum: 0 becomes 5, while 30 stays 30.
    portraitView->camViewImg->SetFOV(std::max(kNarrowest, shown_.Hero->heroDetailsCameraFOV));
}

}  // namespace grindle
