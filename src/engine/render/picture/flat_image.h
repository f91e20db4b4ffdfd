#pragma once

#include "engine/render/picture/image.h"
#include "foundation/bytes/buffer_io.h"

namespace grindle {

// Pictures of flat colours as runs of equal pixels: small enough, and read much faster than a PNG.
void WriteFlatImage(const Image& image, BufferIO& output);
// Reads such a picture; throws when the bytes are none.
Image ReadFlatImage(BufferIO& input);

}  // namespace grindle
