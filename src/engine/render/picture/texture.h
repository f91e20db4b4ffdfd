#pragma once

#include <utility>

#include "engine/render/picture/image.h"
#include "foundation/core/live.h"

namespace grindle {

// A picture that can be drawn: one made of pixels, or one that a camera draws into. Edges are
// clamped and sizes in between blended.
class Texture : public Live {
  public:
    explicit Texture(Image image)
        : width_(image.width), height_(image.height), image_(std::move(image)) {}
    // An empty texture for a camera to draw into.
    Texture(int width, int height) : width_(width), height_(height) {}

    int Width() const { return width_; }
    int Height() const { return height_; }
    bool DrawnInto() const { return image_.pixels.empty(); }

    const Image& Pixels() const { return image_; }
    // Returns the old pixels, for who fills them anew.
    Image SetPixels(Image image) {
        width_ = image.width;
        height_ = image.height;
        ++version_;
        return std::exchange(image_, std::move(image));
    }
    // Counts the changes of the pixels.
    int Version() const { return version_; }

  private:
    int width_;
    int height_;
    Image image_;
    int version_ = 0;
};

}  // namespace grindle
