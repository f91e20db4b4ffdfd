#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/objects/fields.h"
#include "engine/render/colour.h"
#include "engine/render/material/shader.h"
#include "engine/render/picture/texture.h"
#include "engine/render/stage/layers.h"
#include "engine/render/view/glow.h"
#include "engine/render/view/view.h"

namespace grindle {

// Sees the scene from where its object is, along the object's z.
class Camera : public Component {
  public:
    int order = 0;  // the lower ones draw first
    View::Lens lens;
    uint32_t layers = kSceneLayers;  // of objects that it sees
    Colour background;
    bool keepsPicture = false;        // draws over what the cameras before it have drawn
    std::shared_ptr<Texture> target;  // none: the screen
    std::optional<Glow> glow;         // over a picture in a texture; the screen cannot afford it
    // A shader for all that is solid, or else for all that is not, instead of its own.
    std::optional<Shader> replacement;

    // Whether it draws on the screen. Cameras of light rooms only draw into textures.
    bool DrawsOnScreen() const { return !target && (layers & kSceneLayers); }

    // The camera's view: for rays through the screen, for places on it, and for drawing.
    View GetView() const { return GetView(target.get()); }
    View GetView(const Texture* into) const;

    // Draws one picture, enabled or not, as soon as the stage is painted, and tells when it is
    // there: at once without a window.
    void DrawOnce(std::shared_ptr<Texture> into, std::function<void()> done);

    void OnEnable() override;
    void OnDisable() override;

    static constexpr auto Fields() {
        return FieldsOf<&Camera::order, &Camera::lens, &Camera::layers, &Camera::background,
                        &Camera::keepsPicture>();
    }
};

}  // namespace grindle
