#pragma once

#include "engine/objects/fields.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

// Lets its element start where another one ends, and reach as far as before.
class SiblingAlignmentLayout : public Component {
  public:
    UiRect* Left = nullptr;
    int LeftOffset = 0;

    void OnLateUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&SiblingAlignmentLayout::Left, &SiblingAlignmentLayout::LeftOffset>();
    }

  private:
    float drawnStart_ = -1;  // from the left of the parent
};

}  // namespace grindle
