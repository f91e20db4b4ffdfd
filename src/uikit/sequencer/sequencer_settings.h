#pragma once

#include <string>

#include "engine/curves/authored_curve.h"
#include "engine/objects/fields.h"
#include "engine/tweens/tween.h"
#include "uikit/sequences/authored_event.h"

namespace grindle {

struct LoopSettings {
    bool Enabled = false;
    grindle::LoopType LoopType = grindle::LoopType::Restart;
    int LoopCount = 1;  // -1: endlessly

    bool Repeats() const { return Enabled && LoopCount >= 2; }

    static constexpr auto Fields() {
        using L = LoopSettings;
        return FieldsOf<&L::Enabled, &L::LoopType, &L::LoopCount>();
    }
};

// An ease, authored by its name or as the keys of a curve.
struct EaseSettings {
    grindle::Ease Ease = grindle::Ease::InOutQuad;
    grindle::Curve Curve;
};
void ReadValue(const AuthoredValue& from, EaseSettings& to);

enum class CachingTriggers { WithActivation, OnWake, OnFirstFrame, OnEnabled };
enum class CreationTriggers { WithActivation, OnWake, OnFirstFrame, OnEnabled };
enum class ActivationTriggers { Never, OnWake, OnFirstFrame, OnEnabled, OnClick };

// When a sequencer looks at its targets, builds its animation and plays it, and how.
struct UIAnimSequencerSettings {
    CachingTriggers Caching = CachingTriggers::OnWake;
    CreationTriggers Creation = CreationTriggers::WithActivation;
    ActivationTriggers Activation = ActivationTriggers::OnEnabled;
    bool ActivateOnBegin = true;
    bool DisableOnComplete = false;
    grindle::LoopSettings LoopSettings;
    bool IsIndependentUpdate = false;  // goes by real time, in the moment of UpdateType
    TweenMoment UpdateType = TweenMoment::Normal;
    float Delay = 0;  // once, before the first pass
    // With a number above 0, a sequencer that starts by itself waits for one frame more than that,
    // so that layouts have placed the targets.
    int LayoutGroupFrameDelay = 0;
    std::string EventTag;
    AuthoredEvent OnSequenceStart;
    AuthoredEvent OnSequenceComplete;

    static constexpr auto Fields() {
        using S = UIAnimSequencerSettings;
        return FieldsOf<&S::Caching, &S::Creation, &S::Activation, &S::ActivateOnBegin,
                        &S::DisableOnComplete, &S::LoopSettings, &S::IsIndependentUpdate,
                        &S::UpdateType, &S::Delay, &S::LayoutGroupFrameDelay, &S::EventTag,
                        &S::OnSequenceStart, &S::OnSequenceComplete>();
    }
};

}  // namespace grindle
