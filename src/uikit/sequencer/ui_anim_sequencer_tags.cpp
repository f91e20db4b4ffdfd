/*
 * Starts sequencers by tag and, through a separate table, tells listeners in code about tagged
 * events. Sequencers enter their table when they are switched on and leave it when switched off;
 * listeners are added through the connection that Subscribe returns. Either side can be triggered
 * at once, at an interval or over a duration, which is turned into an interval first. Both tables
 * are static, so the whole program shares them.
 */
#include <algorithm>
#include <map>

#include "engine/frame/engine.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

namespace {

// std::less<> lets find take a string_view without building a string.
template <class T>
using ByTag = std::map<std::string, T, std::less<>>;

ByTag<std::vector<UIAnimSequencer*>>& Sequencers() {
    static ByTag<std::vector<UIAnimSequencer*>> sequencers;
    return sequencers;
}

// Returns a copy, because playing may switch sequencers on or off and so change the list during
// the walk.
std::vector<UIAnimSequencer*> SequencersOf(std::string_view tag) {
    const auto found = Sequencers().find(tag);
    return found == Sequencers().end() ? std::vector<UIAnimSequencer*>() : found->second;
}

using EventSignal = Signal<const UIAnimSequencer::EventData&>;
ByTag<EventSignal>& Events() {
    static ByTag<EventSignal> events;
    return events;
}

std::vector<UIAnimSequencer::Listener> ListenersOf(std::string_view tag) {
    const auto found = Events().find(tag);
    return found == Events().end() ? std::vector<UIAnimSequencer::Listener>()
                                   : found->second.Listeners();
}

double Spread(double duration, size_t count) {
    // One second for 4 gives starts at 0, 0.25, 0.5 and 0.75, so the last comes one interval
    // before the end.
    return count > 0 ? duration / static_cast<double>(count) : 0;
}

}  // namespace

void UIAnimSequencer::Subscribe(UIAnimSequencer& sequencer) {
    // The tag is noted, so that Unsubscribe finds the right list even if EventTag has changed
    // since.
    sequencer.subscribedTag_ = sequencer.Settings.EventTag;
    if (sequencer.subscribedTag_.empty()) return;
    Sequencers()[sequencer.subscribedTag_].push_back(&sequencer);
}

void UIAnimSequencer::Unsubscribe(UIAnimSequencer& sequencer) {
    if (!sequencer.subscribedTag_.empty()) {
        std::erase(Sequencers()[sequencer.subscribedTag_], &sequencer);
    }
}

void UIAnimSequencer::TriggerEvent(std::string_view tag, SequenceEventActions action) {
    for (UIAnimSequencer* sequencer : SequencersOf(tag)) sequencer->TriggerFromEvent(action);
}

void UIAnimSequencer::TriggerEventWithInterval(std::string_view tag, double interval,
                                               SequenceEventActions action) {
    double delay = 0;
    for (UIAnimSequencer* sequencer : SequencersOf(tag)) {
        sequencer->GetEngine().tweens.After(
            delay, [=] { sequencer->TriggerFromEvent(action); }, sequencer);
        delay += interval;
    }
}

void UIAnimSequencer::TriggerEventOverDuration(std::string_view tag, double duration,
                                               SequenceEventActions action) {
    TriggerEventWithInterval(tag, Spread(duration, SequencersOf(tag).size()), action);
}

Connection UIAnimSequencer::Subscribe(std::string_view tag, const Listener& listener) {
    return Connection(Events()[std::string(tag)], listener);
}

void UIAnimSequencer::TriggerEvent(std::string_view tag, const EventData& data) {
    const auto found = Events().find(tag);
    if (found != Events().end()) found->second.Dispatch(data);
}

void UIAnimSequencer::TriggerEventWithInterval(std::string_view tag, double interval,
                                               const EventData& data) {
    double delay = 0;
    for (const Listener& listener : ListenersOf(tag)) {
        // The listener and the data are copied into the callback, which may run after this call
        // has returned. Unlike in the immediate TriggerEvent, data.Sequencer must not be null
        // here.
        data.Sequencer->GetEngine().tweens.After(
            delay, [=] { listener(data); }, data.Sequencer);
        delay += interval;
    }
}

void UIAnimSequencer::TriggerEventOverDuration(std::string_view tag, double duration,
                                               const EventData& data) {
    TriggerEventWithInterval(tag, Spread(duration, ListenersOf(tag).size()), data);
}

}  // namespace grindle
