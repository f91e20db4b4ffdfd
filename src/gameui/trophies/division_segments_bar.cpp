/*
 * Builds one section of the trophy road and shows progress in it. Populate finds the range and its
 * divisions and has to come first. SetDisplayingTrophies then moves the fill by the trophies
 * shown, but picks the looks by what was reached, compared with the call before.
 */
#include "gameui/trophies/division_segments_bar.h"

#include "app/config/game_config_handle.h"
#include "config/meta/arenas.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/trophies/hero_unlocks.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

using enum DivisionSegmentState;

// For a range from 100 to 200, reaching 90 gives Locked, going from 90 to 120 JustPassed, and from
// 120 to 150 Current; 200 is still Current, 201 is Unlocked. A negative before means that nothing
// was shown yet, so nothing counts as newly passed. JustPassed holds until after falls below from.
DivisionSegmentState GetSegmentState(const std::optional<DivisionSegmentState>& now, int from,
                                     int to, int before, int after) {
    if (after < from) return Locked;
    const bool passedNow = before >= 0 && before < from;
    if (passedNow || now == JustPassed) return JustPassed;
    return after > to ? Unlocked : Current;
}

void DivisionSegmentsBar::OnCreate() {
    HideIfParented(subDivisionPrototype);
}

void DivisionSegmentsBar::Inject(Container& scope) {
    scope.Get(gameConfig_);
}

void DivisionSegmentsBar::Populate(const TrophyDivision& tier,
                                   const std::vector<const EntityTemplate*>& unlocks) {
    division_ = &tier;
    // A tier at 0, divisions at 100 and 200 and the next tier at 300 give a section from 0 to 300
    // with marks for 0, 100 and 200. Without a next tier it ends where the last division begins.
    section_ = {tier.minTrophies, tier.minTrophies};
    std::vector<const TrophyDivision*> divisions{&tier};
    for (const TrophyDivision* next : gameConfig_->Cache().SortedTrophyDivisions) {
        if (next->minTrophies <= section_.minTrophies) continue;
        section_.maxTrophies = next->minTrophies;
        section_.hasNextTier = next->isDivisionTier;
        if (section_.hasNextTier) break;
        divisions.push_back(next);
    }
    // The marks need the final end of the section, so they wait for the loop.
    for (const TrophyDivision* division : divisions) AddSubDivision(*division);
    if (heightVarientTarget) initialHeightVarientPos_ = heightVarientTarget->AnchoredPosition();
    if (divisionUi) divisionUi->Populate(&tier);
    ShowUnlocks(unlocks, unlocksHolder, unlockEntityUis);
}

// A division stands where its trophies lie in the section.
void DivisionSegmentsBar::AddSubDivision(const TrophyDivision& division) {
    DivisionSegmentStateUI* state = nullptr;
    if (subDivisionPrototype && subDivisionsHolder) {
        SceneObject& label =
            GetEngine().Instantiate(subDivisionPrototype->Object(), subDivisionsHolder);
        label.SetActive(true);
        for (const size_t text : {0, 1}) {
            label.Get<TextsSymbol>()->SetText(division.tierNumber, text);
        }
        if (auto* rect = label.Get<UiRect>()) {
            const float part = PartOfWay(section_.minTrophies, section_.maxTrophies,
                                         static_cast<float>(division.minTrophies));
            const Placement place = rect->GetPlacement();
            // Both x anchors get the same share, so the mark keeps its place in the holder at
            // whatever width.
            rect->SetAnchors({part, place.anchorMin.y}, {part, place.anchorMax.y});
        }
        state = label.Get<DivisionSegmentStateUI>();
    }
    // Listed even without a label, since its start is where the division before it ends.
    subDivisions_.push_back({&division, state});
}

void DivisionSegmentsBar::SetDisplayingTrophies(int trophies, int reached) {
    if (trophies == displayingTrophies_) return;
    // The first call passes -1 as before, so divisions reached earlier are not marked as just
    // passed.
    UpdateLockStates(std::exchange(reachedTrophies_, reached), reached);
    const float part =
        PartOfWay(section_.minTrophies, section_.maxTrophies, static_cast<float>(trophies));
    if (fillImage) fillImage->SetFillAmount(part);
    if (fillSlider) fillSlider->SetValue(part);
    displayingTrophies_ = trophies;
}

void DivisionSegmentsBar::UpdateLockStates(int before, int after) const {
    const auto update = [=](DivisionSegmentStateUI* ui, int from, int to) {
        if (ui) ui->SetState(GetSegmentState(ui->State(), from, to, before, after));
    };
    update(stateUi, section_.minTrophies, section_.maxTrophies);
    for (size_t i = 0; i < subDivisions_.size(); ++i) {
        const bool isLast = i + 1 == subDivisions_.size();
        update(subDivisions_[i].state, subDivisions_[i].division->minTrophies,
               isLast ? section_.maxTrophies : subDivisions_[i + 1].division->minTrophies);
    }
}

void DivisionSegmentsBar::SetWidth(float width, float heightVarient) {
    Object().Get<UiRect>()->SetSize(0, width);
    if (!heightVarientTarget) return;
    // Counted from the position that Populate stored, so repeated calls do not add up.
    heightVarientTarget->SetAnchoredPosition(initialHeightVarientPos_ +
                                             glm::vec2(0, heightVarient));
}

}  // namespace grindle
