#pragma once

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>
#include <glm/vec3.hpp>

#include "foundation/math/fvector.h"

namespace grindle {

// Translates between the simulation and what is seen. The plane of a match is the ground: its y is
// our z. What comes back from here is for messages and views, never for the simulation itself.
struct WorldViewUtils {
    static glm::vec3 ToVector3XZ(FVector v) { return {v.X().FloatValue(), 0, v.Y().FloatValue()}; }
    static FVector ToVectorXZ(glm::vec3 v) { return FVector::FromUnreliable(v.x, v.z); }
    // Places on a flat map.
    static glm::vec2 ToVector2(FVector v) { return {v.X().FloatValue(), v.Y().FloatValue()}; }
    static FVector ToVector(glm::vec2 v) { return FVector::FromUnreliable(v.x, v.y); }
    // Turns by degrees from north, clockwise.
    static glm::quat ToQuat(FixedNumber angle) {
        return glm::angleAxis(glm::radians(angle.FloatValue()), glm::vec3(0, 1, 0));
    }
    // Turns to look along the direction.
    static glm::quat ToRotationY(FVector direction) {
        const glm::vec3 way = ToVector3XZ(direction);
        return glm::angleAxis(std::atan2(way.x, way.z), glm::vec3(0, 1, 0));
    }
    // Looks along a direction that may lead up or down. Without any it is not turned.
    static glm::quat LookAlong(glm::vec3 direction) {
        if (direction == glm::vec3(0)) return {1, 0, 0, 0};
        const bool upright = direction.x == 0 && direction.z == 0;
        return glm::quatLookAtLH(glm::normalize(direction),
                                 upright ? glm::vec3(0, 0, 1) : glm::vec3(0, 1, 0));
    }

    // The configuration keeps hundredths and thousandths as whole numbers. Halves go to the even
    // one, after a product in single precision.
    static int FloatToTwoDecimal(float value) { return static_cast<int>(std::lrint(value * 100)); }
    static int FloatToThreeDecimal(float value) {
        return static_cast<int>(std::lrint(value * 1000));
    }
    static float TwoDecimalToFloat(int value) { return static_cast<float>(value) / 100; }
    static float ThreeDecimalToFloat(int value) { return static_cast<float>(value) / 1000; }
    static glm::vec3 TwoDecimalToVector3(int x2dp, int y2dp) {
        return {TwoDecimalToFloat(x2dp), 0, TwoDecimalToFloat(y2dp)};
    }
};

}  // namespace grindle
