/*
 * Shows one number or a few words and then hands the object back to its pool. Both forms of
 * Populate set value, size, colour and tracking, then trigger the fitting animation or, where none
 * is set, call Fly, which moves and fades the text with tweens. Either way the run finishes in
 * End. The size, the choice between damage and healing, and the flight all follow from
 * damageValue_, so it must be set before Write and FlightOf run.
 */
#include "worldview/overlays/combat_text.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <utility>

#include "config/gameplay/abilities.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/colour_text.h"
#include "engine/tweens/properties.h"
#include "foundation/text/number_text.h"
#include "scenekit/pools/pooled_sceno_object.h"
#include "simulation/combat/cast_data.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {
constexpr double kSeconds = 1;
}

void CombatText::Inject(Container& scope) {
    scope.Get(ended_, world_);
}

void CombatText::OnWake() {
    // Every way of showing must lead to End, or the text would stay for good: the animations get
    // there when they complete, Fly through its tween.
    for (UIAnimSequence* animation : {produceDmgAni, receiveDmgAni, healAni, displayTextAni}) {
        if (!animation) continue;
        animation->ActivationStyle = ActivationStyles::None;
        animation->OnSequenceComplete.Add(Bind<&CombatText::End>(this));
    }
}

void CombatText::OnPoolSleep() {
    // The tweens of Fly belong to this object. One that ran on into the next use would move that
    // text and end it early.
    GetEngine().tweens.Kill(this);
    target_ = nullptr;
}

void CombatText::End() {
    // Listeners let go of their pointers here, before the pool can hand the object out again.
    ended_->Dispatch(*this);
    PooledScenoObject::Release(&Object());
}

// --- Words

void CombatText::Populate(SceneObject& trackingTransform, std::string_view words) {
    const auto& look = OverlayUiOf(world_->Setup.Config);
    // Write takes the font size from this value, so the number of an earlier use must go first.
    damageValue_ = 0;
    Track(trackingTransform, {0, 0}, {0, 0, 0});
    Write(words);
    text->SetColour(GetColorFromHexString(look.combatTextString));
    // An earlier flight may have faded this to 0.
    if (canvasGroup) canvasGroup->alpha = 1;
    if (displayTextAni) {
        displayTextAni->OnTriggerSequence();
    } else {
        // With no way to go the words keep their place, but they still fade and end after
        // kSeconds.
        Fly({.from = {0, 0, 0}, .way = {0, 0, 0}});
    }
}

// --- Numbers

void CombatText::SetDamageValue(float value) {
    damageValue_ = value;
    Write(AddCommasToFloat(std::abs(value)));
}

// Words are as large as the smallest numbers.
void CombatText::Write(std::string_view words) {
    const auto& feedback = CombatFeedbackOf(world_->Setup.Config);
    const auto size = static_cast<float>(GetDamageFontSize(feedback, damageValue_));
    LabelStyle style = text->Style();
    // The outline keeps its proportion to the letters. exchange returns the old size while it
    // stores the new one, so a width of 2 at size 20 becomes 3 at size 30.
    style.outlineWidth *= size / std::exchange(style.size, size);
    text->SetStyle(style);
    text->SetText(words);
}

void CombatText::Populate(glm::vec3 position, const CastData& cast, const CastDataTarget& hit,
                          bool receiving) {
    constexpr glm::vec3 kDamageOffset(0, 1.5f, 0);
    const auto& look = OverlayUiOf(world_->Setup.Config);
    target_ = hit.Target;
    startedTime_ = GetEngine().time.game;
    SetDamageValue((hit.ReceivedDamage + hit.OverflowDamage).FloatValue());
    const bool heals = damageValue_ < 0;
    text->SetColour(GetColorFromHexString(heals       ? look.combatTextHealDamage
                                          : receiving ? look.combatTextReceiveDamage
                                                      : look.combatTextDamage));
    if (canvasGroup) canvasGroup->alpha = 1;
    // The number is bound to a point and not to the target, so it stays behind when the target
    // moves on.
    Track(position + kDamageOffset, {0, 0});
    UIAnimSequence* animation = heals ? healAni : receiving ? receiveDmgAni : produceDmgAni;
    if (animation) {
        animation->OnTriggerSequence();
    } else {
        Fly(FlightOf(cast, hit, receiving));
    }
}

glm::vec3 CombatText::Aside() const {
    constexpr float kMost = 0.3f;
    Chance& chance = GetEngine().chance;
    return {chance.Range(-kMost, kMost), 0, chance.Range(-kMost, kMost)};
}

// What the hero suffers sinks below it, healing rises, and what it deals flies away from it or from
// the middle of the blast.
CombatText::Flight CombatText::FlightOf(const CastData& cast, const CastDataTarget& hit,
                                        bool receiving) const {
    constexpr glm::vec3 kUp(0, 1, 0);
    constexpr float kMostTurn = 10;  // degrees
    if (damageValue_ < 0) return {.from = Aside(), .way = kUp * 1.5f};
    // Begins 3 below the tracked point and sinks to 4 below it, apart from the random shift.
    if (receiving) return {.from = Aside() - kUp * 3.0f, .way = -kUp};
    const bool isBlast = cast.Ability && cast.Ability->aimingType == AimingType::Area;
    const FVector centre = isBlast ? cast.TargetPosition : cast.Producer->Position();
    const FVector away = hit.Target->Position() - centre;
    // A target right at the centre gives no direction to normalise. In a blast its number stays in
    // place, otherwise it rises.
    if (!away.HasMagnitude()) {
        return {.from = Aside(), .way = isBlast ? glm::vec3(0) : kUp * 1.5f};
    }
    const float turn = GetEngine().chance.Range(-kMostTurn, kMostTurn);
    const glm::vec3 way =
        glm::angleAxis(glm::radians(turn), kUp) * glm::normalize(WorldViewUtils::ToVector3XZ(away));
    // Begins a quarter of a unit out and ends one and a quarter units out.
    return {.from = way * 0.25f + Aside(), .way = way};
}

void CombatText::Fly(const Flight& flight) {
    constexpr double kFadesAfter = 0.5;
    Tweens& tweens = GetEngine().tweens;
    const Property<glm::vec3> offset{this, [this] { return WorldOffset; },
                                     [this](const glm::vec3& value) { WorldOffset = value; }};
    WorldOffset = flight.from;
    UpdateTracking();
    const TweenPtr moving =
        tweens.Start(To(offset, flight.from + flight.way, {.seconds = kSeconds}));
    moving->onComplete.push_back([this] { End(); });
    if (!canvasGroup) return;
    const Property<float> alpha{this, [this] { return canvasGroup->alpha; },
                                [this](float value) { canvasGroup->alpha = value; }};
    // The delay of 0.5 and the fade of 0.5 end together with the movement at 1 second. Under the
    // cubic ease, alpha is still 0.875 halfway through the fade.
    tweens.Start(
        To(alpha, 0,
           {.seconds = kSeconds - kFadesAfter, .delay = kFadesAfter, .ease = Ease::InCubic}));
}

}  // namespace grindle
