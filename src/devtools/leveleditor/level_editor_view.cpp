/*
 * Places, drags and zooms a camera over the floor plane y = 0, moving it against a drag so that
 * the floor seems to follow.
 */
#include "devtools/leveleditor/level_editor_view.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"

namespace grindle {

LevelEditorView::LevelEditorView(SceneObject& stage) {
    camera_ = &stage.GetEngine()->Create("camera", &stage).Add<Camera>();
    camera_->background = Colour::Hex(0x2A3142);
    // 36 / tan(66°) is about 16, so the view starts centred near the origin.
    Eye().SetPose({0, 36, -16}, FromEuler({66, 0, 0}));
}

glm::vec3 LevelEditorView::Focus() const {
    return Ray{Eye().Position(), Eye().Forward()}.Hit({0, 0, 0}, {0, 1, 0}).value_or(glm::vec3(0));
}

void LevelEditorView::Drag(glm::vec3 way) {
    Eye().SetPosition(Eye().Position() - way);
    glide_.Drag(way);
}

void LevelEditorView::LetGo() {
    Eye().SetPosition(Eye().Position() - glide_.Next());
}

void LevelEditorView::Zoom(float steps) {
    constexpr float kNearest = 8;
    constexpr float kFarthest = 90;
    if (steps == 0) return;
    const float height = Eye().Position().y;
    // One step in from height 36 wants 32.4. Dividing that -3.6 by the negative forward.y gives a
    // positive way along the line of sight, so Focus does not move.
    const float wanted = std::clamp(height * std::pow(0.9f, steps), kNearest, kFarthest);
    const glm::vec3 forward = Eye().Forward();
    Eye().SetPosition(Eye().Position() + forward * ((wanted - height) / forward.y));
}

}  // namespace grindle
