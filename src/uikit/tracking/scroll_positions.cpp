/*
 * Compares the extents of viewport, content and item in world space to get a normalised scroll
 * position.
 */
#include "uikit/tracking/scroll_positions.h"

#include <algorithm>

namespace grindle {
namespace {

struct Span {
    float min;
    float max;
    float Length() const { return max - min; }
};

Span SpanOf(const UiRect& rect, int axis) {
    const auto corners = rect.WorldCorners();
    const auto [min, max] =
        std::minmax({corners[0][axis], corners[1][axis], corners[2][axis], corners[3][axis]});
    return {min, max};
}

}  // namespace

float ScrollPositionFor(const ScrollView& view, const UiRect& item, float hotspot, int axis) {
    const Span window = SpanOf(view.Viewport(), axis);
    const Span content = SpanOf(*view.content, axis);
    // This also keeps the divisor below above zero.
    if (window.Length() >= content.Length()) return 0.5f;
    const Span wanted = SpanOf(item, axis);
    const float middle = wanted.min + wanted.Length() * hotspot;
    // With content from 0 to 1000 and a window of 200, a middle of 500 gives (500 - 0 - 100) / 800
    // = 0.5; a middle of 50 gives less than 0 and is clamped.
    return std::clamp(
        (middle - content.min - window.Length() / 2) / (content.Length() - window.Length()), 0.0f,
        1.0f);
}

}  // namespace grindle
