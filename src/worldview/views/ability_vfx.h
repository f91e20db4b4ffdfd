#pragma once

#include <vector>

#include "engine/objects/fields.h"
#include "foundation/math/fvector.h"
#include "worldview/views/colour/auto_team_color.h"
#include "worldview/views/line_renderer_helper.h"

namespace grindle {

class CastData;
class EntityView;
class WorldView;

// What effects may have to arrange themselves by the cast that they belong to.
class IAbilityVfx {
  public:
    virtual ~IAbilityVfx() = default;
    // Whether the effect shows once more each time it is given to somebody who has it already.
    virtual bool VfxsCanStack() const { return false; }
    // Called when the effect is shown on somebody without a cast.
    virtual void Init(EntityView& producerView) = 0;
    // The way is where the cast went: a picture later the caster may look elsewhere. The target may
    // be null.
    virtual void Init(const CastData& cast, FVector way, EntityView& producerView,
                      EntityView* targetView) = 0;
};

// Lets the parts of an effect arrange themselves. True when it may show several times.
template <class... Args>
bool InitAbilityVfx(const SceneObject& effect, Args&&... args) {
    bool canStack = false;
    for (Component* component : effect.Components()) {
        auto* part = dynamic_cast<IAbilityVfx*>(component);
        if (!part) continue;
        canStack |= part->VfxsCanStack();
        part->Init(args...);
    }
    return canStack;
}

// An effect with parts at the caster, at the point he aimed for, and at the target. The parts that
// a prototype does not have are left out.
class AbilityVfx : public Component, public IAbilityVfx {
  public:
    // A part that is as long, wide or high as the ability reaches.
    struct VfxControl {
        glm::vec3 DistanceScale{0};  // for each unit of distance; 0 leaves the size alone
        bool Aim = false;            // whether it looks at the point
        SceneObject* Target = nullptr;

        static constexpr auto Fields() {
            return FieldsOf<&VfxControl::DistanceScale, &VfxControl::Aim, &VfxControl::Target>();
        }
    };

    SceneObject* producerVfx = nullptr;
    SceneObject* muzzleVfx = nullptr;  // seen in front of his weapon
    SceneObject* targetPositionVfx = nullptr;
    SceneObject* targetEntityVfx = nullptr;
    SceneObject* hitVfx = nullptr;  // seen on the side of the target's chest that was hit
    bool trackProducer = false;     // the caster's parts stay with him
    bool canStack = false;
    AutoTeamColor* teamColoring = nullptr;  // shows the caster's team
    bool unparent = false;                  // the effect stays where it began
    std::vector<VfxControl> controls;
    LineRendererHelper* line = nullptr;  // from the caster to the first target

    void Inject(Container& scope) override;
    bool VfxsCanStack() const override { return canStack; }
    void Init(EntityView& producerView) override;
    void Init(const CastData& cast, FVector way, EntityView& producerView,
              EntityView* targetView) override;
    void OnLateUpdate() override;
    void OnDisable() override { HideParts(); }

    static constexpr auto Fields() {
        using A = AbilityVfx;
        return FieldsOf<&A::producerVfx, &A::muzzleVfx, &A::targetPositionVfx, &A::targetEntityVfx,
                        &A::hitVfx, &A::trackProducer, &A::canStack, &A::teamColoring, &A::unparent,
                        &A::controls, &A::line>();
    }

  private:
    void HideParts();
    void PositionProducerVfxs();
    void FitControls(const CastData& cast, glm::vec3 point);

    WorldView* worldView_ = nullptr;
    Weak<EntityView> producerView_;
    FVector way_;  // the way of the cast; zero without one
};

}  // namespace grindle
