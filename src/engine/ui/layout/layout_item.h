#pragma once

#include "engine/objects/component.h"
#include "engine/objects/fields.h"
#include "engine/ui/layout/arrange.h"

namespace grindle {

// A component that knows how large its element would like to be: a text, a picture, a row.
class LayoutSource {
  public:
    // The wish along an axis: 0 is the width, 1 the height. The height may depend on the width.
    virtual LayoutWish Wish(int axis) const = 0;

  protected:
    ~LayoutSource() = default;
};

// What an element wishes all in all, and how it takes part in the layout of its parent. Below 0 a
// number leaves the matter to the element itself.
struct LayoutHint {
    glm::vec2 min{-1};
    glm::vec2 preferred{-1};
    glm::vec2 flexible{-1};
    bool ignored = false;  // stands where it was put
};

class LayoutItem : public Component {
  public:
    const LayoutHint& Hint() const { return hint_; }
    void SetHint(const LayoutHint& hint);

    static constexpr auto Fields() {
        return FieldsOfPart<&LayoutItem::hint_, &LayoutHint::min, &LayoutHint::preferred,
                            &LayoutHint::flexible, &LayoutHint::ignored>();
    }

  private:
    LayoutHint hint_;
};

// The wish of everything that is on an object: of each number the largest, unless its LayoutItem
// has another one.
LayoutWish WishOf(const SceneObject& object, int axis);

}  // namespace grindle
