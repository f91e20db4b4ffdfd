/*
 * Computes the pose of bones at a moment of a clip from the keys on both sides of that moment.
 * Apply brings the time into the clip, then resets and fills the entry of each bone that has a
 * track. Blend mixes two such poses.
 */
#include "engine/animation/animation_clip.h"

#include <algorithm>
#include <cmath>

#include "engine/math/rotation.h"

namespace grindle {

namespace {

// Needs at least one key, and the keys in rising order of time for the binary search.
glm::vec3 ValueAt(const std::vector<AnimationClip::Key>& keys, float time,
                  const AnimationClip& clip) {
    const auto after =
        std::upper_bound(keys.begin(), keys.end(), time,
                         [](float t, const AnimationClip::Key& key) { return t < key.time; });
    const bool outside = after == keys.begin() || after == keys.end();
    if (outside && !clip.loops)
        return after == keys.begin() ? keys.front().value : keys.back().value;

    AnimationClip::Key from = after == keys.begin() ? keys.back() : *std::prev(after);
    AnimationClip::Key to = after == keys.end() ? keys.front() : *after;
    // In a looping clip of length 1 with keys at 0.2 and 0.8, time 0.9 lies between 0.8 and 1.2,
    // so part is 0.25, or about 0.16 when softened.
    if (after == keys.begin()) from.time -= clip.length;
    if (after == keys.end()) to.time += clip.length;
    const float gap = to.time - from.time;
    const float part = gap > 0 ? (time - from.time) / gap : 1;
    return glm::mix(from.value, to.value, clip.linear ? part : part * part * (3 - 2 * part));
}

}  // namespace

BonePose Blend(const BonePose& from, const BonePose& to, float part) {
    return {glm::mix(from.move, to.move, part), glm::slerp(from.turn, to.turn, part),
            glm::mix(from.scale, to.scale, part), from.posed || to.posed};
}

void AnimationClip::Apply(float time, SkeletonPose& pose) const {
    // Rounding down also wraps negative times: -0.25 in a clip of length 1 becomes 0.75.
    time = loops && length > 0 ? time - std::floor(time / length) * length
                               : std::clamp(time, 0.0f, length);
    for (const Track& track : tracks) {
        BonePose& bone = pose[track.bone];
        bone = {.posed = true};
        if (!track.move.empty()) bone.move = ValueAt(track.move, time, *this);
        if (!track.turn.empty()) bone.turn = FromEuler(ValueAt(track.turn, time, *this));
        if (!track.scale.empty()) bone.scale = ValueAt(track.scale, time, *this);
    }
}

}  // namespace grindle
