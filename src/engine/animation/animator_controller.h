#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animation_clip.h"
#include "engine/animation/name_hash.h"

namespace grindle {

class AuthoredValue;

// What an animator can do, as data: clips, the states that show them, and what leads from one state
// to another. Many animators share one.
//
//     {
//       "parameters": {"isDead": false, "moveForward": 0.0, "combo": 0, "onHit": "trigger"},
//       "clips": {
//         "run": {"length": 0.6, "loop": true,
//                 "bones": {"bn_leg_l": {"turn": [[0, 40, 0, 0], [0.3, -40, 0, 0]]}}}},
//       "layers": [{
//         "start": "Stand",
//         "states": {
//           "Stand": {"clip": "idle", "to": [{"state": "Run", "when": "moveForward > 0.1"}]},
//           "Run": {"clip": "run", "speed": "moveForward", "to": [...]},
//           "Hit": {"clip": "hit", "to": [{"state": "Stand", "after": 1, "fade": 0.2}]}},
//         "any": [{"state": "Hit", "when": "onHit, !isDead"}]
//       }]
//     }
//
// Later layers lie over earlier ones where their clip moves a bone; a state without a clip lets
// them through. A way to another state is taken when all its conditions hold and the part of the
// clip that "after" names was shown, and takes the seconds of "fade".
struct AnimatorController {
    enum class ParameterKind { Float, Int, Bool, Trigger };
    struct Parameter {
        std::string name;
        uint32_t hash;
        ParameterKind kind;
        float initial;  // 1 for true
    };
    struct Condition {
        enum class Test { Above, Below, Equal, Unequal };
        size_t parameter;
        Test test;
        float value;
    };
    struct Way {
        size_t state;
        std::vector<Condition> when;
        float after = 0;
        float fade = 0.1f;
    };
    struct State {
        std::string name;
        uint32_t hash;
        const AnimationClip* clip;  // or none
        float speed;
        int speedParameter;  // -1: none
        std::vector<Way> ways;
    };
    struct Layer {
        size_t start;
        std::vector<State> states;
        std::vector<Way> fromAny;
    };

    std::vector<std::string> bones;
    std::vector<Parameter> parameters;
    std::vector<AnimationClip> clips;
    std::vector<Layer> layers;

    AnimatorController() = default;
    // Reads the text above; throws an Error that says what is wrong with it.
    explicit AnimatorController(std::string_view json);
    AnimatorController(const AnimatorController&) = delete;
    AnimatorController& operator=(const AnimatorController&) = delete;

    const AnimationClip* FindClip(std::string_view name) const;
};

// Prototypes give the name of the packaged text: "hero" for animations/hero.
void ReadValue(const AuthoredValue& from, std::shared_ptr<const AnimatorController>& to);

}  // namespace grindle
