/*
 * Runs the scrollable trophy road, either for looking around or to play a change from one number
 * to another. A Populate call stores the numbers, then OnStart builds one section for each tier
 * and draws the first state. After that, tweens and the pointer change the road's width, the
 * trophies and the scroll position, and OnLateUpdate brings sections, texts and mark in line with
 * them. canScroll_ decides who steers: the player when true, the animation when false.
 */
#include "gameui/trophies/divisions_dialog.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/gameplay/entities.h"
#include "config/meta/arenas.h"
#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "foundation/core/errors.h"
#include "foundation/text/number_text.h"
#include "gameui/trophies/hero_unlocks.h"
#include "gameui/utils/reveal.h"
#include "meta/arenas/player_arenas.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void DivisionsDialog::OnCreate() {
    HideIfParented(divisionSegmentsPrototype);
    DisableAutoActivation(barFillingAni);
}

void DivisionsDialog::OnWake() {
    BaseDialog::OnWake();
    using D = DivisionsDialog;
    // The events go by name and can come from other sequencers too, so each handler compares the
    // sender with barFillingAni.
    animationEvents_ = {
        UIAnimSequencer::Subscribe("UiAnim_ZoomInToMaxWidth",
                                   Bind<&D::UiAnim_ZoomInToMaxWidth>(this)),
        UIAnimSequencer::Subscribe("UiAnim_FillBarToTarget",
                                   Bind<&D::UiAnim_FillBarToTarget>(this)),
        UIAnimSequencer::Subscribe("UiAnim_ZoomOutToMinWidth",
                                   Bind<&D::UiAnim_ZoomOutToMinWidth>(this)),
    };
}

void DivisionsDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Find(user_);
}

void DivisionsDialog::CheckNotStarted() const {
    if (!started_) return;
    throw Error(
        "DivisionsDialog was already prepared and started. Populate it right after it is created, "
        "before it starts.");
}

void DivisionsDialog::PopulateStatic(int trophies) {
    CheckNotStarted();
    canClose_ = true;
    displayingTrophies_ = trophiesTo_ = trophies;
}

TaskletPtr DivisionsDialog::PopulateAnimated(int trophiesFrom, int trophiesTo) {
    CheckNotStarted();
    canClose_ = false;
    displayingTrophies_ = trophiesFrom;
    trophiesTo_ = trophiesTo;
    return StartRoutine(WaitForAnimation());
}

// The animation begins with the start of the dialog, so that is waited for first.
Routine DivisionsDialog::WaitForAnimation() {
    // AnimationCompleted is also true before the sequencer has been played, so without these
    // frames the routine could end too early. With equal numbers nothing plays, and it ends right
    // after them.
    co_await NextFrame{};
    co_await NextFrame{};
    while (!AnimationCompleted()) co_await NextFrame{};
    SetCanScroll(true);
}

void DivisionsDialog::OnStart() {
    BaseDialog::OnStart();
    started_ = true;
    BuildContent();
    const bool isAnimated = displayingTrophies_ != trophiesTo_;
    // An animated road begins zoomed in. LargestWidth needs smallestWidth_, which BuildContent has
    // just set.
    if (isAnimated) road_.width = LargestWidth();
    // Scrolling is off for the first LayOut, so that it centres on displayingTrophies_:
    // drawnWidth_ is still -1, and no earlier layout exists to read a place from.
    SetCanScroll(false);
    LayOut();
    DrawTrophies();
    SetScrollPosition(ScrollFor(static_cast<float>(displayingTrophies_)));
    SetCanScroll(!isAnimated);
    if (isAnimated && barFillingAni) barFillingAni->PlayForward();
}

void DivisionsDialog::BuildContent() {
    SetActiveIfExists(closeBtn, canClose_);
    auto heroes = GetHeroesByTrophies(gameConfig_->Cache());
    for (const TrophyDivision* division : gameConfig_->Cache().SortedTrophyDivisions) {
        if (!division->isDivisionTier || !divisionSegmentsPrototype || !container) continue;
        DivisionSegmentsBar* bar =
            assets_->InstantiateInjected(divisionSegmentsPrototype, &container->Object());
        // A tier without heroes gets an empty list here. The sort is stable, so heroes of equal
        // ordering stay in the order of their cards.
        auto& unlocks = heroes[division->minTrophies];
        std::ranges::stable_sort(unlocks, {}, &EntityTemplate::ordering);
        bar->Object().SetSiblingIndex(0);  // later tiers are behind earlier ones
        bar->Object().SetActive(true);
        bar->Populate(*division, unlocks);
        drawnSections_.push_back(bar);
        road_.sections.push_back(bar->Section());
    }
    road_.padding = SectionPadding;
    road_.margin = screenPadding;
    FitIntoView();
}

// A road that is all in sight stays so in a window of another size.
void DivisionsDialog::FitIntoView() {
    const float fitting = std::max(road_.FittingWidth(ViewWidth()), minSectionWidth);
    // Someone zoomed fully out has exactly the old smallest width and follows the new one; other
    // widths are kept. A view of 1000 with margins of 20, padding of 10 and 4 sections gives (1000
    // + 10 - 40) / 4 - 10 = 232.5.
    const float before = std::exchange(smallestWidth_, fitting);
    if (road_.width == before) road_.width = smallestWidth_;
}

float DivisionsDialog::ViewWidth() const {
    return scrollView ? scrollView->Viewport().Size().x : 0;
}

void DivisionsDialog::SetCanScroll(bool canScroll) {
    canScroll_ = canScroll;
    if (scrollView) scrollView->SetEnabled(canScroll);
}

// The road is drawn after the tweens, so that all of a frame fits together.
void DivisionsDialog::OnLateUpdate() {
    if (!started_) return;
    FitIntoView();
    if (canScroll_ && pinchZoomSpeed > 0) ZoomByPointer();
    LayOut();
    DrawTrophies();
}

void DivisionsDialog::ZoomByPointer() {
    Engine& engine = GetEngine();
    const auto& touches = engine.input.Touches();
    if (touches.empty() && !engine.input.ButtonHeld(0)) {
        // Forgetting the height lets the next press start with no movement instead of a jump from
        // where the last one ended.
        pointerHeight_ = std::nullopt;
        return;
    }
    const int pointer = touches.empty() ? Input::kMouse : touches.front().pointer;
    const float height = engine.input.PositionOf(pointer).y;
    const float moved = height - pointerHeight_.value_or(height);
    pointerHeight_ = height;
    // Counting in inches makes a drag independent of screen density: 96 pixels at 96 dpi with a
    // speed of 300 widen a section by 300, within the limits.
    const float inches = moved / static_cast<float>(engine.stage.screen.dpi);
    road_.width = std::clamp(road_.width + pinchZoomSpeed * inches, smallestWidth_, LargestWidth());
}

void DivisionsDialog::LayOut() {
    if (road_.width == drawnWidth_) return;
    TrophyRoad before = road_;
    before.width = drawnWidth_;
    // The place that the player looks at stays where it is.
    const float inTheMiddle = canScroll_ ? before.TrophiesAt(ViewWidth() / 2 - ScrollPosition())
                                         : static_cast<float>(displayingTrophies_);
    drawnWidth_ = road_.width;
    const float closeness =
        (road_.width - smallestWidth_) / std::max(1.0f, LargestWidth() - smallestWidth_);
    float x = screenPadding;
    for (size_t i = 0; i < drawnSections_.size(); ++i) {
        const float last = static_cast<float>(std::max<size_t>(1, drawnSections_.size() - 1));
        // Lifts grow from the first section to the last and vanish when zoomed in. With a variant
        // of 80 and 5 sections, the third gets 80 * 2 / 4 = 40 at the smallest width.
        const float lift = sectionHeightVariant * static_cast<float>(i) / last * (1 - closeness);
        UiRect& rect = *drawnSections_[i]->Object().Get<UiRect>();
        drawnSections_[i]->SetWidth(road_.width, lift);
        const float pivot = rect.GetPlacement().pivot.x;
        // x is the section's left edge, while the anchored position belongs to its pivot: an edge
        // at 20 with width 600 and pivot 0.5 gives 320.
        rect.SetAnchoredPosition({x + road_.width * pivot, rect.AnchoredPosition().y});
        x += road_.width + SectionPadding;
    }
    if (container) container->SetSize(0, road_.Length());
    SetScrollPosition(ScrollFor(inTheMiddle));
}

void DivisionsDialog::DrawTrophies() {
    if (currentTrophiesTxt) currentTrophiesTxt->SetText(AddCommasToInt(displayingTrophies_));
    // Divisions before one that is kept count as passed.
    const int kept = user_ ? user_->Profile.Arenas.KeptTrophies() : 0;
    // With 480 shown and 500 kept, the bars get 480 as the number and 501 as reached; with 520
    // shown, both are 520.
    const int reached = kept > displayingTrophies_ ? kept + 1 : displayingTrophies_;
    for (DivisionSegmentsBar* bar : drawnSections_) {
        bar->SetDisplayingTrophies(displayingTrophies_, reached);
    }
    if (nextWin) nextWin->Show(displayingTrophies_);
    if (!barTracking) return;
    const float position = road_.PositionOf(static_cast<float>(displayingTrophies_));
    barTracking->SetAnchoredPosition({position, barTracking->AnchoredPosition().y});
}

float DivisionsDialog::ScrollFor(float trophies) const {
    // Puts the trophies in the middle of the view without leaving a gap before the road: in a view
    // of 1000, position 1400 gives -900, and position 300 gives 0 instead of 200.
    return std::min(ViewWidth() / 2 - road_.PositionOf(trophies), 0.0f);
}

float DivisionsDialog::ScrollPosition() const {
    const UiRect* content = scrollView && scrollView->content ? scrollView->content : container;
    return content ? content->AnchoredPosition().x : 0;
}

void DivisionsDialog::SetScrollPosition(float position) {
    UiRect* content = scrollView && scrollView->content ? scrollView->content : container;
    if (!content) return;
    // A road shorter than the view would make this end positive. The min keeps the clamp's bounds
    // in order, and such a road stays at 0.
    const float end = std::min(0.0f, ViewWidth() - road_.Length());
    content->SetAnchoredPosition({std::clamp(position, end, 0.0f), content->AnchoredPosition().y});
}

void DivisionsDialog::UiAnim_ZoomInToMaxWidth(const EventData& event) {
    if (event.Sequencer == barFillingAni) ZoomTo(LargestWidth(), event.Step->Duration);
}
void DivisionsDialog::UiAnim_ZoomOutToMinWidth(const EventData& event) {
    if (event.Sequencer == barFillingAni) ZoomTo(smallestWidth_, event.Step->Duration);
}

void DivisionsDialog::ZoomTo(float width, float seconds) {
    using D = DivisionsDialog;
    // The tween writes only road_.width. LayOut applies it in OnLateUpdate and keeps
    // displayingTrophies_ centred while scrolling is off.
    GetEngine().tweens.Start(
        To(PropertyOf<&D::SectionWidth, &D::SetSectionWidth>(this), width,
           {.seconds = seconds, .ease = zoomEasing.Ease, .curve = zoomEasing.Curve}));
}

void DivisionsDialog::UiAnim_FillBarToTarget(const EventData& event) {
    if (event.Sequencer != barFillingAni) return;
    using D = DivisionsDialog;
    Engine& engine = GetEngine();
    if (displayingTrophies_ != trophiesTo_) {
        const bool falls = trophiesTo_ < displayingTrophies_;
        engine.audio.Post(falls ? soundBarDecreasing : soundBarFilling);
    }
    const TweenSettings settings{
        .seconds = event.Step->Duration, .ease = fillBarEasing.Ease, .curve = fillBarEasing.Curve};
    // The target is worked out once, from the width at this moment, so a zoom that still ran would
    // shift it. Both tweens share their settings, which keeps view and mark moving together.
    const float scroll = ScrollFor(static_cast<float>(trophiesTo_));
    engine.tweens.Start(
        To(PropertyOf<&D::ScrollPosition, &D::SetScrollPosition>(this), scroll, settings));
    engine.tweens.Start(To(PropertyOf<&D::DisplayingTrophies, &D::SetDisplayingTrophies>(this),
                           trophiesTo_, settings));
}

}  // namespace grindle
