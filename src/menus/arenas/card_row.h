#pragma once

#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/layout/layout_group.h"

namespace grindle {

// Cards beside each other, in a view that may be too narrow for them. Then its edge cuts a card, so
// that everybody sees that there are more.
class CardRow : public Component {
  public:
    ScrollView* view = nullptr;
    std::vector<RowGroup*> rows;  // one within the other, with the same spacing
    float cardWidth = 0;
    float spacing = 0;            // the least spacing
    SceneObject* edge = nullptr;  // where cards go out of sight on the left, while there are any

    // Brings both cards into sight, or the first one when that is all that fits.
    void Show(SceneObject& first, SceneObject& last);

    void OnLateUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&CardRow::view, &CardRow::rows, &CardRow::cardWidth, &CardRow::spacing,
                        &CardRow::edge>();
    }

  private:
    void Scroll();
    float SpacingFor(float width) const;

    Weak<SceneObject> first_;
    Weak<SceneObject> last_;
    float drawnWidth_ = 0;
};

}  // namespace grindle
