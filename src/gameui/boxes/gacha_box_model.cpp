/*
 * Plays the clips, particles, sounds and tweens of a box model. Land, TakeTap and Open end the
 * idle state through StandStill and finish once their clip has stopped, so a caller can await them
 * in turn. Rest only raises a flag; OnUpdate then starts idle clips whenever no clip is playing.
 */
#include "gameui/boxes/gacha_box_model.h"

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/tweens/properties.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void GachaBoxModel::OnCreate() {
    SetActiveIfExists(ray, false);
}

void GachaBoxModel::SetLight(const Colour& colour, int rays) {
    if (shine) shine->SetColour(colour);
    if (!ray) return;
    for (int i = 0; i < rays; ++i) {
        SceneObject& copy = GetEngine().Instantiate(ray->Object(), ray->Object().Parent());
        // Spreads the rays evenly about angle zero: three rays get side -1, 0 and 1, two get -0.5
        // and 0.5.
        const float side = static_cast<float>(i) - static_cast<float>(rays - 1) / 2;
        copy.transform.SetLocalRotation(FromEuler({0, 0, side * rayDegrees}));
        copy.Get<MeshRenderer>()->SetColour(colour);
        copy.SetActive(true);
    }
}

Routine GachaBoxModel::Play(std::string_view clip) {
    StandStill();
    if (!clips || !clips->Play(clip)) co_return;
    while (clips->IsPlaying()) co_await NextFrame{};
}

Routine GachaBoxModel::Land() {
    StandStill();
    if (clips) clips->Play("land");
    co_await Seconds{fallSecs};
    if (dust) dust->Play();
    GetEngine().audio.Post(landSound);
    while (clips && clips->IsPlaying()) co_await NextFrame{};
}

Routine GachaBoxModel::TakeTap() {
    if (sparks) sparks->Play();
    if (hinge) {
        GetEngine().tweens.Start(To(AnglesOf(*hinge), {gapDegrees, 0, 0},
                                    {.seconds = 0.12, .ease = Ease::OutBack, .relative = true}));
    }
    co_await Play("tap");
}

Routine GachaBoxModel::Open() {
    if (burst) burst->Play();
    co_await Play("open");
    SetActiveIfExists(shine, false);
    // The copies are siblings of the template, so hiding their parent puts out all rays at once.
    if (ray) ray->Object().Parent()->SetActive(false);
}

void GachaBoxModel::Rest() {
    rests_ = true;
}

void GachaBoxModel::StandStill() {
    rests_ = false;
    if (clips) clips->Stop();
}

void GachaBoxModel::OnUpdate() {
    if (!rests_ || !clips || clips->IsPlaying()) return;
    constexpr int kBreathsToAHop = 3;
    // The count rises first, so the clips run breathe, breathe, hop. A tap does not reset it.
    clips->Play(++breaths_ % kBreathsToAHop == 0 ? "hop" : "breathe");
}

}  // namespace grindle
