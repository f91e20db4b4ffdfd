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
    const auto& settings = OrDefault(gameConfig_->Data().Settings);
    const double shown = seconds > 0 ? seconds : settings.fullTextOverlayDefaultTimeDurationSecs;
    auto* group = Object().Get<CanvasGroup>();
    if (!group) {
        if (going_) going_->Stop();
        going_ = StartRoutine(GoAfter(shown));
        return;
    }
    Tweens& tweens = GetEngine().tweens;
    tweens.Kill(group);
    group->alpha = 1;
    const TweenPtr fade =
        tweens.Start(To(AlphaOf(*group), 0, {.seconds = kFadeSeconds, .delay = shown}));
    fade->onComplete.push_back([this] { PooledScenoObject::Release(&Object()); });
}

Routine FullTextOverlay::GoAfter(double seconds) {
    co_await Seconds{seconds};
    if (outro) co_await outro->PlayTasklet();
    PooledScenoObject::Release(&Object());
}

void FullTextUI::Inject(Container& scope) {
    scope.Get(ui_, gameConfig_, pool_);
}

FullTextOverlay* FullTextUI::Take(const ScenoAsset* overlay, SceneObject& layer,
                                  std::string_view text, float seconds) const {
    auto* shown = pool_->TryGetC<FullTextOverlay>(overlay, &layer);
    if (!shown) return nullptr;
    SetParentLocal(shown->Object(), layer);
    shown->Object().Get<UiRect>()->SetAnchoredPosition(
        pool_->Load(overlay)->Get<UiRect>()->AnchoredPosition());
    shown->Populate(text, seconds);
    return shown;
}

FullTextOverlay* FullTextUI::Show(const ScenoAsset* overlay, SceneObject& layer,
                                  std::string_view text, float seconds) {
    // What can be read already stays longer instead of standing there twice.
    const auto same = std::ranges::find_if(shown_, [&](const Shown& each) {
        return each.overlay == overlay && each.text && each.text->Object().Parent() == &layer &&
               each.text->Object().Active() && each.text->textTxt &&
               each.text->textTxt->Text() == text;
    });
    if (same != shown_.end()) {
        same->text->Populate(text, seconds);
        return same->text.Get();
    }
    FullTextOverlay* shown = Take(overlay, layer, text, seconds);
    if (!shown) return nullptr;
    MakeRoom(*shown);
    shown_.push_back({shown, overlay});
    return shown;
}

// The newest stands above the others, whatever their sizes and whichever layer they are on.
void FullTextUI::MakeRoom(FullTextOverlay& next) {
    std::erase_if(shown_, [&](const Shown& each) {
        const auto* group = each.text ? each.text->Object().Get<CanvasGroup>() : nullptr;
        const bool fades = group && group->alpha < 1;
        return !each.text || each.text.Get() == &next || !each.text->Object().Active() || fades;
    });
    const auto placeOf = [](const FullTextOverlay& text) { return text.Object().Get<UiRect>(); };
    const auto heightOf = [](const FullTextOverlay& text) {
        return text.textTxt ? text.textTxt->Wish(1).preferred : 0;
    };
    float missing = 0;
    for (const Shown& each : shown_) {
        const float apart =
            placeOf(next)->AnchoredPosition().y - placeOf(*each.text.Get())->AnchoredPosition().y;
        missing = std::max(missing, (heightOf(next) + heightOf(*each.text.Get())) / 2 - apart);
    }
    for (const Shown& each : shown_) {
        UiRect* rect = placeOf(*each.text.Get());
        rect->SetAnchoredPosition(rect->AnchoredPosition() - glm::vec2(0, missing));
    }
}

FullTextOverlay* FullTextUI::Show(std::string_view text, float seconds) {
    const auto& overlay = OverlayUiOf(gameConfig_->Data());
    return Show(overlay.fullTextOverlay(), ui_->GameUi().BottomLayer(), text, seconds);
}
FullTextOverlay* FullTextUI::ShowAs(const ScenoAsset* overlay, std::string_view text) const {
    return Take(overlay, ui_->GameUi().BottomLayer(), text, 0);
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
