#pragma once

#include <glm/gtc/matrix_transform.hpp>
#include <string_view>

#include "engine/render/palette.h"
#include "engine/render/sprites/sprite_batch.h"
#include "engine/render/view/view.h"

namespace grindle {

// What the parts of the HUD draw on: 720 units high, whatever the screen is.
class HudPage {
  public:
    static constexpr float kHeight = 720;

    HudPage(SpriteBatch& target, const View& view)
        : batch(target), view_(view), scale_(view.Screen().y / kHeight) {
        batch.SetSpace(glm::scale(glm::mat4(1), {scale_, scale_, 1}), scale_);
    }

    SpriteBatch& batch;
    glm::vec2 Size() const { return view_.Screen() / scale_; }
    glm::vec2 OnPage(glm::vec2 pixel) const { return pixel / scale_; }
    // Where a point of the world is seen.
    glm::vec2 Find(glm::vec3 point) const { return glm::vec2(view_.ToScreen(point)) / scale_; }

    void Centred(std::string_view text, glm::vec2 centre, float size,
                 Colour colour = palette::kPaper) const {
        const Ink ink{.colour = colour, .border = palette::kInk, .borderWidth = size / 11};
        const float width = batch.Atlas().TextFont().Width(text) * size;
        batch.Text(text, centre - glm::vec2(width / 2, size * 0.36f), {.size = size, .ink = ink});
    }

  private:
    const View& view_;
    const float scale_;
};

}  // namespace grindle
