/*
 * Runs the life of one sequence: Cache notes the targets, Build makes a tween from steps and
 * notes, and OnTriggerSequence restarts that tween, building it only when there is none. Noting
 * must come before building. Reset drops tween and notes together, so the next start begins
 * afresh.
 */
#include "uikit/sequences/ui_anim_sequence.h"

#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/sequences/sequence_builder.h"

namespace grindle {

UIAnimSequence::SequencePtr UIAnimSequence::OnTriggerSequence() {
    Cache();
    if (IsPlaying()) {
        if (!AllowPlaybackRetrigger) return nullptr;
        sequence_->Complete();
    }
    // The object is switched on only now, as the play that just ended may have switched it off.
    if (ActivateOnBegin && !Object().ActiveSelf()) {
        // With the OnEnabled style this may lead through OnEnable back into this method; without
        // the check below, the play begun there would be restarted.
        Object().SetActive(true);
        if (IsPlaying()) return sequence_;  // started by being enabled
    }
    // The tween is kept between plays, so a changed Duration, for one, shows only after a Reset.
    if (!sequence_) Build();
    sequence_->Restart();
    return sequence_;
}

UIAnimSequence::SequencePtr UIAnimSequence::OnTriggerSequence(std::string_view tag) {
    return SequenceTag == tag ? OnTriggerSequence() : nullptr;
}

std::vector<UIAnimSequence*> UIAnimSequence::PlaySequence(const SceneObject& object,
                                                          std::string_view tag) {
    // Copied first, as a start raises events that may change the object's components.
    const std::vector<Component*> components(object.Components().begin(),
                                             object.Components().end());
    std::vector<UIAnimSequence*> started;
    for (Component* component : components) {
        auto* sequence = dynamic_cast<UIAnimSequence*>(component);
        if (sequence && sequence->OnTriggerSequence(tag)) started.push_back(sequence);
    }
    return started;
}

void UIAnimSequence::Cache() {
    // Once the sizes match, the first notes stay, even if OnEnable comes again after the targets
    // have moved.
    if (starts_.size() != Steps.size()) starts_ = {Steps.begin(), Steps.end()};
}

void UIAnimSequence::Build() {
    // More passes than anybody would sit through are meant to have no end.
    constexpr int kMostLoops = 100;
    // 100 loops are played as they are; 101 become endless. The field itself is overwritten, so a
    // later Build does not warn again.
    if (Loops > kMostLoops) {
        Logger::Warn("If you want infinit loop use -1 as value @ " + GetHierarchicalPath(Object()),
                     *this);
        Loops = grindle::Loops::kEndless;
    }
    const TweenSettings settings{
        .delay = Delay, .loops = {Loops, LoopType}, .realTime = IgnoreTimeScale};
    sequence_ = GetEngine().tweens.Add(std::make_shared<Sequence>(this, settings));
    sequence_->onStart.push_back([this] { OnSequenceStart.Raise(); });
    sequence_->onComplete.push_back([this] { Complete(); });
    SequenceBuilder builder(*sequence_);
    for (size_t i = 0; i < starts_.size(); ++i) builder.Add(Steps[i], starts_[i]);
}

void UIAnimSequence::Complete() {
    OnSequenceComplete.Raise();
    if (DisableOnComplete) Object().SetActive(false);
}

void UIAnimSequence::PreloadSequence(bool deactivateAfter) {
    OnTriggerSequence();
    if (sequence_) sequence_->Complete(false);
    // Comes last to have the final word on the object, whatever the steps or DisableOnComplete
    // did.
    Object().SetActive(!deactivateAfter);
}

void UIAnimSequence::Skip() {
    if (sequence_) sequence_->Complete();
}

void UIAnimSequence::Reset() {
    if (!sequence_) return;
    // Killed before the restoring, or the tween could move the targets again. Emptying starts_
    // afterwards makes Cache note anew.
    sequence_->Kill();
    sequence_ = nullptr;
    for (const StepStart& start : starts_) start.Restore();
    starts_.clear();
}

void UIAnimSequence::SetTimeScale(double timeScale) {
    if (sequence_) sequence_->timeScale = timeScale;
}

void UIAnimSequence::SetPosition(double seconds) {
    if (sequence_) sequence_->SetPosition(seconds);
}

void UIAnimSequence::OnEnable() {
    Cache();
    if (ActivationStyle == ActivationStyles::OnEnabled) OnTriggerSequence();
}

void UIAnimSequence::OnStart() {
    if (ActivationStyle == ActivationStyles::OnFirstFrame) OnTriggerSequence();
}

void UIAnimSequence::OnDisable() {
    // Only the OnEnabled style pauses, as being enabled again triggers it from the beginning.
    if (sequence_ && ActivationStyle == ActivationStyles::OnEnabled) sequence_->Pause();
}

void UIAnimSequence::OnDestroy() {
    // The tween's callbacks hold this, so it must not go on after the component.
    if (sequence_) sequence_->Kill();
    sequence_ = nullptr;
}

}  // namespace grindle
