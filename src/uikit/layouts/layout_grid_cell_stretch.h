#pragma once

#include "engine/objects/fields.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

// The grid on its element gets as many columns as fit, and cells that fill the width.
class LayoutGridCellStretch : public Component, public RectListener {
  public:
    float minWidth = 0;  // of a cell; below 1 it is the width that the grid's cells have
    int minColumns = 1;
    int maxColumns = 3;

    void OnStart() override { UpdateCellSize(); }
    void OnRectResized() override { UpdateCellSize(); }

    static constexpr auto Fields() {
        using L = LayoutGridCellStretch;
        return FieldsOf<&L::minWidth, &L::minColumns, &L::maxColumns>();
    }

  private:
    void UpdateCellSize();

    float drawnWidth_ = 0;
};

}  // namespace grindle
