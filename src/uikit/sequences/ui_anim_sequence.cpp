#include "uikit/sequences/ui_anim_sequence.h"

#include "engine/frame/engine.h"
#include "uikit/sequences/sequence_builder.h"

namespace grindle {

void UIAnimSequence::OnEnable() {
    Cache();
    if (ActivationStyle == ActivationStyles::OnEnabled) OnTriggerSequence();
}
void UIAnimSequence::OnStart() {
    if (ActivationStyle == ActivationStyles::OnFirstFrame) OnTriggerSequence();
}
void UIAnimSequence::OnDisable() {
    if (sequence_ && ActivationStyle == ActivationStyles::OnEnabled) sequence_->Pause();
}
void UIAnimSequence::OnDestroy() {
    if (sequence_) std::exchange(sequence_, nullptr)->Kill();
}

void UIAnimSequence::Cache() {
    if (std::exchange(isCached_, true)) return;
    starts_.clear();
    for (const UIAnimSequenceStep& step : Steps) starts_.emplace_back(step);
}

std::shared_ptr<Sequence> UIAnimSequence::OnTriggerSequence() {
    Cache();
    if (!AllowPlaybackRetrigger && IsPlaying()) return nullptr;
    if (ActivateOnBegin && !Object().ActiveSelf()) Object().SetActive(true);
    if (sequence_) {
        if (sequence_->IsPlaying()) sequence_->Complete();
        sequence_->Restart();
    } else {
        Build();
        GetEngine().tweens.Start(sequence_);
    }
    return sequence_;
}

void UIAnimSequence::Build() {
    constexpr int kMostLoops = 100;  // whoever writes more wants it to go on
    if (Loops > kMostLoops) Loops = grindle::Loops::kEndless;
    sequence_ = std::make_shared<Sequence>(this);
    sequence_->settings.delay = Delay;
    sequence_->settings.loops = {Loops, LoopType};
    sequence_->settings.realTime = IgnoreTimeScale;
    sequence_->onStart.push_back([this] { OnSequenceStart.Dispatch(); });
    sequence_->onComplete.push_back([this] { OnCompleted(); });
    SequenceBuilder builder(GetEngine(), *sequence_);
    double time = 0;
    for (size_t i = 0; i < Steps.size(); ++i) {
        if (i > 0 && Steps[i].ContinueType == FlowTypes::StartAfterPrevious) {
            time += Steps[i - 1].Length();
        }
        builder.Add(Steps[i], starts_[i], time);
    }
}

void UIAnimSequence::OnCompleted() {
    OnSequenceComplete.Dispatch();
    if (DisableOnComplete) Object().SetActive(false);
}

std::vector<UIAnimSequence*> UIAnimSequence::PlaySequence(const SceneObject& object,
                                                          std::string_view tag) {
    std::vector<UIAnimSequence*> started;
    for (Component* component : object.Components()) {
        auto* sequence = dynamic_cast<UIAnimSequence*>(component);
        if (!sequence || sequence->SequenceTag != tag) continue;
        if (sequence->OnTriggerSequence()) started.push_back(sequence);
    }
    return started;
}

void UIAnimSequence::PreloadSequence(bool deactivateAfter) {
    if (const auto sequence = OnTriggerSequence()) sequence->Complete(false);
    Object().SetActive(!deactivateAfter);
}

void UIAnimSequence::Skip() {
    if (sequence_) sequence_->Complete();
}

void UIAnimSequence::Reset() {
    if (!sequence_) return;
    std::exchange(sequence_, nullptr)->Kill();
    for (const StepStart& start : starts_) start.Restore();
    isCached_ = false;
}

}  // namespace grindle
