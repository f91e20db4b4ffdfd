#include "worldview/overlays/health_bar_overlay.h"

#include <algorithm>
#include <cmath>

#include "app/settings/device_settings.h"
#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/players/world_player.h"
#include "worldview/overlays/taken_room.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

// The ability that fills the ring of the first place, or else any.
const AbilityState* FindMainAbility(const Entity& entity) {
    const auto& states = entity.Abilities->CooldownBoundStates();
    const auto isMain = [](const AbilityState* state) { return state->Template.cooldownRing == 0; };
    const auto main = std::find_if(states.begin(), states.end(), isMain);
    if (main != states.end()) return *main;
    return states.empty() ? nullptr : states.front();
}

// The middle of an element, as wide as this share of it; nothing where it is not seen.
Rect OnScreen(const SceneObject& element, float share = 1) {
    const auto* rect = element.Active() ? element.Get<UiRect>() : nullptr;
    if (!rect) return {};
    const auto corners = rect->WorldCorners();
    const Rect area{glm::vec2(corners[0]), glm::vec2(corners[2])};
    return Rect::Around(area.Centre(), area.Size() * glm::vec2(share, 1));
}

}  // namespace

void HealthBarOverlay::Inject(Container& scope) {
    scope.Get(world_, hooks_);
    scope.Find(device_, taken_);
}

void HealthBarOverlay::OnWake() {
    if (abilityReadyColorTarget) abilityOnCooldownColor_ = abilityReadyColorTarget->GetColour();
}

// --- For another entity

void HealthBarOverlay::Init() {
    const bool isUser = GetEntity() == hooks_->UserEntity();
    SetActiveIfExists(PlayerRoot, isUser);
    SetActiveIfExists(OtherRoot, !isUser);
    SetActiveIfExists(abilityReadyHolder, false);
    wasReady_ = true;
    name_ = {};
    effectWords_ = {};
    if (teamColors) teamColors->SetEntityView(View());
    if (extra) extra->Init(*View());
    SetTracking();
    InitNames();
    InitSliders();
}

void HealthBarOverlay::CleanUp() {
    abilityState_ = nullptr;
    if (extra) extra->CleanUp();
    PerEntityOverlayBase::CleanUp();
}

// Things that a hero has put up have no name, unless they have one of their own.
void HealthBarOverlay::InitNames() {
    const Entity& entity = *GetEntity();
    std::string name = entity.name;
    if (name.empty() && entity.IsOwnersMainEntity()) name = entity.Owner.Name();
    const bool tellsBots = device_ && device_->DebugMode.Get();
    if (tellsBots && !name.empty() && entity.Owner.IsAiControlled()) name = "*" + name + "*";
    for (Label* label : nameTxts) {
        label->SetText(name);
        label->Object().SetActive(!name.empty());
        nameShare_ =
            std::min(1.0f, label->Wish(0).preferred / label->Object().Get<UiRect>()->Size().x);
    }
}

void HealthBarOverlay::InitSliders() {
    const auto& overlay = OverlayUiOf(world_->Setup.Config);
    const bool isShown = GetEntity() == hooks_->UserEntity() && !overlay.worldSpaceCooldownRings;
    abilityState_ = isShown ? FindMainAbility(*GetEntity()) : nullptr;
    SetAllActive(abilityState_ != nullptr, manaBars);
}

glm::vec3 HealthBarOverlay::GetWorldOffset(const Entity& entity) {
    constexpr float kDefaultWorldOffsetY = 4.5f;
    const auto& own = entity.Template.height;
    const float height = own ? ValueModifierUtils::GetModified(own, entity.Modifiers).FloatValue()
                             : kDefaultWorldOffsetY;
    const auto& bar = entity.TemplateClass().healthBar;
    const float scale = entity.Effects->VisualScale.Value().FloatValue();
    return {0, (height + (bar ? bar->offset : 0)) * scale, 0};
}

// --- Each picture

// A bar is smaller where the camera is far away. An enemy whom the user cannot see has no bar
// either.
void HealthBarOverlay::UpdateTracking() {
    PerEntityOverlayBase::UpdateTracking();
    if (!GetEntity()) return;
    const Camera* camera = ViewingCamera();
    const bool isSeen = camera && camera->Running() && GetEntity()->UserCanSeeEntity();
    const float height = isSeen ? camera->Object().transform.Position().y : 0;
    const float shrunk = 1 + std::clamp((height - baseCamY) * camYMulti, 0.0f, 2.0f);
    Object().transform.SetLocalScale(glm::vec3(isSeen ? 1 / shrunk : 0));
}

void HealthBarOverlay::OnLateUpdate() {
    PerEntityOverlayBase::OnLateUpdate();
    if (!GetEntity()) return;
    if (GetEntity()->IsDead() && !healthBars.empty()) return Remove();
    UpdateHealthBars();
    FadeWords();
    if (abilityState_) UpdateManaBars();
}

void HealthBarOverlay::FadeWords() {
    const float seconds = GetEngine().time.delta;
    barArea_ = healthBars.empty() ? Rect() : OnScreen(healthBars[0]->Object());
    nameArea_ = nameTxts.empty() ? Rect() : OnScreen(nameTxts[0]->Object(), nameShare_);
    effectArea_ = effect ? OnScreen(effect->Object()) : Rect();
    name_.Step(GetEntity() != hooks_->UserEntity() && IsInTheWay(nameArea_), seconds);
    effectWords_.Step(IsInTheWay(effectArea_), seconds);
    for (Label* label : nameTxts) label->SetShade(Colour().WithAlpha(name_.Shown()));
    if (effect) effect->alpha = effectWords_.Shown();
    if (name_.Shown() == 0) nameArea_ = {};
    if (effectWords_.Shown() == 0) effectArea_ = {};
}

bool HealthBarOverlay::IsInTheWay(const Rect& words) const {
    if (words.Empty()) return false;
    const auto covers = [&](const Rect& area) { return !words.Intersection(area).Empty(); };
    const auto isCovered = [&](const UiRect* taken) { return covers(OnScreen(taken->Object())); };
    if (taken_ && std::ranges::any_of(taken_->Elements(), isCovered)) return true;
    const Entity* user = hooks_->UserEntity();
    if (GetEntity() == user) return false;
    const float height = Object().transform.Position().y;
    return std::ranges::any_of(Object().Parent()->Children(), [&](const SceneObject* object) {
        const auto* other = object->Get<HealthBarOverlay>();
        if (!other || other == this || !other->GetEntity()) return false;
        if (covers(other->barArea_)) return true;
        const bool isFirst = other->GetEntity() == user || object->transform.Position().y < height;
        return isFirst && (covers(other->nameArea_) || covers(other->effectArea_));
    });
}

// Bars look up the side each time: in some modes heroes change sides while they live.
void HealthBarOverlay::UpdateHealthBars() const {
    const Entity& entity = *GetEntity();
    if (teamColors) teamColors->Team = entity.Team();
    for (SegmentedBarElement* bar : healthBars) {
        bar->SetBars(entity.Health(), entity.HealthWithShield(), entity.MaxHealth());
    }
}

// A weapon that jams from its heat makes its bar blink.
void HealthBarOverlay::UpdateManaBars() {
    constexpr float kBlinkFrequency = 10;
    constexpr float kEased = 0.12f;  // larger steps than this are seen at once
    const AbilityState& ability = *abilityState_;
    const float delta = GetEngine().time.delta;
    const float charged = std::min(1.0f, 1 - ability.DisplayProgress().FloatValue()) +
                          static_cast<float>(ability.ChargedCount);
    const auto most = static_cast<float>(ability.NumberOfExtraCharges + 1);
    bool isShown = true;
    if (ability.HasHeatUp() && ability.Heat > ability.HeatUpTime()) {
        manaBlinkSecs_ += delta;
        isShown = std::lrint(manaBlinkSecs_ * kBlinkFrequency) % 2 == 0;
    }
    for (SegmentedBarElement* bar : manaBars) {
        const float last = bar->LastHealthWithShield();
        const float shown = std::abs(last - charged) < kEased
                                ? std::lerp(last, charged, std::min(1.0f, delta * 10))
                                : charged;
        bar->SetBars(std::floor(charged), shown, most);
        bar->SetShade(Colour().WithAlpha(isShown ? 1 : 0));
    }
    const EntityUltimateCharge* ultimate = GetEntity()->UltimateCharge;
    ShowReady(charged >= most,
              ultimate && ultimate->Active() && ultimate->NowNeedsToAimToActivate());
}

void HealthBarOverlay::ShowReady(bool isReady, bool isAiming) {
    SetActiveIfExists(ultimateActiveHolder, isAiming);
    SetActiveIfExists(ultimateActiveHideHolder, !isAiming);
    SetActiveIfExists(abilityReadyHolder, isReady);
    if (abilityReadyColorTarget) {
        abilityReadyColorTarget->SetColour(isReady ? abilityReadyColor : abilityOnCooldownColor_);
    }
    if (isReady && !wasReady_ && !isAiming) GetEngine().audio.Post("ability-ready");
    wasReady_ = isReady;
}

}  // namespace grindle
