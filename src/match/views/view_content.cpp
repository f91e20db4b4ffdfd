/*
 * Holds the prototypes that a match instantiates, and the one animation controller that its heroes
 * share. The constructor loads the controller and registers the component types; after that,
 * prototypes are looked up by id.
 */
#include "match/views/view_content.h"

#include "engine/animation/animator.h"
#include "engine/audio/audio_components.h"
#include "engine/render/stage/stage_components.h"
#include "engine/ui/ui_components.h"
#include "match/views/ability_vfx.h"
#include "match/views/effect_parts.h"
#include "match/views/hero_view.h"
#include "match/views/line_renderer_helper.h"
#include "match/views/projectile_view.h"
#include "match/views/thing_views.h"
#include "protostore/assets/assets.h"

namespace grindle {
ViewContent::ViewContent(const ResourceStore& resources)
    : heroMoves_(std::make_shared<AnimatorController>(resources.ReadText("animations/hero"))),
      prototypes_(resources) {
    RegisterStageComponents(prototypes_);
    RegisterUiComponents(prototypes_);
    RegisterAudioComponents(prototypes_);
    prototypes_.Register<Animator, HeroView, ProjectileView, ThingView, ControlZoneView, AbilityVfx,
                         FlatRing, LineRendererHelper, Spinning>();
}

const SceneObject* ViewContent::Find(const ScenoAsset* asset) {
    // A null asset is an ordinary answer here, so WorldView can pass on a missing look of a card
    // and fall back.
    return asset ? prototypes_.Find(asset->id) : nullptr;
}

const SceneObject& ViewContent::Get(std::string_view id) {
    // For ids that have to exist: the error names the one that was not found.
    if (const SceneObject* found = prototypes_.Find(id)) return *found;
    throw Error("There is no prototype " + std::string(id) + ".");
}

}  // namespace grindle
