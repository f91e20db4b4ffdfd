#pragma once

#include <cstdint>
#include <span>

#include "engine/render/picture/image.h"

namespace grindle {

// A picture whose transparency is a picture of its own, as JPEG files have none: where that is
// white, the first is seen. Without a second one it is opaque. One that cannot be decoded is
// reported and counts as a single white pixel.
Image ComposeImage(std::span<const uint8_t> colours, std::span<const uint8_t> alpha);

}  // namespace grindle
