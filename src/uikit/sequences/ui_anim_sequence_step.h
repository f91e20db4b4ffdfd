#pragma once

#include <string>
#include <vector>

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/tweens/tween.h"
#include "foundation/signals/signal.h"

namespace grindle {

enum class SequenceTypes {
    Fade,
    Fly,
    Move,
    Scale,
    Rotate,
    Appear,
    Disappear,
    Sequence,
    Particle,
    Wait,
    Shake,
    Punch,
    ResetPosition,
    ResetRotation,
    ResetScale,
    FillImage,
    Sound,
};
enum class MotionTypes { InOrFrom, OutOrTo };
enum class FlyDirections { Left, Right, Top, Bottom };
enum class ControlTypes { Position, Scale, Rotation };
enum class FlowTypes { StartAfterPrevious, StartWithPrevious };

struct LoopSetting {
    grindle::LoopType LoopType = grindle::LoopType::Restart;
    int LoopCount = 1;
    static constexpr auto Fields() {
        return FieldsOf<&LoopSetting::LoopType, &LoopSetting::LoopCount>();
    }
};

// One thing that an animation does, or several at once, to one target:
//
//     {"TargetObject": "title", "SequenceType": ["Fade", "Scale"], "Duration": 0.3}
//
// What moves or fades comes from the authored value to where the target stands (InOrFrom), or goes
// from there to the value (OutOrTo).
struct UIAnimSequenceStep {
    SceneObject* TargetObject = nullptr;
    std::vector<SequenceTypes> SequenceType;
    std::string SequenceTag;  // of the sequences on the target that are started
    MotionTypes MotionType = MotionTypes::InOrFrom;
    FlyDirections FlyTarget = FlyDirections::Left;
    SceneObject* MoveTarget = nullptr;  // the other end of the way
    float Alpha = 0;
    glm::vec3 Rotation{0};  // degrees
    glm::vec3 Scale{0};
    ControlTypes ControlType = ControlTypes::Position;
    glm::vec3 Punch{0};
    float Strength = 1;
    int Vibrato = 10;
    int Elasticity = 1;
    float Randomness = 90;
    float TravelDistance = 2000;
    bool IncludeChildren = true;
    float Duration = 1;
    float Delay = 0;
    grindle::Ease Ease = grindle::Ease::InOutQuad;
    FlowTypes ContinueType = FlowTypes::StartAfterPrevious;
    bool Loop = false;
    LoopSetting LoopSettings;
    float FillAmount = 0;
    int FillOrigin = -1;  // below 0 it stays
    std::string SoundEvent;

    bool Has(SequenceTypes type) const;
    // Until the next step may start.
    float Length() const;

    static constexpr auto Fields() {
        using U = UIAnimSequenceStep;
        return FieldsOf<&U::TargetObject, &U::SequenceType, &U::SequenceTag, &U::MotionType,
                        &U::FlyTarget, &U::MoveTarget, &U::Alpha, &U::Rotation, &U::Scale,
                        &U::ControlType, &U::Punch, &U::Strength, &U::Vibrato, &U::Elasticity,
                        &U::Randomness, &U::TravelDistance, &U::IncludeChildren, &U::Duration,
                        &U::Delay, &U::Ease, &U::ContinueType, &U::Loop, &U::LoopSettings,
                        &U::FillAmount, &U::FillOrigin, &U::SoundEvent>();
    }
};

}  // namespace grindle
