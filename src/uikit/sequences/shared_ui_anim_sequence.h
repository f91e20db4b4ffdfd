#pragma once

#include <vector>

#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

// Stands beside a UIAnimSequence on a prototype that many screens use. The steps aim at stand-ins,
// for which each screen has objects of its own.
class SharedUIAnimSequenceSource : public Component {
  public:
    std::vector<SceneObject*> SourceTargets;

    static constexpr auto Fields() {
        return FieldsOf<&SharedUIAnimSequenceSource::SourceTargets>();
    }
};

// Plays a shared sequence on objects of its own screen.
class SharedUIAnimSequence : public Component, public Triggerable {
  public:
    SceneObject* SourcePrototype = nullptr;
    SceneObject* LocalRoot = nullptr;        // for the top of the prototype; by default this object
    std::vector<SceneObject*> LocalTargets;  // for the stand-ins, in their order

    // An object's own copy of a shared sequence, for code that has it played whenever it wants.
    // Null without a source.
    static UIAnimSequence* Borrow(SceneObject& object, const SharedUIAnimSequenceSource* source);

    // The own copy of the sequence; null without a prototype that has one.
    UIAnimSequence* AnimSequence();
    UIAnimSequence::SequencePtr OnTriggerSequence();
    void Trigger() override { OnTriggerSequence(); }
    // The sequence no longer starts by itself: that is left to code.
    void StopAutoTriggers();

    void OnWake() override { AnimSequence(); }

    static constexpr auto Fields() {
        using S = SharedUIAnimSequence;
        return FieldsOf<&S::SourcePrototype, &S::LocalRoot, &S::LocalTargets>();
    }

  private:
    SceneObject* LocalOf(SceneObject& target, const SharedUIAnimSequenceSource& copy);

    UIAnimSequence* animSequence_ = nullptr;
};

}  // namespace grindle
