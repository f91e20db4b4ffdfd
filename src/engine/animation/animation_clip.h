#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <string>
#include <vector>

namespace grindle {

// How far a bone is from where it rests in its parent.
struct BonePose {
    glm::vec3 move{0};
    glm::quat turn{1, 0, 0, 0};
    glm::vec3 scale{1};
    bool posed = false;  // false: at rest, as nobody has moved it
};
using SkeletonPose = std::vector<BonePose>;  // by the place of a bone in its controller's list

BonePose Blend(const BonePose& from, const BonePose& to, float part);

// Key poses over time. Bones that it does not name stay as they are.
struct AnimationClip {
    struct Key {
        float time;
        glm::vec3 value;
    };
    struct Track {
        size_t bone;
        std::vector<Key> move;
        std::vector<Key> turn;  // in degrees
        std::vector<Key> scale;
    };

    std::string name;
    float length = 1;
    bool loops = false;   // the last keys lead on to the first
    bool linear = false;  // steady between keys; otherwise each is reached and left softly
    std::vector<Track> tracks;

    void Apply(float time, SkeletonPose& pose) const;
};

}  // namespace grindle
