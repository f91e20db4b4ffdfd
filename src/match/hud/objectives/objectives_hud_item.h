#pragma once

#include <vector>

#include "engine/ui/graphics/label.h"

namespace grindle {

class LvlObjectiveNode;

// One of the boxes behind an objective.
class ObjectivesHudItemCheckbox : public Component {
  public:
    SceneObject* tick = nullptr;

    void SetTicked(bool value) const;

    static constexpr auto Fields() { return FieldsOf<&ObjectivesHudItemCheckbox::tick>(); }
};

// An objective, with a box for each time that it has to be reached.
class ObjectivesHudItem : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* hintTxt = nullptr;
    std::vector<ObjectivesHudItemCheckbox*> checkBoxes;

    void Set(const LvlObjectiveNode& objective) const;

    static constexpr auto Fields() {
        using O = ObjectivesHudItem;
        return FieldsOf<&O::nameTxt, &O::hintTxt, &O::checkBoxes>();
    }
};

}  // namespace grindle
