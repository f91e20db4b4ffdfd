#pragma once

#include "engine/tweens/sequence.h"
#include "uikit/sequences/step_start.h"

namespace grindle {

enum class ActivationStyles {
    OnFirstFrame,
    OnEnabled,  // each time anew
    OnClick,    // these two start when somebody calls OnTriggerSequence
    None
};

// An animation of screens and HUDs: steps that follow each other, or go together. It is built when
// it first starts, and replayed afterwards.
class UIAnimSequence : public Component {
  public:
    ActivationStyles ActivationStyle = ActivationStyles::OnEnabled;
    bool IgnoreTimeScale = true;
    std::string SequenceTag;
    bool ActivateOnBegin = true;
    bool DisableOnComplete = false;
    bool AllowPlaybackRetrigger = true;  // or a start while it plays is ignored
    int Loops = 1;                       // -1: for ever
    grindle::LoopType LoopType = grindle::LoopType::Restart;
    float Delay = 0;
    std::vector<UIAnimSequenceStep> Steps;

    Signal<> OnSequenceStart;
    Signal<> OnSequenceComplete;

    // Null when the start was ignored.
    std::shared_ptr<Sequence> OnTriggerSequence();
    // Starts those on an object that have the tag.
    static std::vector<UIAnimSequence*> PlaySequence(const SceneObject& object,
                                                     std::string_view tag);
    // To its end state, without having played.
    void PreloadSequence(bool deactivateAfter);
    void Skip();
    bool IsPlaying() const { return sequence_ && sequence_->IsPlaying(); }
    // Everything stands again where it was before the first start.
    void Reset();

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        using U = UIAnimSequence;
        return FieldsOf<&U::ActivationStyle, &U::IgnoreTimeScale, &U::SequenceTag,
                        &U::ActivateOnBegin, &U::DisableOnComplete, &U::AllowPlaybackRetrigger,
                        &U::Loops, &U::LoopType, &U::Delay, &U::Steps>();
    }

  private:
    void Cache();
    void Build();
    void OnCompleted();

    std::shared_ptr<Sequence> sequence_;
    std::vector<StepStart> starts_;
    bool isCached_ = false;
};

}  // namespace grindle
