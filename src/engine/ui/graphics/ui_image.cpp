/*
 * Draws an image from a sprite or, without one, as a plain shape in its tint. Setters store the
 * state and mark the graphic as changed; a new sprite also requests a layout, since Wish reports
 * its size. Draw then picks the way: DrawShape without a sprite, DrawSliced for a sprite with
 * borders and a Whole fill, and otherwise DrawSprite, which goes through the pieces of the fill.
 */
#include "engine/ui/graphics/ui_image.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/gtc/constants.hpp>

#include "engine/frame/engine.h"
#include "engine/render/palette.h"
#include "engine/ui/graphics/icon_sheet.h"

namespace grindle {

void UiImage::SetSprite(std::shared_ptr<const Sprite> sprite) {
    if (sprite == sprite_) return;
    sprite_ = std::move(sprite);
    Changed();
    RequestLayout(*this);
}

void UiImage::SetIcon(std::string_view name) {
    icon_ = name;
    const IconSheet* icons = GetEngine().ui.icons;
    SetSprite(icons ? icons->Find(name) : nullptr);
}

void UiImage::OnCreate() {
    // The name is copied because SetIcon assigns to icon_, which a view of it would point into.
    if (!icon_.empty()) SetIcon(std::string(icon_));
}

void UiImage::SetShape(const UiShape& shape) {
    shape_ = shape;
    Changed();
}

void UiImage::SetFill(const Fill& fill) {
    if (fill == fill_) return;
    fill_ = fill;
    Changed();
}

void UiImage::SetFillAmount(float amount) {
    Fill fill = fill_;
    fill.amount = amount;
    SetFill(fill);
}

void UiImage::SetGreyness(float greyness) {
    greyness_ = greyness;
    Changed();
}

LayoutWish UiImage::Wish(int axis) const {
    const float size = sprite_ ? sprite_->Size()[axis] : 0;
    return {0, size, 0};
}

void UiImage::Draw(SpriteBatch& batch, const Rect& area, Colour tint) {
    if (!sprite_) return DrawShape(batch, area, tint);
    Rect shown = area;
    if (keepsAspect_) {
        // The smaller scale makes the whole sprite fit: one of 100 by 50 in an area of 200 by 200
        // has scales 2 and 4, and is shown as 200 by 100.
        const glm::vec2 scale = area.Size() / sprite_->Size();
        shown = Rect::Around(area.Centre(), sprite_->Size() * std::min(scale.x, scale.y));
    }
    const bool sliced = sprite_->border != glm::vec4(0) && fill_.method == FillMethod::Whole;
    sliced ? DrawSliced(batch, shown, tint) : DrawSprite(batch, shown, tint);
}

bool UiImage::HidesWhatIsBehind(Colour tint) const {
    const bool isWhole = fill_.method == FillMethod::Whole || fill_.amount >= 1;
    const bool hasSolidBorder = shape_.borderWidth == 0 || shape_.border.a == 1;
    return tint.a == 1 && !shape_.hollow && isWhole && hasSolidBorder;
}

void UiImage::DrawShape(SpriteBatch& batch, const Rect& area, Colour tint) const {
    if (shape_.edge > 0) {
        const glm::vec2 down(0, shape_.edge);
        const Ink side{.colour = palette::kInk.WithAlpha(tint.a)};
        if (shape_.round) {
            batch.Disc(area.Centre() - down, std::min(area.Width(), area.Height()) / 2, side);
        } else {
            Rect seen{area.min - down, area.max - down};
            if (HidesWhatIsBehind(tint)) {
                // An opaque face covers most of the side, so only its lowest part is drawn. Twice
                // the corner is kept because the side's own upper corners are round too and must
                // stay behind the face: with a corner of 8, they begin to curve at 8, just where
                // the face's lower corners end.
                const float curved = 2 * std::max(shape_.corner, shape_.borderWidth);
                seen.max.y = std::min(seen.max.y, area.min.y + curved);
            }
            batch.Box(seen, shape_.corner, side);
        }
    }
    const Ink ink{.colour = shape_.hollow ? tint.WithAlpha(0) : tint,
                  .border = shape_.border * (shape_.hollow ? tint : Colour().WithAlpha(tint.a)),
                  .borderWidth = shape_.borderWidth};
    if (shape_.round) {
        const float radius = std::min(area.Width(), area.Height()) / 2;
        if (fill_.method != FillMethod::Radial || fill_.amount >= 1) {
            return batch.Disc(area.Centre(), radius, ink);
        }
        // In turns, the bottom is 0.5, the right 0.25, the top 0 and the left -0.25. A quarter
        // filled counter-clockwise sweeps by -0.25.
        const float from = (0.5f - 0.25f * static_cast<float>(fill_.origin));
        const float sweep = std::max(fill_.amount, 0.0f) * (fill_.clockwise ? 1.0f : -1.0f);
        return batch.Pie(area.Centre(), radius, from * glm::two_pi<float>(),
                         sweep * glm::two_pi<float>(), ink);
    }
    const FillPieces pieces(fill_);
    for (const FillPieces::Quad& piece : pieces.Quads()) {
        batch.Box({area.min + piece[0] * area.Size(), area.min + piece[2] * area.Size()},
                  shape_.corner, ink);
    }
}

void UiImage::DrawSprite(SpriteBatch& batch, const Rect& area, Colour tint) const {
    const Rect& part = sprite_->part;
    const FillPieces pieces(fill_);
    for (const FillPieces::Quad& piece : pieces.Quads()) {
        SpriteBatch::Corner corners[4];
        for (size_t i = 0; i < 4; ++i) {
            // Pieces count up from the bottom and textures down from the top, so y is turned over:
            // the upper left point (0, 1) takes part.min.
            const glm::vec2 fromTop(piece[i].x, 1 - piece[i].y);
            corners[i] = {area.min + piece[i] * area.Size(), part.min + fromTop * part.Size()};
        }
        batch.Picture(*sprite_->texture, corners, tint, greyness_);
    }
}

void UiImage::DrawSliced(SpriteBatch& batch, const Rect& area, Colour tint, float cutLeft) const {
    // Borders that do not fit shrink together.
    glm::vec4 border = sprite_->border;
    // Each axis shrinks for itself: borders of 20 and 20 in a width of 20 get the scale 0.5 and
    // are drawn 10 wide. The lower limit prevents a division by zero where there are no borders.
    const glm::vec2 room =
        area.Size() /
        glm::max(glm::vec2(border.x + border.z, border.y + border.w), glm::vec2(0.001f));
    const glm::vec2 scale = glm::min(room, glm::vec2(1));
    const float x[] = {area.min.x + cutLeft, area.min.x + border.x * scale.x,
                       area.max.x - border.z * scale.x, area.max.x};
    const float y[] = {area.min.y, area.min.y + border.y * scale.y, area.max.y - border.w * scale.y,
                       area.max.y};
    const Rect& part = sprite_->part;
    // One pixel as a fraction of the texture. The shrinking scale is left out here, so a shrunk
    // border still shows its whole picture.
    const glm::vec2 pixel = part.Size() / sprite_->Size();
    const float u[] = {part.min.x, part.min.x + border.x * pixel.x, part.max.x - border.z * pixel.x,
                       part.max.x};
    const float v[] = {part.max.y, part.max.y - border.y * pixel.y, part.min.y + border.w * pixel.y,
                       part.min.y};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect box{{x[column], y[row]}, {x[column + 1], y[row + 1]}};
            if (box.Empty()) continue;
            batch.Picture(*sprite_->texture, box, tint, greyness_,
                          {{u[column], v[row + 1]}, {u[column + 1], v[row]}});
        }
    }
}

}  // namespace grindle
