#pragma once

#include "engine/objects/fields.h"
#include "engine/render/view/draw_list.h"

namespace grindle {

// A component that cameras see while it is enabled on an active object.
class Drawable : public Component {
  public:
    void OnEnable() override;
    void OnDisable() override;

    // Adds what the camera of the list should see.
    virtual void Draw(DrawList& list) = 0;
    // The main colour, for those who paint whatever is there; what has none stays as it is.
    virtual void SetColour(const Colour&) {}

  private:
    friend class Stage;
    size_t place_ = 0;  // on the stage
};

}  // namespace grindle
