/*
 * Flattens the tree below a canvas into a list from back to front, with groups and clips beside it
 * that items name by index. Collect must run before drawing or searching, and it rebuilds the
 * lists only for a new structure count. Draw, DrawInWorld and Find each bring alphas and clip
 * areas up to date first, as these can change without the tree changing. Draw keeps a batch for
 * each item and fills it again only when its look or its graphic has changed.
 */
#include "engine/ui/canvas/canvas_picture.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <utility>

#include "engine/objects/scene_object.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/events/pointer_event.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

namespace {

// The smallest upright box around a rectangle, wherever it lies.
Rect Bounds(const UiRect& rect) {
    const auto corners = rect.WorldCorners();
    // Starts from a corner, since a box started at zero would always reach to the origin.
    Rect bounds{glm::vec2(corners[0]), glm::vec2(corners[0])};
    for (const glm::vec3& corner : corners) {
        bounds.min = glm::min(bounds.min, glm::vec2(corner));
        bounds.max = glm::max(bounds.max, glm::vec2(corner));
    }
    return bounds;
}

// Whether the graphic's object, or one above it, handles one of these. A label inside a button
// thus counts as part of the button.
template <class... Handlers>
bool IsFor(const Graphic& graphic) {
    const SceneObject* at = &graphic.Object();
    while (at && !(at->Get<Handlers>() || ...)) at = at->Parent();
    return at;
}

}  // namespace

void CanvasPicture::Collect(const SceneObject& root, uint32_t structure) {
    if (structure == std::exchange(structure_, structure)) return;
    groups_.clear();
    clips_.clear();
    before_.swap(items_);
    items_.clear();
    Add(root, kNone, kNone);

    // Graphics keep what they have drawn. Most are still there, and in the same order.
    auto next = before_.begin();
    // Each search goes on behind the last match, which is quick while the order stays. If A B C
    // becomes C A B, only C is found again; A and B keep an empty look that no real one equals,
    // and so are drawn anew.
    for (Item& item : items_) {
        const auto same = std::find_if(
            next, before_.end(), [&](const Item& old) { return old.graphic == item.graphic; });
        if (same == before_.end()) continue;
        item.look = same->look;
        // Goes together with the look: Draw takes an unchanged look to mean that the batch is
        // there.
        item.drawn = std::move(same->drawn);
        next = std::next(same);
    }
    before_.clear();
}

void CanvasPicture::Add(const SceneObject& object, int group, int clip) {
    const UiRect* rect = object.Get<UiRect>();
    const auto* ownGroup = object.Get<CanvasGroup>();
    if (ownGroup && ownGroup->Running()) {
        // Added before anything below it, so an outer group always has the smaller index.
        // UpdateGroups relies on that, for clips too.
        groups_.push_back({ownGroup, group});
        group = static_cast<int>(groups_.size()) - 1;
    }
    for (Component* component : object.Components()) {
        auto* graphic = dynamic_cast<Graphic*>(component);
        if (rect && graphic && graphic->Running()) items_.push_back({graphic, rect, group, clip});
    }
    const auto* mask = object.Get<Mask>();
    // Comes after the object's own graphics, so a mask cuts off only what its children show.
    if (rect && mask && mask->Running()) {
        clips_.push_back({rect, clip});
        clip = static_cast<int>(clips_.size()) - 1;
    }
    for (const SceneObject* child : object.Children()) {
        if (child->Active()) Add(*child, group, clip);
    }
}

// Groups are updated from the outermost inwards.
void CanvasPicture::UpdateGroups() {
    for (Group& group : groups_) {
        const Group* outer = group.outer == kNone ? nullptr : &groups_[group.outer];
        // Alphas multiply: 0.5 inside of 0.5 gives 0.25.
        group.alpha = group.group->alpha * (outer ? outer->alpha : 1);
        group.blocksTouches = group.group->blocksTouches && (!outer || outer->blocksTouches);
    }
    for (Clip& clip : clips_) {
        clip.area = Bounds(*clip.rect);
        if (clip.outer != kNone) clip.area = clip.area.Intersection(clips_[clip.outer].area);
    }
}

CanvasPicture::Look CanvasPicture::LookOf(const Item& item) const {
    return {item.rect->Object().transform.Matrix(), item.rect->Area(),
            item.group == kNone ? 1 : groups_[item.group].alpha,
            item.clip == kNone ? std::nullopt : std::optional(clips_[item.clip].area)};
}

void CanvasPicture::DrawItem(const Item& item, const Look& look, SpriteBatch& batch, float scale) {
    const Colour colour = item.graphic->GetColour() * item.graphic->Shade();
    // Nothing is added then, and in Draw the item's cleared batch stays empty.
    if (colour.a * look.alpha <= 0 || look.area.Empty()) return;
    // The length of the matrix's first column is how much the object is scaled along its x axis.
    batch.SetSpace(look.place, scale * glm::length(glm::vec3(look.place[0])));
    if (look.clip) batch.PushClip(*look.clip);
    item.graphic->Draw(batch, look.area, colour.WithAlpha(colour.a * look.alpha));
    if (look.clip) batch.PopClip();
}

void CanvasPicture::Draw(SpriteBatch& batch) {
    UpdateGroups();
    for (Item& item : items_) {
        const Look look = LookOf(item);
        if (item.graphic->changed_ || look != item.look) {
            if (!item.drawn) item.drawn = std::make_unique<SpriteBatch>(batch.Blank());
            item.drawn->Clear();
            DrawItem(item, look, *item.drawn, 1);
            item.look = look;
            item.graphic->changed_ = false;
        }
        batch.Append(*item.drawn);
    }
}

void CanvasPicture::DrawInWorld(SpriteBatch& batch, float pixelsPerUnit) {
    UpdateGroups();
    for (const Item& item : items_) {
        Look look = LookOf(item);
        look.clip.reset();  // masks are for the screen
        DrawItem(item, look, batch, pixelsPerUnit);
    }
}

Graphic* CanvasPicture::Find(glm::vec2 point, float reach) {
    constexpr float kSeen = 0.05f;  // areas that only catch touches are no pictures
    UpdateGroups();
    Graphic* nearest = nullptr;
    float least = reach;  // from its edge
    // From front to back, so the first graphic that contains the point ends the search.
    for (auto item = items_.rbegin(); item != items_.rend(); ++item) {
        if (!item->graphic->Touchable()) continue;
        if (item->group != kNone && !groups_[item->group].blocksTouches) continue;
        if (item->clip != kNone && !clips_[item->clip].area.Contains(point)) continue;
        const Transform& transform = item->rect->Object().transform;
        const glm::vec3 inside = transform.PointToLocal({point, transform.Position().z});
        const bool isSeen = item->graphic->Alpha() > kSeen;
        if (item->rect->Area().Contains(glm::vec2(inside))) {
            // Who points at a text or a slider means that itself, too.
            const bool isMeant = isSeen && IsFor<ClickHandler, SelectHandler>(*item->graphic);
            // A near control found further in front wins over a mere background here, but not over
            // a visible graphic that takes clicks or selection itself.
            return nearest && !isMeant ? nearest : item->graphic;
        }
        if (reach <= 0 || !isSeen) continue;
        const Rect bounds = Bounds(*item->rect);
        const glm::vec2 half = bounds.Size() * 0.5f;
        const glm::vec2 away = glm::abs(point - bounds.Centre());
        // Beside a box with half size 10, a point 25 to the right of the middle is 15 from the
        // edge.
        const float distance = std::max(away.x - half.x, away.y - half.y);
        // On each axis the reach counts from the middle. With a reach of 37 that point is near,
        // but a box with half size 50 gains nothing beyond its edges.
        const bool isNear = away == glm::min(away, glm::max(half, glm::vec2(reach)));
        // At equal distance the one further in front stays.
        if (!isNear || distance >= least || !IsFor<ClickHandler>(*item->graphic)) continue;
        nearest = item->graphic;
        least = distance;
    }
    return nearest;
}

}  // namespace grindle
