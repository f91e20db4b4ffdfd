#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/tweens/sequence.h"
#include "uikit/sequences/step_start.h"

namespace grindle {

enum class ActivationStyles {
    OnFirstFrame,
    OnEnabled,  // each time anew; while the component is disabled it stands still
    OnClick,    // by whatever control triggers it
    None,       // by code alone
};

// How an element of the UI comes, goes or calls for attention: steps that authors list. They are
// made into one tween when it first starts, which is replayed from then on.
class UIAnimSequence : public Component, public Triggerable {
  public:
    using SequencePtr = std::shared_ptr<Sequence>;

    ActivationStyles ActivationStyle = ActivationStyles::OnEnabled;
    bool IgnoreTimeScale = true;
    std::string SequenceTag;
    bool ActivateOnBegin = true;
    bool DisableOnComplete = false;
    bool AllowPlaybackRetrigger = true;  // false: who starts it while it plays is ignored
    int Loops = 1;                       // -1: endlessly
    grindle::LoopType LoopType = grindle::LoopType::Restart;
    float Delay = 0;
    AuthoredEvent OnSequenceStart;
    AuthoredEvent OnSequenceComplete;
    std::vector<UIAnimSequenceStep> Steps;

    // Plays it from the beginning. Null when that was not allowed.
    SequencePtr OnTriggerSequence();
    // Plays it if it has the tag.
    SequencePtr OnTriggerSequence(std::string_view tag);
    // Plays those on an object that have the tag; returns those that started.
    static std::vector<UIAnimSequence*> PlaySequence(const SceneObject& object,
                                                     std::string_view tag);
    void Trigger() override { OnTriggerSequence(); }

    // Notes once how the targets are, for steps from and to there. Being enabled does it, too.
    void Cache();
    // Shows the end of the sequence at once, and nobody is told.
    void PreloadSequence(bool deactivateAfter);
    // Goes to the end, with all that was still to come.
    void Skip();
    // Puts the targets back to how they were. The next start notes and builds everything anew.
    void Reset();

    // The sequence as it plays; these do nothing before the first start.
    bool IsPlaying() const { return sequence_ && sequence_->IsPlaying(); }
    void SetTimeScale(double timeScale);
    void SetPosition(double seconds);
    const SequencePtr& GetSequence() const { return sequence_; }

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        using U = UIAnimSequence;
        return FieldsOf<&U::ActivationStyle, &U::IgnoreTimeScale, &U::SequenceTag,
                        &U::ActivateOnBegin, &U::DisableOnComplete, &U::AllowPlaybackRetrigger,
                        &U::Loops, &U::LoopType, &U::Delay, &U::OnSequenceStart,
                        &U::OnSequenceComplete, &U::Steps>();
    }

  private:
    void Build();
    void Complete();

    SequencePtr sequence_;
    std::vector<StepStart> starts_;  // one for each step, once noted
};

}  // namespace grindle
