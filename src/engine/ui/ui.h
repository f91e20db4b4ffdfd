#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/ui/layout/layout.h"

namespace grindle {

class Canvas;
class Font;
class Graphic;
class IconSheet;
class SpriteBatch;
class Stage;

// The user interface of an engine: what its canvases share.
class Ui : public Live {
  public:
    explicit Ui(Stage& stage);
    ~Ui() override;

    // The font of all texts. Without one they have no size.
    const Font* font = nullptr;
    // The icons that images ask for by name.
    const IconSheet* icons = nullptr;
    Layout layout;

    // The foremost graphic that pointers meet at a pixel of the screen, or null. A finger is broad:
    // it means a small control beside it, too.
    Graphic* Find(glm::vec2 pixel, bool byFinger = false) const;

    // Last thing before the frame is drawn: the canvases follow the screen, and elements their
    // layout.
    void FinishFrame();

    // Counts the changes of what is seen, and in which order.
    uint32_t Structure() const { return structure_; }
    void Restructure() { ++structure_; }

    // Canvases come and go by themselves.
    void Add(Canvas& canvas);
    void Remove(Canvas& canvas);

  private:
    void Draw(SpriteBatch& batch);

    Stage& stage_;
    std::vector<Canvas*> canvases_;  // from back to front
    uint32_t structure_ = 1;
};

}  // namespace grindle
