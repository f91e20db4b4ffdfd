#pragma once

#include <array>
#include <glm/vec3.hpp>

#include "engine/objects/component.h"
#include "engine/objects/fields.h"
#include "engine/render/rect.h"
#include "engine/ui/layout/placement.h"

namespace grindle {

// A listener is told when the rectangle of its own object has another size.
class RectListener {
  public:
    virtual void OnRectResized() = 0;

  protected:
    ~RectListener() = default;
};

// The rectangle of an element of the UI. It keeps its object's transform where the placement says,
// and its own space has the pivot in its origin. Everything is up to date at once, with or without
// a window: a parent that grows takes its children along in the same call.
//
// The transform may be moved directly, too: the anchored position follows from where it stands.
class UiRect : public Component {
  public:
    Placement GetPlacement() const;
    void Place(const Placement& placement);

    glm::vec2 AnchoredPosition() const;
    void SetAnchoredPosition(glm::vec2 position);
    // The anchored position with the depth, which lies nowhere on the parent.
    glm::vec3 AnchoredPosition3D() const;
    void SetAnchoredPosition3D(glm::vec3 position);
    void SetAnchors(glm::vec2 min, glm::vec2 max);
    void SetSizeDelta(glm::vec2 size);
    // The corners by their offsets: from the anchors to the lower left and to the upper right one.
    void SetOffsets(glm::vec2 min, glm::vec2 max);
    // The size along an axis, whatever the anchors are.
    void SetSize(int axis, float size);
    // Places the element so far from the left, or from the top, of its parent.
    void SetSpan(int axis, float start, float size);

    glm::vec2 Size() const { return size_; }
    // The rectangle in its own space.
    Rect Area() const { return Rect::At(-placement_.pivot * size_, size_); }
    // The corners in the world: lower left, upper left, upper right, lower right.
    std::array<glm::vec3, 4> WorldCorners() const;

    // The rectangle of the parent object, if that has one.
    UiRect* Parent() const;

    void OnCreate() override { Move(placement_.anchoredPosition); }
    void OnMoved() override;
    void OnEnable() override { TellChanged(); }
    void OnDisable() override { TellChanged(); }

    static constexpr auto Fields() {
        return FieldsOfPart<&UiRect::placement_, &Placement::anchorMin, &Placement::anchorMax,
                            &Placement::pivot, &Placement::anchoredPosition,
                            &Placement::sizeDelta>();
    }

  private:
    void Move(glm::vec2 anchoredPosition, bool otherPivot = false);
    void TellResized();
    void TellChanged();

    Placement placement_;
    Weak<UiRect> parent_;  // that it was placed in last
    glm::vec2 origin_{0};  // of the anchored position, in the parent's space
    glm::vec2 size_{0};
    glm::vec3 movedTo_{0};
    bool placed_ = false;
};

}  // namespace grindle
