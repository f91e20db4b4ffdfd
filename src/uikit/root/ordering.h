#pragma once

#include "engine/objects/fields.h"

namespace grindle {

// Components that say where their object belongs among its siblings.
class QZUIOrderable {
  public:
    virtual int UISortOrder() const = 0;

  protected:
    ~QZUIOrderable() = default;
};

class QZUIOrdering : public Component, public QZUIOrderable {
  public:
    int sortOrder = 0;

    int UISortOrder() const override { return sortOrder; }

    // Sorts the children: the lowest is drawn first, and lies behind the others. A child without an
    // order counts as 0; equal ones stay as they were.
    static void ApplyOrdering(SceneObject& parent);

    static constexpr auto Fields() { return FieldsOf<&QZUIOrdering::sortOrder>(); }
};

}  // namespace grindle
