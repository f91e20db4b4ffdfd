/*
 * Fits UI elements to what a screen config says is covered at each edge. One component holds its
 * rect inside the covered edges, one pushes chosen sides back out over them, and one shifts and
 * resizes its rect by the covered amounts. The latter two can fetch the root's current config
 * once, on start; later configs have to come in through ApplyScreenConfig.
 */
#include "uikit/root/safe_region_components.h"

#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/root/qz_root_ui.h"
#include "uikit/root/stretch.h"

namespace grindle {
namespace {

// Without a root above, or while the root has no config, the element keeps the rect it has.
void ApplyCurrentConfig(const Component& component, IUIScreenConfigComponent& to) {
    const auto* root = GetComponentInParents<QZRootUI>(component.Object(), true);
    if (root && root->CurrentScreenConfig()) to.ApplyScreenConfig(*root->CurrentScreenConfig());
}

}  // namespace

void QZUISafeRegionConstrain::ApplyOffset(const RectOffset& offset) {
    auto* rect = Object().Get<UiRect>();
    if (!rect) return;
    CurrentOffset = offset;
    StretchToParent(*rect, offset);
}

void StretchToSafeRegion::OnStart() {
    if (AutoApply) ApplyCurrentConfig(*this, *this);
}

void StretchToSafeRegion::ApplyScreenConfig(const QZUIScreenConfig& config) {
    constexpr float kOverEdge = 1;
    auto* rect = Object().Get<UiRect>();
    if (!rect) return;
    const RectOffset& covered = config.Offset;
    const Placement placement = rect->GetPlacement();
    glm::vec2 min = placement.OffsetMin();
    glm::vec2 max = placement.OffsetMax();
    // With 40 covered at the top, a layer held inside the safe part ends 40 below the edge, so 41
    // reaches one unit past it. This counts on anchors at the parent's edges. Offsets are set, not
    // added to, so a repeat does no harm, and sides without a flag keep theirs.
    if (StretchTop) max.y = static_cast<float>(covered.top) + kOverEdge;
    if (StretchBottom) min.y = -static_cast<float>(covered.bottom) - kOverEdge;
    if (StretchLeft) min.x = -static_cast<float>(covered.left) - kOverEdge;
    if (StretchRight) max.x = static_cast<float>(covered.right) + kOverEdge;
    rect->SetOffsets(min, max);
}

void UIRelativeToSafeRegion::OnStart() {
    if (AutoFindRootUi) ApplyCurrentConfig(*this, *this);
}

void UIRelativeToSafeRegion::ApplyScreenConfig(const QZUIScreenConfig& config) {
    auto* rect = Object().Get<UiRect>();
    if (!rect) return;
    const auto distance = [](bool wanted, bool inverse, int by) {
        if (!wanted) return 0.0f;
        return static_cast<float>(inverse ? -by : by);
    };
    const RectOffset& covered = config.Offset;
    const float top = distance(TopOfssetToScreen, TopOffsetInverse, covered.top);
    const float bottom = distance(BottomOfssetToScreen, BottomOffsetInverse, covered.bottom);
    const float left = distance(LeftOfssetToScreen, LeftOffsetInverse, covered.left);
    const float right = distance(RightOfssetToScreen, RightOffsetInverse, covered.right);
    Placement placement = rect->GetPlacement();
    const glm::vec2 moved(left, top);
    const glm::vec2 grown(left + right, top + bottom);
    // The fields hold what the last config added, so only the difference is applied. If top was 40
    // and is now 60, y changes by 20, and the same config again changes nothing.
    placement.anchoredPosition += moved - std::exchange(moved_, moved);
    placement.sizeDelta += grown - std::exchange(grown_, grown);
    rect->Place(placement);
}

}  // namespace grindle
