/*
 * Shows big texts for a time and stacks them in one column. The private Show either renews an
 * entry that reads the same or takes an overlay from the pool, places it and lists it. Populate
 * then sets the words, has the column arranged and starts the fade or the timed wait, both of
 * which end in the release to the pool.
 */
#include "gameui/texts/full_text_ui.h"

#include <algorithm>

#include "app/pools/sceno_object_pooling.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "gameui/root/root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void FullTextOverlay::Inject(Container& scope) {
    scope.Get(gameConfig_);
}

void FullTextOverlay::Populate(std::string_view text, float seconds) {
    constexpr double kFadeSeconds = 0.25;
    if (textTxt) textTxt->SetText(text);
    if (column_) column_->Arrange();
    const auto& settings = OrDefault(gameConfig_->Data().Settings);
    const double shown = seconds > 0 ? seconds : settings.fullTextOverlayDefaultTimeDurationSecs;
    auto* group = Object().Get<CanvasGroup>();
    if (!group) {
        // The earlier wait has to stop, or it would release the overlay while the renewed text is
        // still being read.
        if (going_) going_->Stop();
        going_ = StartRoutine(GoAfter(shown));
        return;
    }
    Tweens& tweens = GetEngine().tweens;
    // A fade from the last call would go on lowering the alpha and release the overlay too early.
    // It may also have left the alpha anywhere down to 0.
    tweens.Kill(group);
    group->alpha = 1;
    // With 3 seconds the text stays full for 3, fades for 0.25 and is released after 3.25.
    const TweenPtr fade =
        tweens.Start(To(AlphaOf(*group), 0, {.seconds = kFadeSeconds, .delay = shown}));
    fade->onComplete.push_back([this] { PooledScenoObject::Release(&Object()); });
}

void FullTextOverlay::OnRectResized() {
    if (column_) column_->Arrange();
}

Routine FullTextOverlay::GoAfter(double seconds) {
    co_await Seconds{seconds};
    if (outro) co_await outro->PlayTasklet();
    PooledScenoObject::Release(&Object());
}

void FullTextUI::Inject(Container& scope) {
    scope.Get(ui_, gameConfig_, pool_);
}

FullTextOverlay* FullTextUI::Show(const ScenoAsset* overlay, SceneObject& layer,
                                  std::string_view text, float seconds) {
    // A text that can be read already stays longer instead of standing there twice.
    const auto same = std::ranges::find_if(shown_, [&](const Shown& each) {
        // A released overlay stays listed until Arrange runs, so only an active one counts.
        return each.overlay == overlay && each.text && each.text->Object().Parent() == &layer &&
               each.text->Object().Active() && each.text->textTxt &&
               each.text->textTxt->Text() == text;
    });
    if (same != shown_.end()) {
        same->text->Populate(text, seconds);
        return same->text.Get();
    }
    auto* shown = pool_->TryGetC<FullTextOverlay>(overlay, &layer);
    if (!shown) return nullptr;
    SetParentLocal(shown->Object(), layer);
    // The place comes from the prototype, since an overlay from the pool may still have the
    // position that Arrange gave it.
    const glm::vec2 place = pool_->Load(overlay)->Get<UiRect>()->GetPlacement().anchoredPosition;
    const float covered = CoveredAbove(layer);
    shown->Object().Get<UiRect>()->SetAnchoredPosition(place - glm::vec2(0, covered));
    // The pool may hand out an overlay that is still listed from its last use; it must not stand
    // in the column twice.
    std::erase_if(shown_, [&](const Shown& each) { return each.text.Get() == shown; });
    // Entry and column are set before Populate, because that calls Arrange. The stable sort there
    // keeps the front entry first among equal places.
    shown_.insert(shown_.begin(), {shown, overlay, place.y, covered});
    shown->column_ = this;
    shown->Populate(text, seconds);
    return shown;
}

// How much covers a layer from above. Only the HUD and dialogs keep clear of it by themselves.
float FullTextUI::CoveredAbove(const SceneObject& layer) const {
    const auto* screen = ui_->GameUi().CurrentScreenConfig();
    return screen && &layer == &ui_->GameUi().BottomLayer() ? static_cast<float>(screen->Offset.top)
                                                            : 0;
}

// Texts of the same place stand in a column, the newest on top. Nothing moves up while it is read.
void FullTextUI::Arrange() {
    std::erase_if(shown_,
                  [](const Shown& each) { return !each.text || !each.text->Object().Active(); });
    std::ranges::stable_sort(shown_, std::greater(), &Shown::place);
    float free = 0;
    for (const Shown& each : shown_) {
        UiRect* rect = each.text->Object().Get<UiRect>();
        const glm::vec2 now = rect->AnchoredPosition();
        // Tops are compared without the cover. Two texts with place -100, cover 40 and height 60
        // start at -140: the newer keeps top -100 and leaves -160 free, so the older moves to -160
        // - 40 = -200.
        const float top = std::min(now.y + each.covered, free);
        rect->SetAnchoredPosition({now.x, top - each.covered});
        free = top - (each.text->textTxt ? each.text->textTxt->Wish(1).preferred : 0);
    }
}

FullTextOverlay* FullTextUI::Show(std::string_view text, float seconds) {
    const auto& overlay = OverlayUiOf(gameConfig_->Data());
    return Show(overlay.fullTextOverlay(), ui_->GameUi().BottomLayer(), text, seconds);
}
FullTextOverlay* FullTextUI::ShowAs(const ScenoAsset* overlay, std::string_view text) {
    return Show(overlay, ui_->GameUi().BottomLayer(), text, 0);
}
FullTextOverlay* FullTextUI::ShowAtTop(std::string_view text, float seconds) {
    const auto& overlay = OverlayUiOf(gameConfig_->Data());
    return Show(overlay.fullTextOverlay(), ui_->GameUi().DialogLayer(), text, seconds);
}
FullTextOverlay* FullTextUI::ShowSmall(std::string_view text, float seconds) {
    constexpr float kSeconds = 2;
    const auto& overlay = OverlayUiOf(gameConfig_->Data());
    return Show(overlay.fullTextOverlaySmall(), ui_->GameUi().BottomLayer(), text,
                seconds > 0 ? seconds : kSeconds);
}

}  // namespace grindle
