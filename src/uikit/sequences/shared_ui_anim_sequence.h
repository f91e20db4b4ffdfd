#pragma once

#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

// On the prototype of an animation that several screens share: the stand-ins that its steps move.
class SharedUIAnimSequenceSource : public Component {
  public:
    std::vector<SceneObject*> SourceTargets;

    static constexpr auto Fields() {
        return FieldsOf<&SharedUIAnimSequenceSource::SourceTargets>();
    }
};

// Plays a shared animation on objects of its own: the root takes the place of the prototype's, and
// each target that of the stand-in with the same number.
class SharedUIAnimSequence : public Component {
  public:
    SceneObject* SourcePrototype = nullptr;
    SceneObject* LocalRoot = nullptr;  // none: its own object
    std::vector<SceneObject*> LocalTargets;

    // Null without a usable prototype.
    UIAnimSequence* AnimSequence();
    std::shared_ptr<Sequence> OnTriggerSequence();
    // From now on it plays only when it is asked to.
    void StopAutoTriggers();

    void OnWake() override { AnimSequence(); }

    static constexpr auto Fields() {
        using S = SharedUIAnimSequence;
        return FieldsOf<&S::SourcePrototype, &S::LocalRoot, &S::LocalTargets>();
    }

  private:
    void Aim(UIAnimSequenceStep& step, const SceneObject& copy,
             const std::vector<SceneObject*>& standIns);

    UIAnimSequence* sequence_ = nullptr;
};

}  // namespace grindle
