#include "engine/curves/curve.h"

#include <algorithm>
#include <cmath>

namespace grindle {

namespace {

bool Earlier(float time, const CurveKey& key) {
    return time < key.time;
}

// The time inside the keyed range that shows the same value as one outside of it.
float Wrapped(float time, float start, float length, CurveWrap wrap) {
    if (wrap == CurveWrap::Hold || length <= 0) return std::clamp(time, start, start + length);
    const float rounds = (time - start) / length;
    const float whole = std::floor(rounds);
    const bool backwards = wrap == CurveWrap::Mirror && std::fmod(whole, 2.0f) != 0;
    const float part = rounds - whole;
    return start + (backwards ? 1 - part : part) * length;
}

float Between(const CurveKey& from, const CurveKey& to, float time) {
    if (!std::isfinite(from.outTangent) || !std::isfinite(to.inTangent)) return from.value;
    const float length = to.time - from.time;
    const float t = (time - from.time) / length;
    const float t2 = t * t;
    const float t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * length * from.outTangent +
           (3 * t2 - 2 * t3) * to.value + (t3 - t2) * length * to.inTangent;
}

}  // namespace

void Curve::Add(const CurveKey& key) {
    keys.insert(std::upper_bound(keys.begin(), keys.end(), key.time, Earlier), key);
}

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    if (time < Start()) time = Wrapped(time, Start(), End() - Start(), before);
    if (time > End()) time = Wrapped(time, Start(), End() - Start(), after);
    const auto next = std::upper_bound(keys.begin(), keys.end(), time, Earlier);
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    return Between(*std::prev(next), *next, time);
}

Curve Curve::Line(float startTime, float startValue, float endTime, float endValue) {
    const float slope = (endValue - startValue) / (endTime - startTime);
    return {{{startTime, startValue, slope, slope}, {endTime, endValue, slope, slope}}};
}

}  // namespace grindle
