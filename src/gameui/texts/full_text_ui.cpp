#include "gameui/texts/full_text_ui.h"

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
    FullTextOverlay* shown = Take(overlay, layer, text, seconds);
    if (shown) MakeRoom(layer, *shown);
    return shown;
}

void FullTextUI::MakeRoom(const SceneObject& layer, FullTextOverlay& next) {
    std::erase_if(shown_, [&](const Weak<FullTextOverlay>& each) {
        return !each || each.Get() == &next || !each->Object().Active();
    });
    const float height = next.textTxt ? next.textTxt->Wish(1).preferred : 0;
    for (const Weak<FullTextOverlay>& each : shown_) {
        const auto* group = each->Object().Get<CanvasGroup>();
        const bool fades = group && group->alpha < 1;
        if (fades || each->Object().Parent() != &layer) continue;
        auto* rect = each->Object().Get<UiRect>();
        rect->SetAnchoredPosition(rect->AnchoredPosition() - glm::vec2(0, height));
    }
    shown_.emplace_back(&next);
}

FullTextOverlay* FullTextUI::Show(std::string_view text, float seconds) {
    const auto& overlay = OrDefault(OrDefault(gameConfig_->Data().uiInGame).overlay);
    return Show(overlay.fullTextOverlay(), ui_->GameUi().BottomLayer(), text, seconds);
}
FullTextOverlay* FullTextUI::ShowAs(const ScenoAsset* overlay, std::string_view text) const {
    return Take(overlay, ui_->GameUi().BottomLayer(), text, 0);
}
FullTextOverlay* FullTextUI::ShowAtTop(std::string_view text, float seconds) {
    const auto& overlay = OrDefault(OrDefault(gameConfig_->Data().uiInGame).overlay);
    return Show(overlay.fullTextOverlay(), ui_->GameUi().DialogLayer(), text, seconds);
}
FullTextOverlay* FullTextUI::ShowSmall(std::string_view text, float seconds) {
    constexpr float kSeconds = 2;
    const auto& overlay = OrDefault(OrDefault(gameConfig_->Data().uiInGame).overlay);
    return Show(overlay.fullTextOverlaySmall(), ui_->GameUi().BottomLayer(), text,
                seconds > 0 ? seconds : kSeconds);
}

}  // namespace grindle
