#pragma once

#include <functional>
#include <vector>

struct ImDrawData;

namespace grindle {

class SpriteBatch;
class Texture;

// Draws a frame of the developers' GUI as sprites. Its callbacks are numbers: they stand for the
// functions in that list.
void PaintGui(const ImDrawData& frame, const Texture& letters,
              const std::vector<std::function<void(SpriteBatch& batch)>>& paints,
              float screenHeight, SpriteBatch& batch);

}  // namespace grindle
