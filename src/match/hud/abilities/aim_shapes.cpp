/*
 * Draws an aim on the floor as a cone, an area or a strip, and shows in each how far the cooldown
 * has come. For cone and area, Fit sets the size once for a weapon and Show follows the current
 * aim; the strip does both in Show. The cone's OnCreate must run before Fit, which reads the
 * proportions recorded there. The area's disc and the strip's heat ease towards their targets, so
 * their look also depends on earlier calls.
 */
#include "match/hud/abilities/aim_shapes.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/ability_state.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

constexpr float kEasing = 5;  // share of the rest, each second

// A slice lies flat on the floor, with its middle straight ahead. Images fill clockwise from their
// lower end.
void FitSlice(UiImage& image, float degrees) {
    Transform& transform = image.Object().transform;
    glm::vec3 turn = ToEuler(transform.Local().rotation);
    // Taking off half the width keeps the middle ahead: a slice of 90 degrees is turned to 135 and
    // filled to 0.25.
    turn.y = 180 - degrees / 2;
    transform.SetLocalRotation(FromEuler(turn));
    image.SetFillAmount(degrees / 360);
}

}  // namespace

bool ShownAim::IsCoolingDown() const {
    return state && state->CoolingDown();
}
bool ShownAim::Waits() const {
    // A weapon held down does not wait, even while it cools down. The first test also ensures that
    // there is a state to read.
    return IsCoolingDown() && !state->HoldingDown;
}

void AimShape::ShowWaiting(bool waits) const {
    SetActiveIfExists(cooldownActive, waits);
    SetActiveIfExists(cooldownInActive, !waits);
}

void AimShape::Turn(FVector direction) const {
    Object().transform.SetRotation(WorldViewUtils::ToRotationY(direction));
}

// --- Cone

void ConeAimer::OnCreate() {
    for (const UiImage* slice : coneAimSlices) {
        // Must be taken before Fit overwrites the scales: 2 and 1 are kept as 1 and 0.5.
        const float first = coneAimSlices[0]->Object().transform.Local().scale.x;
        proportions_.push_back(slice->Object().transform.Local().scale.x / first);
    }
}

void ConeAimer::Fit(const ShownAim& aim) {
    const bool isSeen = aim.width > 1 && aim.range > 0;
    for (size_t i = 0; i < coneAimSlices.size(); ++i) {
        SceneObject& slice = coneAimSlices[i]->Object();
        slice.SetActive(isSeen);
        if (!isSeen) continue;
        FitSlice(*coneAimSlices[i], aim.width);
        // The first slice has a radius of 2 at scale 1, so a range of 6 needs a scale of 3.
        slice.transform.SetLocalScale(glm::vec3(aim.range * 0.5f * proportions_[i]));
    }
}

// While the weapon gets ready, the cone fills from its middle to both sides.
void ConeAimer::Show(const ShownAim& aim, glm::vec3) {
    Turn(aim.direction);
    ShowWaiting(aim.IsCoolingDown());
    // At a width of 60 and a ready of 0.5 the fill spans 30 degrees, 15 to each side.
    if (aim.IsCoolingDown() && coneCooldownFill) FitSlice(*coneCooldownFill, aim.width * aim.ready);
}

// --- Area

void LocationalAimer::Fit(const ShownAim& aim) {
    constexpr float kSmallest = 2;
    SceneObject& sized = locationalSize ? *locationalSize : Object();
    sized.transform.SetLocalScale(glm::vec3(std::max(kSmallest, aim.width)));
}

void LocationalAimer::Show(const ShownAim& aim, glm::vec3 hero) {
    constexpr float kSmallChange = 0.1f;
    constexpr float kSmallest = 0.001f;
    Object().transform.SetPosition(hero +
                                   WorldViewUtils::ToVector3XZ(aim.direction) * aim.distance);
    ShowWaiting(aim.IsCoolingDown());
    if (!aim.IsCoolingDown() || !locationalCooldownFill) return;
    Transform& disc = locationalCooldownFill->transform;
    const float current = disc.Local().scale.x;
    float scale = 1 - aim.state->DisplayProgress().FloatValue();
    // Small steps are eased, while a gap of 0.1 or more, as when a cooldown starts anew, is taken
    // at once. A frame of 0.02 seconds covers a tenth of the rest; the cap at 1 keeps frames above
    // 0.2 seconds from overshooting.
    if (std::abs(scale - current) < kSmallChange) {
        scale = glm::mix(current, scale, std::min(1.0f, GetEngine().time.delta * kEasing));
    }
    disc.SetLocalScale(glm::vec3(std::max(kSmallest, scale)));
}

// --- Strip

void DirectionAimer::Show(const ShownAim& aim, glm::vec3 hero) {
    if (directionSize) directionSize->SetSizeDelta({aim.width, aim.range});
    Object().transform.SetPosition(hero);
    Turn(aim.direction);
    ShowWaiting(aim.Waits());
    if (aim.Waits()) Fill(aim.ready);
    if (!aim.state || !aim.state->HasHeatUp()) return;
    if (aim.Waits()) {
        // The next heating up then starts from zero instead of easing on from an old value.
        heat_ = 0;
    } else {
        ShowHeat(1 - aim.state->DisplayProgress().FloatValue());
    }
}

// Each image takes the share of the time that it has of the strip.
void DirectionAimer::Fill(float ready) const {
    if (!directionCooldownFill) return;
    if (!directionCooldownFillPart2) return directionCooldownFill->SetFillAmount(ready);
    const auto lengthOf = [](const UiImage& image) {
        return image.Object().Get<UiRect>()->Size().y;
    };
    const float first = lengthOf(*directionCooldownFill);
    // With lengths of 60 and 40 and a ready of 0.75, done is 75: the first image is full and the
    // second shows 15 of 40, or 0.375.
    const float done = ready * (first + lengthOf(*directionCooldownFillPart2));
    directionCooldownFill->SetFillAmount(std::min(done / first, 1.0f));
    directionCooldownFillPart2->SetFillAmount(
        std::max((done - first) / lengthOf(*directionCooldownFillPart2), 0.0f));
}

void DirectionAimer::ShowHeat(float heat) {
    heat_ = glm::mix(heat_, heat, std::min(1.0f, GetEngine().time.delta * kEasing));
    // Entries have to run from the highest threshold down: with 0.8, 0.5 and 0, a heat of 0.6
    // takes the second. Were 0 in front, it would win every time. If none fits, the tint stays as
    // it was.
    const auto fits = [&](const HeatUpColorSwitch& each) { return each.minPercent <= heat_; };
    const auto colour = std::find_if(heatUpColorSwitch.begin(), heatUpColorSwitch.end(), fits);
    if (colour != heatUpColorSwitch.end()) {
        for (UiImage* image : directionHeatUpTint) image->SetColour(colour->color);
    }
    if (directionHeatUpFill) directionHeatUpFill->SetFillAmount(heat_);
}

}  // namespace grindle
