#pragma once

#include <memory>
#include <optional>

#include "engine/objects/fields.h"
#include "engine/render/colour.h"
#include "engine/render/material/shader.h"
#include "engine/render/picture/texture.h"
#include "engine/render/view/view.h"

namespace grindle {

// Sees the scene from where its object is, along the object's z.
class Camera : public Component {
  public:
    static constexpr uint32_t kAllLayers = ~0u;

    int order = 0;  // the lower ones draw first
    View::Lens lens;
    uint32_t layers = kAllLayers;  // one bit for each layer of objects that it sees
    Colour background;
    bool keepsPicture = false;        // draws over what the cameras before it have drawn
    std::shared_ptr<Texture> target;  // none: the screen
    // Draws all that is solid, or else all that is not, instead of its own shader.
    std::optional<Shader> replacement;

    // For rays through the screen, for the place of a point on it, and for drawing.
    View GetView() const;

    void OnEnable() override;
    void OnDisable() override;

    static constexpr auto Fields() {
        return FieldsOf<&Camera::order, &Camera::lens, &Camera::layers, &Camera::background,
                        &Camera::keepsPicture>();
    }
};

}  // namespace grindle
