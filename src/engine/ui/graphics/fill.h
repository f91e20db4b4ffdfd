#pragma once

#include <array>
#include <glm/vec2.hpp>
#include <span>

#include "engine/objects/fields.h"

namespace grindle {

// Which part of a picture is shown: bars and cooldowns fill up by it.
enum class FillMethod { Whole, Horizontal, Vertical, Radial };

struct Fill {
    FillMethod method = FillMethod::Whole;
    float amount = 1;
    // Origins. Horizontal: left, right. Vertical: bottom, top. Radial: bottom, right, top, left.
    int origin = 0;
    bool clockwise = true;  // of the radial one

    friend bool operator==(const Fill&, const Fill&) = default;
    static constexpr auto Fields() {
        return FieldsOf<&Fill::method, &Fill::amount, &Fill::origin, &Fill::clockwise>();
    }
};

// The shown part of a unit square as quads. A radial fill sweeps around the centre; an eighth of a
// turn ends in a corner, whatever the square is stretched to.
class FillPieces {
  public:
    using Quad = std::array<glm::vec2, 4>;

    explicit FillPieces(const Fill& fill);
    std::span<const Quad> Quads() const { return {quads_.data(), count_}; }

  private:
    void AddBox(glm::vec2 min, glm::vec2 max);
    void AddSweep(float from, float sweep);

    std::array<Quad, 8> quads_;
    size_t count_ = 0;
};

}  // namespace grindle
