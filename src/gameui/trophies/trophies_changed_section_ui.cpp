/*
 * Switches a strip section between its reached and not reached looks, and plays the change.
 */
#include "gameui/trophies/trophies_changed_section_ui.h"

#include "engine/frame/engine.h"
#include "gameui/trophies/hero_unlocks.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void TrophiesChangedSectionUi::OnCreate() {
    // The sequence is left to OnTriggerSequence in SetReached, so that merely showing the section
    // does not play it.
    if (justReachedAnimation) justReachedAnimation->ActivationStyle = ActivationStyles::None;
    Draw();
}

void TrophiesChangedSectionUi::Draw() const {
    SetAllActive(reached_, reachedGos);
    SetAllActive(!reached_, notReachedGos);
}

void TrophiesChangedSectionUi::Populate(const TrophyDivision& division,
                                        const std::vector<const EntityTemplate*>& unlocks) {
    if (divisionUi) divisionUi->Populate(&division);
    ShowUnlocks(unlocks, unlocksHolder, unlockEntityUis);
}

void TrophiesChangedSectionUi::SetReached(bool reached) {
    // Set before the early return, so a first SetReached(false), which changes nothing, still
    // counts as the first showing, and a later true plays.
    const bool isSeen = std::exchange(canAnimate_, true);
    if (std::exchange(reached_, reached) == reached) return;
    Draw();
    if (!isSeen) return;
    if (reached && justReachedAnimation) justReachedAnimation->OnTriggerSequence();
    GetEngine().audio.Post(reached ? reachedSound : downDivisionSound);
}

}  // namespace grindle
