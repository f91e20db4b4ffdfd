#include "menus/arenas/card_row.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void CardRow::Show(SceneObject& first, SceneObject& last) {
    first_ = &first;
    last_ = &last;
    drawnWidth_ = 0;
}

// The spacing is looked at again when the window gets another size.
void CardRow::OnLateUpdate() {
    SetActiveIfExists(edge, view->Position().x > 0.001f);
    const float width = view->Viewport().Size().x;
    if (width <= 0 || std::exchange(drawnWidth_, width) == width) return;
    for (RowGroup* row : rows) {
        LineGroupStyle style = row->Style();
        style.spacing = SpacingFor(width);
        row->SetStyle(style);
    }
    GetEngine().ui.layout.Now(*view->content);
    Scroll();
}

// The first spacing, from the least on, with which the edge goes through a card.
float CardRow::SpacingFor(float width) const {
    constexpr float kMost = 48;
    constexpr float kStep = 2;
    const float margin = rows.empty() ? 0 : rows.front()->Style().padding.x;
    for (float between = spacing; between <= kMost; between += kStep) {
        const float seen = std::fmod(width - margin, cardWidth + between) / cardWidth;
        if (seen > 0.1f && seen < 0.9f) return between;
    }
    return spacing;
}

void CardRow::Scroll() {
    if (!first_ || !last_) return;
    const Transform& space = view->Viewport().Object().transform;
    const float start = space.PointToLocal(view->content->WorldCorners()[0]).x;
    // The place of a card is that of its middle, as it may just be growing.
    const auto middleOf = [&](const SceneObject& card) {
        return space.PointToLocal(card.transform.PointToWorld({0, 0, 0})).x - start;
    };
    const float margin = rows.empty() ? 0 : rows.front()->Style().padding.x;
    const float width = view->Viewport().Size().x;
    const float from = middleOf(*first_.Get()) - cardWidth / 2 - margin;
    // A bit of the next card is seen, too.
    constexpr float kBit = 0.2f;
    const float end = middleOf(*last_.Get()) + cardWidth / 2;
    const bool goesOn = end + cardWidth < view->content->Size().x;
    const float to = end + (goesOn ? rows.front()->Style().spacing + kBit * cardWidth : margin);
    const float hidden = view->content->Size().x - width;
    if (hidden <= 0) return;
    const float scrolled = std::clamp(std::min(std::max(0.0f, to - width), from), 0.0f, hidden);
    view->SetPosition({scrolled / hidden, 0});
}

}  // namespace grindle
