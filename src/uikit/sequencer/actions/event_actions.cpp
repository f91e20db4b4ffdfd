/*
 * Puts callbacks into a sequence that raise events or trigger other sequencers when their time
 * comes. Each Perform only inserts the callback; DoPerform runs later and picks the call by style,
 * so fields and the sequencer's time are read at that moment. The callbacks hold the action
 * itself, which must therefore outlive the sequence.
 */
#include "uikit/sequencer/actions/event_actions.h"

namespace grindle {

void UIAnimEventAction::Perform(double time, Sequence& sequence) {
    InsertCallback(time, sequence, [this] { DoPerform(); });
}

void UIAnimEventAction::DoPerform() {
    // An authored event carries no event data, so it is raised before any is put together.
    if (EventStyle == EventStyles::CustomTargetEvent) return Event.Raise();
    const UIAnimSequencer::EventData data{&Sequencer(), &Step(), Sequencer().Time()};
    switch (EventStyle) {
        case EventStyles::CustomStringEventWithInterval:
            return UIAnimSequencer::TriggerEventWithInterval(CustomEventName, InvocationInterval,
                                                             data);
        // Here the step's duration sets the pace and InvocationInterval is not used.
        case EventStyles::CustomStringEventOverDuration:
            return UIAnimSequencer::TriggerEventOverDuration(CustomEventName, Step().Duration,
                                                             data);
        // Stands for CustomStringEvent, as the target event has already returned above.
        default:
            return UIAnimSequencer::TriggerEvent(CustomEventName, data);
    }
}

void UIAnimSequencerAction::Perform(double time, Sequence& sequence) {
    // With neither a sequencer nor a tag there is nobody to trigger, and the sequence gets no
    // callback.
    if (sequencer || !eventTag.empty()) {
        InsertCallback(time, sequence, [this] { DoPerform(); });
    }
}

void UIAnimSequencerAction::DoPerform() {
    switch (eventStyle) {
        case EventStyles::CustomStringSequence:
            return UIAnimSequencer::TriggerEvent(eventTag, eventAction);
        case EventStyles::CustomStringSequenceWithInterval:
            return UIAnimSequencer::TriggerEventWithInterval(eventTag, invocationInterval,
                                                             eventAction);
        case EventStyles::CustomStringSequenceOverDuration:
            return UIAnimSequencer::TriggerEventOverDuration(eventTag, Step().Duration,
                                                             eventAction);
        case EventStyles::CustomTargetSequence:
            // Checked again, because a tag alone is enough to get the callback inserted.
            if (sequencer) sequencer->TriggerFromEvent(eventAction);
    }
}

}  // namespace grindle
