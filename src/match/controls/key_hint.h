#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"

namespace grindle {

// Names the key that does the same as the ButtonControlItem on its object, as long as the player
// uses keys. On anything else it shows what is meant for keys, or for thumbs.
class KeyHint : public Component {
  public:
    SceneObject* keyHint = nullptr;
    Label* keyName = nullptr;
    UiImage* keyIcon = nullptr;
    SceneObject* thumbHint = nullptr;  // for who uses his thumbs instead

    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&KeyHint::keyHint, &KeyHint::keyName, &KeyHint::keyIcon,
                        &KeyHint::thumbHint>();
    }

  private:
    bool hasKey_ = false;
};

}  // namespace grindle
