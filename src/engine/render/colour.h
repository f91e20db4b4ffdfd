#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace grindle {

// Red, green, blue and opacity, each from 0 to 1.
struct Colour {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    // A colour as designers write it, 0xRRGGBB.
    static constexpr Colour Hex(uint32_t rgb, float alpha = 1) {
        return {((rgb >> 16) & 255) / 255.0f, ((rgb >> 8) & 255) / 255.0f, (rgb & 255) / 255.0f,
                alpha};
    }

    constexpr Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // The colour made darker by a factor below 1, brighter by one above.
    constexpr Colour Shaded(float factor) const { return {r * factor, g * factor, b * factor, a}; }

    friend constexpr bool operator==(const Colour&, const Colour&) = default;
    friend constexpr Colour operator*(Colour x, Colour y) {
        return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a};
    }
    friend constexpr Colour Lerp(Colour from, Colour to, float t) {
        return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t,
                from.b + (to.b - from.b) * t, from.a + (to.a - from.a) * t};
    }
};

// A colour in four bytes, red first in memory: what vertices and pictures hold.
struct Colour32 {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;
    uint8_t a = 255;

    constexpr Colour32() = default;
    constexpr Colour32(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha = 255)
        : r(red), g(green), b(blue), a(alpha) {}
    constexpr Colour32(Colour c)  // NOLINT: made to convert
        : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}

    friend constexpr bool operator==(Colour32, Colour32) = default;

  private:
    static constexpr uint8_t Byte(float v) {
        return static_cast<uint8_t>(std::clamp(v, 0.0f, 1.0f) * 255 + 0.5f);
    }
};

}  // namespace grindle
