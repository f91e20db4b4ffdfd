/*
 * Drives an animation through caching its targets, building one sequence and playing it. Reach
 * turns lifecycle moments and clicks into those stages, while the play methods go through Begin,
 * which builds what is lacking. If layouts need frames to settle, requests are kept in late_ and
 * AfterLayout carries them out. The reset map holds how to put targets back, the preparation map
 * how they start; both are cleared before they are filled again. Clean and Kill drop the sequence,
 * so the next play builds a new one.
 */
#include "uikit/sequencer/ui_anim_sequencer.h"

#include <cmath>

#include "engine/frame/engine.h"
#include "engine/ui/events/pointer_event.h"

namespace grindle {

namespace {

// Passes on the clicks on its object. A sequencer itself would take them from the control around
// it, even where nobody wants it to play by clicks.
class SequencerClick : public Component, public ClickHandler {
  public:
    std::function<void()> clicked;
    void OnClick(const PointerEvent&) override {
        if (clicked) clicked();
    }
};

double PartOf(double time, double length) {
    // Whole passes drop out: 3 seconds with a length of 2 give 0.5. A length of 0 gives 0 instead
    // of dividing by it.
    return length > 0 ? std::fmod(time / length, 1) : 0;
}

}  // namespace

double UIAnimSequencer::Progress() const {
    return PartOf(Time(), duration_);
}

double UIAnimSequencer::ProgressOneLoop() const {
    return PartOf(Time(), durationOneLoop_);
}

void UIAnimSequencer::Cache(bool force) {
    if (isCached_ && !force) return;
    isCached_ = false;
    if (!WaitForLayout()) CacheNow();
}

// Actions keep a pointer to their step inside Steps, so after steps are added or removed this has
// to run again before the actions are used.
void UIAnimSequencer::CacheNow() {
    resetMap_.Clear();
    for (UIAnimSequencerStep& step : Steps) step.Initialise(*this);
    for (UIAnimSequencerStep& step : Steps) step.Cache(resetMap_);
    isCached_ = true;
}

void UIAnimSequencer::Create(bool invokeReset) {
    Cache();
    Kill();
    // Still uncached here means that Cache is waiting for layouts; AfterLayout then does the
    // building.
    late_.create = !isCached_;
    if (late_.create) return;
    Build();
    if (invokeReset) resetMap_.InvokeActions();
}

void UIAnimSequencer::Build() {
    TweenSettings settings{.delay = Settings.Delay};
    if (Settings.IsIndependentUpdate) {
        settings.realTime = true;
        settings.moment = Settings.UpdateType;
    }
    const auto sequence = std::make_shared<Sequence>(this, settings);
    sequence->onStart.push_back([this] { Settings.OnSequenceStart.Raise(); });
    sequence->onComplete.push_back([this] { Complete(); });

    preparationMap_.Clear();
    for (UIAnimSequencerStep& step : Steps) step.Prepare(preparationMap_);
    preparationMap_.PrependActions(*sequence);

    double time = 0.001;  // after the preparations
    double stride = 0;
    for (UIAnimSequencerStep& step : Steps) step.Perform(*sequence, time, stride);

    // Steps that take 1.1 seconds together give a pass of 1.101. With three loops and a delay of
    // 0.5, one loop lasts 1.601 and all of them 3.803; endless loops count as ten passes, which
    // gives 11.51.
    const double pass = time + stride;
    const LoopSettings& loops = Settings.LoopSettings;
    const bool endless = loops.Enabled && loops.LoopCount == Loops::kEndless;
    if (endless || loops.Repeats()) sequence->settings.loops = {loops.LoopCount, loops.LoopType};
    durationOneLoop_ = pass + Settings.Delay;
    duration_ = pass * (endless ? 10 : loops.Repeats() ? loops.LoopCount : 1) + Settings.Delay;
    sequence_ = GetEngine().tweens.Add(sequence);
}

void UIAnimSequencer::Complete() {
    Settings.OnSequenceComplete.Raise();
    // A listener may have started it again, and then the object must stay on.
    if (Settings.DisableOnComplete && !IsPlaying()) Object().SetActive(false);
}

bool UIAnimSequencer::Begin(SequenceEventActions action) {
    const bool activates =
        Settings.ActivateOnBegin && action != SequenceEventActions::PlayBackwards;
    // Switched on before building, because WaitForLayout does not wait for an inactive object.
    if (activates) Object().SetActive(true);
    if (!sequence_) Create();
    if (sequence_) return true;
    late_.play = action;
    return false;
}

void UIAnimSequencer::PlayFromStart() {
    // The old play ends before the object is switched on, as it may switch it off.
    if (IsPlaying()) sequence_->Complete();
    if (!Begin(SequenceEventActions::PlayFromStart)) return;
    sequence_->timeScale = 1;
    sequence_->Restart();
}

void UIAnimSequencer::PlayFromEnd() {
    if (!Begin(SequenceEventActions::PlayFromEnd)) return;
    sequence_->timeScale = 1;
    sequence_->SetPosition(duration_);
    sequence_->PlayBackwards();
}

void UIAnimSequencer::PlayForward() {
    if (!Begin(SequenceEventActions::PlayForward)) return;
    sequence_->timeScale = 1;
    sequence_->PlayForward();
}

void UIAnimSequencer::PlayBackwards(double timeScale) {
    if (!Begin(SequenceEventActions::PlayBackwards)) return;
    sequence_->timeScale = timeScale;
    sequence_->PlayBackwards();
}

void UIAnimSequencer::Pause() {
    if (sequence_) sequence_->Pause();
}

void UIAnimSequencer::SetPosition(double seconds) {
    if (sequence_) sequence_->SetPosition(seconds);
}

void UIAnimSequencer::Rewind(bool includeDelay) {
    if (sequence_) sequence_->Rewind(includeDelay);
}

void UIAnimSequencer::Skip() {
    if (IsPlaying()) sequence_->Complete();
}

void UIAnimSequencer::Clean() {
    if (!sequence_) return;
    // Killed first, so that the sequence does not move the targets again after the reset.
    Kill();
    resetMap_.InvokeActions();
    resetMap_.Clear();
    preparationMap_.Clear();
    isCached_ = false;
}

void UIAnimSequencer::Kill() {
    if (sequence_) sequence_->Kill();
    sequence_ = nullptr;
}

void UIAnimSequencer::TriggerFromEvent(SequenceEventActions action) {
    switch (action) {
        case SequenceEventActions::PlayFromStart:
            return PlayFromStart();
        case SequenceEventActions::PlayFromEnd:
            return PlayFromEnd();
        case SequenceEventActions::PlayForward:
            return PlayForward();
        case SequenceEventActions::PlayBackwards:
            return PlayBackwards();
    }
}

Routine UIAnimSequencer::PlayTasklet(SequenceEventActions action) {
    // The component may be destroyed during the first wait, so it is held weakly and checked
    // before the second.
    const Weak<UIAnimSequencer> self(this);
    TriggerFromEvent(action);
    if (late_.play) co_await std::shared_ptr<const Waitable>(afterLayout_);
    if (self && IsPlaying()) co_await std::shared_ptr<const Waitable>(sequence_);
}

// The triggers of all three kinds mean the same moments.
void UIAnimSequencer::Reach(ActivationTriggers moment) {
    // The enums are compared by number: WithActivation and Never are both 0, which no caller
    // passes as a moment, and OnClick is 4, which no caching or creation trigger has.
    const auto isNow = [=](auto trigger) {
        return static_cast<int>(trigger) == static_cast<int>(moment);
    };
    if (isNow(Settings.Caching)) Cache();
    if (isNow(Settings.Creation) && !sequence_) Create(true);
    if (!isNow(Settings.Activation) || IsPlaying()) return;
    if (WaitForLayout()) {
        late_.play = SequenceEventActions::PlayFromStart;
    } else {
        PlayFromStart();
    }
}

bool UIAnimSequencer::WaitForLayout() {
    if (Settings.LayoutGroupFrameDelay <= 0 || !Object().Active()) return false;
    if (!afterLayout_ || afterLayout_->Finished()) afterLayout_ = StartRoutine(AfterLayout());
    return true;
}

Routine UIAnimSequencer::AfterLayout() {
    for (int frame = 0; frame <= Settings.LayoutGroupFrameDelay; ++frame) co_await NextFrame{};
    // Taken out before acting, since Create and Begin write to late_ themselves.
    const Late late = std::exchange(late_, {});
    // With this done, the Cache call inside Create returns at once and does not start a second
    // wait.
    if (!isCached_) CacheNow();
    if (late.create && !sequence_) Create(true);
    if (late.play && !IsPlaying()) TriggerFromEvent(*late.play);
}

void UIAnimSequencer::OnWake() {
    if (Settings.Activation == ActivationTriggers::OnClick) {
        Object().Add<SequencerClick>().clicked = [this] { Reach(ActivationTriggers::OnClick); };
    }
    Reach(ActivationTriggers::OnWake);
}

void UIAnimSequencer::OnStart() {
    Reach(ActivationTriggers::OnFirstFrame);
}

void UIAnimSequencer::OnEnable() {
    Subscribe(*this);
    Reach(ActivationTriggers::OnEnabled);
}

void UIAnimSequencer::OnDisable() {
    Unsubscribe(*this);
    // Requests from before are dropped, so a layout wait that still ends does not play them.
    late_ = {};
    Pause();
}

void UIAnimSequencer::OnDestroy() {
    // The callbacks of the sequence hold a pointer to this component, so it must not play on
    // without it.
    Kill();
}

}  // namespace grindle
