#pragma once

#include <vector>

namespace grindle {

// What a curve does before its first key and after its last.
enum class CurveWrap { Hold, Repeat, Mirror };

struct CurveKey {
    float time = 0;
    float value = 0;
    // Slopes, in value per time, on the way to this key and away from it. An infinite one makes a
    // step: the earlier value holds until the later key.
    float inTangent = 0;
    float outTangent = 0;
};

// A value over time that designers draw: cubic pieces between keys, which stand in order of time.
struct Curve {
    std::vector<CurveKey> keys;
    CurveWrap before = CurveWrap::Hold;
    CurveWrap after = CurveWrap::Hold;

    // Puts a key in its place; after those of the same time.
    void Add(const CurveKey& key);
    // The value at a time; 0 without keys.
    float At(float time) const;
    float Start() const { return keys.empty() ? 0 : keys.front().time; }
    float End() const { return keys.empty() ? 0 : keys.back().time; }

    static Curve Line(float startTime, float startValue, float endTime, float endValue);
};

}  // namespace grindle
