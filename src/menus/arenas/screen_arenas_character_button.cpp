#include "menus/arenas/screen_arenas_character_button.h"

#include "engine/container/container.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ScreenArenasCharacterButton::Inject(Container& scope) {
    scope.Get(user_);
}

void ScreenArenasCharacterButton::OnStart() {
    if (button) button->Clicked.Add(Bind<&ScreenArenasCharacterButton::OnClicked>(this));
}

void ScreenArenasCharacterButton::Populate(const ArenaTemplate* arena, const EntityTemplate& entity,
                                           bool owned) {
    Arena = arena;
    Entity = &entity;
    if (entityPortrait) {
        entityPortrait->Populate(entity, false);
        entityPortrait->SetPortraitGrayscale(!owned);
    }
    SetAllActive(owned, ownedGOs);
    SetAllActive(!owned, notOwnedGOs);
    if (!rooster) return;
    rooster->SetQueryCallback(
        [user = user_, hero = &entity] { return user->Profile.Heroes.GetRoosterCount(hero); });
}

void ScreenArenasCharacterButton::SetSelected(bool selected) const {
    if (!button) return;
    button->SetInteractivity(selected ? Interactivities::Disabled : Interactivities::Enabled);
}

}  // namespace grindle
