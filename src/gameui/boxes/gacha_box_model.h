#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/clip_player.h"
#include "engine/objects/fields.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/render/stage/particle_system.h"

namespace grindle {

// A box that is alive. It never stands still once it has landed, and light leaks from its lid: in
// the colour of the rarest thing inside, with as many rays as that is rare, so that nobody needs to
// tell colours.
class GachaBoxModel : public Component {
  public:
    ClipPlayer* clips = nullptr;    // land, breathe, hop, tap, open
    SceneObject* hinge = nullptr;   // the lid's hinge
    float gapDegrees = 0;           // by which a tap opens it wider
    MeshRenderer* shine = nullptr;  // what is seen of the inside
    MeshRenderer* ray = nullptr;    // a template
    float rayDegrees = 0;           // degrees between two rays
    ParticleSystem* dust = nullptr;
    ParticleSystem* sparks = nullptr;  // seen at a tap
    ParticleSystem* burst = nullptr;   // flies past the player when the box opens
    float fallSecs = 0;                // until it touches the ground
    std::string landSound;

    void SetLight(const Colour& colour, int rays);
    // Routines that end with their clip.
    Routine Land();
    Routine TakeTap();
    Routine Open();  // after which it is empty, and dark
    // Lets the box breathe, and hop now and then, until it does something else.
    void Rest();
    // Stands still, as if nobody had wound it up.
    void StandStill();

    void OnCreate() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using G = GachaBoxModel;
        return FieldsOf<&G::clips, &G::hinge, &G::gapDegrees, &G::shine, &G::ray, &G::rayDegrees,
                        &G::dust, &G::sparks, &G::burst, &G::fallSecs, &G::landSound>();
    }

  private:
    Routine Play(std::string_view clip);

    bool rests_ = false;
    int breaths_ = 0;
};

}  // namespace grindle
