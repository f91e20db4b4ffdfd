/*
 * Lists the abilities of a hero, one copied element for each. The list clears its old copies,
 * instantiates the prototype under its holder for each ability and lets the copy fill itself with
 * icon and texts. A null hero or one that is not a character leaves the list empty.
 */
#include "gameui/heroes/class_info_ability_list_element.h"

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/entities.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ClassInfoAbilityElement::Inject(Container& scope) {
    scope.Get(assets_);
}

void ClassInfoAbilityElement::Populate(const EntityAbilityInfoTemplate& info) const {
    if (iconImg) iconImg->SetSprite(assets_->Load<Sprite>(info.icon()));
    if (nameTxt) nameTxt->SetText(info.name);
    if (descTxt) descTxt->SetText(info.desc);
    if (typeDescTxt) typeDescTxt->SetText(info.typeDesc);
    // A filled element starts unlocked, so SetLocked has to come after Populate.
    SetLocked(false, "");
}

void ClassInfoAbilityElement::SetLocked(bool locked, std::string_view lockedAt) const {
    SetActiveIfExists(unlockedContainer, !locked);
    SetActiveIfExists(lockedContainer, locked);
    if (lockedAtTxt) lockedAtTxt->SetText(lockedAt);
}

void ClassInfoAbilityListElement::Inject(Container& scope) {
    scope.Get(assets_);
}

void ClassInfoAbilityListElement::OnWake() {
    HideIfParented(abilityInfoPrototype);
}

void ClassInfoAbilityListElement::Populate(const EntityTemplate* hero) {
    // Comes before the checks below, so that the abilities of the previous hero vanish even when
    // nothing replaces them.
    for (SceneObject* old : std::exchange(elements_, {})) old->Destroy();
    const auto* character = dynamic_cast<const CharacterEntityTemplate*>(hero);
    if (!character || !abilityInfoPrototype || !abilityInfosHolder) return;
    for (const auto& info : character->abilitiesInfo) {
        auto* element = assets_->InstantiateInjected(abilityInfoPrototype, abilityInfosHolder);
        // OnWake may have hidden the prototype, and its copy would be hidden too.
        element->Object().SetActive(true);
        element->Populate(*info);
        elements_.push_back(&element->Object());
    }
}

}  // namespace grindle
