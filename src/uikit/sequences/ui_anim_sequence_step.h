#pragma once

#include <algorithm>
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/curves/authored_curve.h"
#include "engine/objects/fields.h"
#include "engine/tweens/tween.h"
#include "uikit/sequences/authored_event.h"

namespace grindle {

enum class SequenceTypes {
    Fade,
    Fly,  // in from a side, or out to it
    Move,
    Scale,
    Rotate,
    Appear,     // from its moment until the whole sequence is over
    Disappear,  // likewise
    Animation,
    Sequence,  // starts those on the target that have the tag
    Particle,
    Wait,
    Event,
    Shake,
    Punch,
    ResetPosition,
    ResetRotation,
    ResetScale,
    FillImage,
    Sound,
};
enum class MotionTypes {
    InOrFrom,  // from the authored value to how the target was found
    OutOrTo,   // from there to the authored value
};
enum class FlyDirections { Left, Right, Top, Bottom };
enum class ControlTypes { Position, Scale, Rotation };
enum class FlowTypes { StartAfterPrevious, StartWithPrevious };

// What a UIAnimSequence does with one target. A step may do several things at once, which then
// start together; each uses those of the values that concern it.
struct UIAnimSequenceStep {
    struct LoopSetting {
        grindle::LoopType LoopType = grindle::LoopType::Restart;
        int LoopCount = 1;

        static constexpr auto Fields() {
            return FieldsOf<&LoopSetting::LoopType, &LoopSetting::LoopCount>();
        }
    };

    SceneObject* TargetObject = nullptr;  // a step that only waits or tells an event needs none
    std::vector<SequenceTypes> SequenceType;
    std::string SequenceTag;
    MotionTypes MotionType = MotionTypes::InOrFrom;
    FlyDirections FlyTarget = FlyDirections::Left;
    SceneObject* MoveTarget = nullptr;  // stands where a Move leads, or comes from
    float Alpha = 0;
    glm::vec3 Rotation{0};  // in degrees
    glm::vec3 Scale{0};
    ControlTypes ControlType = ControlTypes::Position;  // what is punched or shaken
    glm::vec3 Punch{0};
    float Strength = 1;
    int Vibrato = 10;
    int Elasticity = 1;
    float Randomness = 90;
    float TravelDistance = 2000;
    bool IncludeChildren = true;  // of what fades, and of particles
    float Duration = 1;
    float Delay = 0;
    AuthoredEvent Event;
    grindle::Ease Ease = grindle::Ease::InOutQuad;
    Curve EaseCurve;
    FlowTypes ContinueType = FlowTypes::StartAfterPrevious;
    bool Loop = false;
    float FillAmount = 0;
    int FillOrigin = -1;  // below 0 it stays as it is
    std::string SoundEvent;
    LoopSetting LoopSettings;

    bool Does(SequenceTypes type) const {
        return std::find(SequenceType.begin(), SequenceType.end(), type) != SequenceType.end();
    }

    static constexpr auto Fields() {
        using S = UIAnimSequenceStep;
        return FieldsOf<&S::TargetObject, &S::SequenceType, &S::SequenceTag, &S::MotionType,
                        &S::FlyTarget, &S::MoveTarget, &S::Alpha, &S::Rotation, &S::Scale,
                        &S::ControlType, &S::Punch, &S::Strength, &S::Vibrato, &S::Elasticity,
                        &S::Randomness, &S::TravelDistance, &S::IncludeChildren, &S::Duration,
                        &S::Delay, &S::Event, &S::Ease, &S::EaseCurve, &S::ContinueType, &S::Loop,
                        &S::FillAmount, &S::FillOrigin, &S::SoundEvent, &S::LoopSettings>();
    }
};

}  // namespace grindle
