/*
 * Chooses how many columns the grid gets for the width of its element, then widens the cells to
 * fill it. An unchanged width ends the work early.
 */
#include "uikit/layouts/layout_grid_cell_stretch.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/layout/layout_group.h"

namespace grindle {

void LayoutGridCellStretch::UpdateCellSize() {
    auto* grid = Object().Get<GridGroup>();
    const float width = Object().Get<UiRect>()->Size().x;
    if (!grid || std::exchange(drawnWidth_, width) == width) return;
    GridGroupStyle style = grid->Style();
    // Kept from the first time on, because the grid's cell width is overwritten below and would be
    // no minimum any more.
    if (minWidth < 1) minWidth = std::max(1.0f, style.cellSize.x);
    const float room = width - style.padding.x - style.padding.y;
    const int least = std::max(1, minColumns);
    // A room of 350, spacing 10 and minWidth 100 give 350 / 110, so 3 columns, and cells of (350 -
    // 20) / 3 = 110.
    int columns = static_cast<int>(std::floor(room / (style.spacing.x + minWidth)));
    columns = columns < least ? least : std::min(columns, std::max(1, maxColumns));
    const float cell =
        (room - style.spacing.x * static_cast<float>(columns - 1)) / static_cast<float>(columns);
    if (cell <= 0) return;
    style.constraint = GridConstraint::FixedColumnCount;
    style.constraintCount = columns;
    style.cellSize.x = cell;
    grid->SetStyle(style);
}

}  // namespace grindle
