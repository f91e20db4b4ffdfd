#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/container/container.h"
#include "engine/tweens/sequence.h"
#include "foundation/routines/routine.h"
#include "foundation/signals/connection.h"
#include "uikit/sequencer/ui_anim_sequencer_step.h"

namespace grindle {

// An animation that authors write as steps, after or beside each other, each with a target and what
// happens to it:
//
//     "UIAnimSequencer": {
//         "Settings": {"Activation": "Never"},
//         "Steps": [
//             {"Target": "card", "Duration": 0.3, "Actions": {
//                 "Fade": {"Alpha": 0}, "Scale": {"Scale": 0.5, "Ease": "OutBack"}}},
//             {"Target": "title", "Flow": "Join", "Delay": 0.1, "Actions": {"Fade": {"Alpha":
//             0}}}]}
//
// Its life has three stages, each in the moment that the settings say, or else with the first play:
// caching notes how the targets are, creating builds one tween, playing only moves that. Cleaned,
// it leaves its targets as it found them and begins anew.
//
// Those with an event tag can be told to play by anybody. By another kind of tag, animations tell
// code that a moment has come.
class UIAnimSequencer : public Component, public Triggerable {
  public:
    using SequencePtr = std::shared_ptr<Sequence>;

    UIAnimSequencerSettings Settings;
    std::vector<UIAnimSequencerStep> Steps;

    // Notes how the targets are: once, unless it is forced to look again.
    void Cache(bool force = false);
    // Builds the sequence anew. With invokeReset the targets are put back to how they were.
    void Create(bool invokeReset = false);
    // Puts the targets into their start state.
    void Prepare() { preparationMap_.InvokeActions(); }

    void PlayFromStart();
    void PlayFromEnd();
    // Plays on from where it stands.
    void PlayForward();
    void PlayBackwards(double timeScale = 1);

    void Pause();
    // Shows another moment. It plays on from there, or stands still as before.
    void SetPosition(double seconds);
    void Rewind(bool includeDelay = true);
    // Goes to the end at once, with all that was still to come.
    void Skip();
    void Clean();

    bool IsCached() const { return isCached_; }
    bool IsCreated() const { return sequence_ != nullptr; }
    bool IsPlaying() const { return sequence_ && sequence_->IsPlaying(); }
    // The length of all passes with the delay; ten if it repeats endlessly. 0 before it is built.
    double Duration() const { return duration_; }
    double DurationOneLoop() const { return durationOneLoop_; }
    // Where the sequence stands in seconds without the delay, and as a part of its length.
    double Time() const { return sequence_ ? sequence_->Position() : 0; }
    double Progress() const;
    double ProgressOneLoop() const;
    const SequencePtr& GetSequence() const { return sequence_; }
    // The services of its scope, for actions that need some; null without one.
    Container* Services() const { return services_.Get(); }

    enum class SequenceEventActions { PlayFromStart, PlayFromEnd, PlayForward, PlayBackwards };
    void TriggerFromEvent(SequenceEventActions action);
    void Trigger() override { PlayFromStart(); }
    // Plays it and waits for its end, which also comes when it is switched off or destroyed.
    Routine PlayTasklet(SequenceEventActions action = SequenceEventActions::PlayFromStart);

    // Every running sequencer with the tag plays, in the order in which they were switched on: at
    // once, one after another at an interval of real time, or spread evenly over a time.
    static void TriggerEvent(std::string_view tag, SequenceEventActions action);
    static void TriggerEventWithInterval(std::string_view tag, double interval,
                                         SequenceEventActions action);
    static void TriggerEventOverDuration(std::string_view tag, double duration,
                                         SequenceEventActions action);

    // What code hears by a tag of its own.
    struct EventData {
        UIAnimSequencer* Sequencer;
        const UIAnimSequencerStep* Step;
        double Time;
    };
    using Listener = Callback<const EventData&>;
    [[nodiscard]] static Connection Subscribe(std::string_view tag, const Listener& listener);
    static void TriggerEvent(std::string_view tag, const EventData& data);
    static void TriggerEventWithInterval(std::string_view tag, double interval,
                                         const EventData& data);
    static void TriggerEventOverDuration(std::string_view tag, double duration,
                                         const EventData& data);

    void Inject(Container& scope) override { services_ = &scope; }
    void OnWake() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        return FieldsOf<&UIAnimSequencer::Settings, &UIAnimSequencer::Steps>();
    }

  private:
    // A play that was asked for while the layouts are not done yet.
    struct Late {
        bool create = false;
        std::optional<SequenceEventActions> play;
    };

    static void Subscribe(UIAnimSequencer& sequencer);
    static void Unsubscribe(UIAnimSequencer& sequencer);

    void Reach(ActivationTriggers moment);
    // Puts a start off until layouts are done; false when there is none to wait for.
    bool WaitForLayout();
    Routine AfterLayout();
    void CacheNow();
    void Build();
    void Complete();
    // Switches the object on, if that is wanted. False when it is not built yet and plays later.
    bool Begin(SequenceEventActions action);
    void Kill();

    ObjectActionMap resetMap_;
    ObjectActionMap preparationMap_;
    SequencePtr sequence_;
    double duration_ = 0;
    double durationOneLoop_ = 0;
    bool isCached_ = false;
    Late late_;
    TaskletPtr afterLayout_;
    std::string subscribedTag_;
    Weak<Container> services_;
};

}  // namespace grindle
