/*
 * Gives an element the layout that is saved for the present shape of the screen. The base compares
 * the modes every update and passes a new one to ApplyData, which picks the portrait or landscape
 * layout for the Apply of the derived class. The grids change a copy of their style and set it as
 * a whole.
 */
#include "uikit/layouts/orientation_layout.h"

#include "engine/frame/engine.h"
#include "uikit/root/screen_config.h"

namespace grindle {

OrientationLayoutMode OrientationLayoutBase::GetMatchingMode() const {
    return OrientationOf(GetEngine().stage.screen.size) == ScreenOrientation::Portrait
               ? OrientationLayoutMode::Portrait
               : OrientationLayoutMode::Landscape;
}

void OrientationLayoutBase::Apply(OrientationLayoutMode newMode) {
    // Without a saved layout mode_ stays as it was, so OnUpdate asks again every frame and the
    // element keeps its look.
    if (!IsModeSaved(newMode)) return;
    mode_ = newMode;
    ApplyData(newMode);
}

void OrientationLayoutBase::OnUpdate() {
    const OrientationLayoutMode matching = GetMatchingMode();
    if (matching != mode_) Apply(matching);
}

void OrientationLayout::Apply(const SavedRectLayout& layout) {
    Object().transform.SetLocalScale(layout.localScale);
    Object().Get<UiRect>()->Place(layout.placement);
}

void OrientationGrid::Apply(const SavedGridLayout& layout) {
    auto* grid = Object().Get<GridGroup>();
    if (!grid) return;
    GridGroupStyle style = grid->Style();
    style.constraint = layout.constraint;
    style.constraintCount = layout.constraintCount;
    grid->SetStyle(style);
}

void OrientationGridStretch::Apply(const SavedGridStretch& layout) {
    auto* grid = Object().Get<GridGroup>();
    if (!grid) return;
    GridGroupStyle style = grid->Style();
    const glm::vec2 size = Object().Get<UiRect>()->Size();
    const glm::vec2 padding(style.padding.x + style.padding.y, style.padding.z + style.padding.w);
    // Axis 0 is the width and 1 the height; rows count only when no columns are given.
    const int axis = layout.stretchToFitColumns >= 1 ? 0 : 1;
    const int cells = axis == 0 ? layout.stretchToFitColumns : layout.stretchToFitRows;
    if (cells >= 1) {
        const float gaps = style.spacing[axis] * static_cast<float>(cells - 1);
        // A width of 490 with 10 of padding on either side, spacing 10 and 4 columns gives (490 -
        // 20 - 30) / 4 = 110.
        const float cell = (size[axis] - padding[axis] - gaps) / static_cast<float>(cells);
        if (cell > 0) {
            style.constraint = GridConstraint::Flexible;
            style.cellSize[axis] = cell;
        }
    } else {
        style.cellSize = originalCellSize;
    }
    // Comes last, since it replaces the Flexible from above; the stretched cell size stays.
    if (layout.fixedRows > 0) {
        style.constraint = GridConstraint::FixedRowCount;
        style.constraintCount = layout.fixedRows;
    }
    grid->SetStyle(style);
}

void OrientationGridStretch::OnRectResized() {
    // The cells depend on the element's size, so the same layout is applied anew. Before the first
    // one the mode is None and there is nothing to repeat. The base is named because the Apply for
    // layouts hides the one for modes.
    if (Mode() != OrientationLayoutMode::None) OrientationLayoutBase::Apply(Mode());
}

}  // namespace grindle
