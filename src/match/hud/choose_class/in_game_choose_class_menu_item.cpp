/*
 * Keeps a button in step with the character it stands for. SetCharacter works out the power of his
 * card, and OnLateUpdate turns ownership and the team's limit into markers and interactivity.
 * Populate comes first, as it also brings the function that counts the team's heroes; afterwards
 * SetCharacter can change the weapon and leave name and portrait alone.
 */
#include "match/hud/choose_class/in_game_choose_class_menu_item.h"

#include "app/config/game_config_handle.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/level_rules.h"
#include "config/root/game_config.h"
#include "config/rules/cards.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "foundation/math/fixed_math.h"
#include "foundation/text/number_text.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"

namespace grindle {

void InGameChooseClassMenuItem::Inject(Container& scope) {
    scope.Get(world_, gameConfig_);
}

void InGameChooseClassMenuItem::OnWake() {
    button_ = Object().Get<ButtonSymbol>();
    button_->Clicked.Add(Bind<&InGameChooseClassMenuItem::OnClicked>(this));
}

void InGameChooseClassMenuItem::Populate(const CharacterTO& character, std::string_view name,
                                         HeroUsed heroUsed) {
    heroUsed_ = std::move(heroUsed);
    if (nameTxt) nameTxt->SetText(name);
    if (portrait) portrait->Populate(*GetEntity(&character), false);
    SetCharacter(character);
}

void InGameChooseClassMenuItem::SetCharacter(const CharacterTO& character) {
    // Only the pointer is kept, so the character has to live as long as the item shows him.
    character_ = &character;
    const auto& gameplay = OrDefault(gameConfig_->Data().GameplaySettings);
    ValueModifiers modifiers;
    AddCardModifiers(modifiers, *character.card->template_(), character.card->level);
    power_ = modifiers.GetModified(gameplay.powerLevelModTag(),
                                   FixedNumber::FromInt(gameplay.powerLevelDisplayBase));
}

bool InGameChooseClassMenuItem::IsAvailable() const {
    if (!IsOwned()) return false;
    // A limit below 1 means none. With a limit of 1, one use in the team takes the hero; with 2 he
    // is still free.
    const int most = world_->Setup.Ruleset.maxClassPerTeam;
    return !heroUsed_ || most < 1 || heroUsed_(GetEntity(character_)) < most;
}

const char* InGameChooseClassMenuItem::GetAvailableMessage() const {
    return IsAvailable() ? "" : IsOwned() ? "choose-hero-in-use" : "choose-not-owned";
}

void InGameChooseClassMenuItem::UpdateAgainstPower(FixedNumber power) const {
    // A missing card or a power of 0 to compare with gives 0, which hides arrows and text. A power
    // of 120 against 100 gives 20, shown as "+20" with the upward marker.
    const int change = IsOwned() && power > 0 ? FixedMath::RoundToInt(power_ - power) : 0;
    SetActiveIfExists(powerChangeUpGO, change > 0);
    SetActiveIfExists(powerChangeDownGO, change < 0);
    SetActiveIfExists(powerChangeTxt, change != 0);
    if (powerChangeTxt) powerChangeTxt->SetText((change > 0 ? "+" : "") + AddCommasToInt(change));
}

// A hero who is not free can still be looked at.
void InGameChooseClassMenuItem::OnLateUpdate() {
    if (!character_) return;
    const bool isAvailable = IsAvailable();
    SetAllActive(selected_, selectedGOs);
    SetAllActive(!isAvailable && IsOwned(), notAvailableGOs);
    SetAllActive(!IsOwned(), notOwnedGOs);
    button_->SetInteractivity(isAvailable ? Interactivities::Enabled
                                          : Interactivities::DisabledInteractable);
}

}  // namespace grindle
