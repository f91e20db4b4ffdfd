#pragma once

#include <vector>

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "foundation/signals/connection.h"

namespace grindle {

struct ScreenInfo;

// Changes parts of the arena for as long as the user chooses his hero there.
class InGameChooseClassLevelToggler : public Component {
  public:
    std::vector<SceneObject*> ToEnableInChooseClass;
    std::vector<SceneObject*> ToDisableInChooseClass;

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using I = InGameChooseClassLevelToggler;
        return FieldsOf<&I::ToEnableInChooseClass, &I::ToDisableInChooseClass>();
    }

  private:
    void OnScreenChanged(const ScreenInfo& screen);
    void Toggle(bool isChoosing) const;

    Connection screens_;
};

}  // namespace grindle
