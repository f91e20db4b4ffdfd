/*
 * Shows a change of trophies as a strip of sections that slides along while the number runs from
 * old to new. StartShowStatic or StartSequence stores the numbers before OnStart builds the strip
 * and starts the tween; OnLateUpdate then redraws from displayingTrophies_. minTrophies_ and
 * drawnSections_ are filled in step, so the count from GetPlaceOnStrip serves for both.
 */
#include "gameui/trophies/trophies_changed_dialog.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/arenas.h"
#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "foundation/text/number_text.h"
#include "gameui/trophies/hero_unlocks.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

PlaceOnStrip GetPlaceOnStrip(std::span<const int> minTrophies, int sectionWidth, int trophies) {
    size_t reached = 0;
    while (reached < minTrophies.size() && trophies >= minTrophies[reached]) ++reached;
    const int start = static_cast<int>(reached) * sectionWidth;
    // This also covers an empty list, so minTrophies[reached - 1] below exists.
    if (reached == 0) return {0, 0};
    if (reached == minTrophies.size()) return {reached, static_cast<float>(start)};
    const int next = minTrophies[reached];
    // Here minTrophies[reached - 1] <= trophies < next, so the divisor is above 0 and part runs
    // from -1 up towards 0. With minimums 0, 100 and 300, width 200 and 200 trophies, reached is
    // 2, start is 400 and part is -100 / 200 = -0.5. The offset is 400 + 100 - 100 = 400, halfway
    // between the middles at 300 and 500.
    const auto part =
        static_cast<float>(trophies - next) / static_cast<float>(next - minTrophies[reached - 1]);
    return {reached,
            static_cast<float>(start + sectionWidth / 2) + static_cast<float>(sectionWidth) * part};
}

void TrophiesChangedDialog::OnCreate() {
    HideIfParented(divisionSectionPrototype);
    HideIfParented(subDivisionSectionPrototype);
    if (!container) container = Object().Get<UiRect>();
}

void TrophiesChangedDialog::StartShowStatic(int from, int to) {
    trophiesFrom_ = from;
    trophiesTo_ = to;
}

TaskletPtr TrophiesChangedDialog::StartSequence(int from, int to) {
    StartShowStatic(from, to);
    playsByItself_ = true;
    return StartRoutine(CloseAfterAnimation());
}

Routine TrophiesChangedDialog::CloseAfterAnimation() {
    // The first delay and the duration also drive the tween in Animate, so the end delay is what
    // remains after it.
    co_await Seconds{animationStartDelay + animationDuration + animationEndDelay};
    Close();
}

void TrophiesChangedDialog::OnStart() {
    BaseDialog::OnStart();
    displayingTrophies_ = trophiesFrom_;
    // Sections come first, as Draw works on them. This first Draw also sets the state of the near
    // ones silently, before the number moves.
    AddSections();
    Draw();
    SetAllActive(trophiesTo_ >= trophiesFrom_, positiveGOs);
    SetAllActive(trophiesTo_ < trophiesFrom_, negativeGOs);
    SetActiveIfExists(closeBtn, ShowCloseButton);
    Animate();
}

void TrophiesChangedDialog::AddSections() {
    const auto heroes = GetHeroesByTrophies(gameConfig_->Cache());
    for (const TrophyDivision* division : gameConfig_->Cache().SortedTrophyDivisions) {
        // A tier that starts at 0 gets the subdivision prototype.
        const bool isTier = division->isDivisionTier && division->minTrophies >= 1;
        TrophiesChangedSectionUi* section = assets_->InstantiateInjected(
            isTier ? divisionSectionPrototype : subDivisionSectionPrototype, &container->Object());
        if (!section) continue;
        // Counting drawn sections rather than divisions leaves no gap for one that could not be
        // made. Index 3 at width 200 lies at 700, the middle of its slot.
        const int index = static_cast<int>(drawnSections_.size());
        section->Object().SetActive(true);
        section->Object().Get<UiRect>()->SetAnchoredPosition(
            {index * sectionWidth + sectionWidth / 2, 0});
        const auto unlocks = heroes.find(division->minTrophies);
        section->Populate(*division, unlocks == heroes.end() ? std::vector<const EntityTemplate*>()
                                                             : unlocks->second);
        minTrophies_.push_back(division->minTrophies);
        drawnSections_.push_back(section);
    }
}

void TrophiesChangedDialog::Animate() {
    using T = TrophiesChangedDialog;
    Engine& engine = GetEngine();
    const TweenPtr running = engine.tweens.Start(
        To(PropertyOf<&T::DisplayingTrophies, &T::SetDisplayingTrophies>(this), trophiesTo_,
           {.seconds = animationDuration, .delay = animationStartDelay, .ease = Ease::InOutQuad}));
    if (trophiesTo_ == trophiesFrom_) return;
    running->onStart.push_back([this] {
        GetEngine().audio.Post(trophiesTo_ > trophiesFrom_ ? soundBarFilling : soundBarDecreasing);
    });
}

// The strip is drawn after the tweens.
void TrophiesChangedDialog::OnLateUpdate() {
    if (!drawnSections_.empty()) Draw();
}

void TrophiesChangedDialog::Draw() {
    if (currentTrophiesTxt) currentTrophiesTxt->SetText(AddCommasToInt(displayingTrophies_));
    const auto [reached, offset] = GetPlaceOnStrip(minTrophies_, sectionWidth, displayingTrophies_);
    Transform& place = container->Object().transform;
    const glm::vec3 position = place.Local().position;
    place.SetLocalPosition({-offset, position.y, position.z});
    // Sections that are drawn at each side; the others are out of sight.
    constexpr size_t kNear = 2;
    for (size_t i = 0; i < drawnSections_.size(); ++i) {
        // Adding to i avoids reached - kNear, which would wrap around below 0. With 3 reached,
        // sections 1 to 5 are active.
        const bool isNear = i + kNear >= reached && i <= reached + kNear;
        drawnSections_[i]->Object().SetActive(isNear);
        if (isNear) drawnSections_[i]->SetReached(i < reached);
    }
}

}  // namespace grindle
