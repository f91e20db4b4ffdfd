#pragma once

#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

// Tells others that a moment of the animation has come: code that listens to a name, or parts of
// the prototype that can be triggered.
class UIAnimEventAction : public UIAnimAction {
  public:
    enum class EventStyles {
        CustomStringEvent,
        CustomStringEventWithInterval,  // one listener after another
        CustomStringEventOverDuration,  // likewise, spread over the step
        CustomTargetEvent,
    };

    EventStyles EventStyle = EventStyles::CustomStringEvent;
    std::string CustomEventName;
    float InvocationInterval = 0;
    AuthoredEvent Event;

    void Cache(ObjectActionMap&) override {}
    void Prepare(ObjectActionMap&) override {}
    void Perform(double time, Sequence& sequence) override;

    static constexpr auto Fields() {
        using A = UIAnimEventAction;
        return FieldsOf<&A::EventStyle, &A::CustomEventName, &A::InvocationInterval, &A::Event>();
    }

  private:
    void DoPerform();
};

// Makes other sequencers play: one, or all that have a tag.
class UIAnimSequencerAction : public UIAnimAction {
  public:
    enum class EventStyles {
        CustomStringSequence,
        CustomStringSequenceWithInterval,
        CustomStringSequenceOverDuration,
        CustomTargetSequence,
    };

    EventStyles eventStyle = EventStyles::CustomStringSequence;
    std::string eventTag;
    float invocationInterval = 0;
    UIAnimSequencer* sequencer = nullptr;
    UIAnimSequencer::SequenceEventActions eventAction =
        UIAnimSequencer::SequenceEventActions::PlayFromStart;

    void Cache(ObjectActionMap&) override {}
    void Prepare(ObjectActionMap&) override {}
    void Perform(double time, Sequence& sequence) override;

    static constexpr auto Fields() {
        using A = UIAnimSequencerAction;
        return FieldsOf<&A::eventStyle, &A::eventTag, &A::invocationInterval, &A::sequencer,
                        &A::eventAction>();
    }

  private:
    void DoPerform();
};

}  // namespace grindle
