/*
 * Draws a picture or a plain colour as a slanted four-cornered shape. With a shear of 0.2 and a
 * width of 100, the upper edge starts 20 further right and the lower one ends 20 earlier.
 */
#include "uikit/graphics/image_sheared.h"

namespace grindle {

void ImageSheared::SetShear(float shear) {
    if (std::exchange(shear_, shear) != shear) Changed();
}

void ImageSheared::Draw(SpriteBatch& batch, const Rect& area, Colour tint) {
    const float lean = shear_ * area.Width();
    const glm::vec2 places[] = {
        area.min, {area.min.x + lean, area.max.y}, area.max, {area.max.x - lean, area.min.y}};
    const std::shared_ptr<const Sprite>& sprite = GetSprite();
    if (!sprite) return batch.Quad({places[0], places[1], places[2], places[3]}, tint);
    if (sprite->border != glm::vec4(0)) return DrawSliced(batch, area, tint, lean);
    // Cutting the picture by the same share as the shape keeps it upright, without two of its
    // corners; with 0 the whole picture is slanted.
    const float cut = shearUVs_ ? shear_ : 0;
    const glm::vec2 uvs[] = {{0, 1}, {cut, 0}, {1, 0}, {1 - cut, 1}};
    SpriteBatch::Corner corners[4];
    for (size_t i = 0; i < 4; ++i) {
        corners[i] = {places[i], sprite->part.min + uvs[i] * sprite->part.Size()};
    }
    batch.Picture(*sprite->texture, corners, tint);
}

}  // namespace grindle
