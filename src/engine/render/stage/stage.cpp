#include "engine/render/stage/stage.h"

#include "engine/render/stage/camera.h"
#include "engine/render/stage/drawable.h"

namespace grindle {

Camera* Stage::MainCamera() const {
    Camera* first = nullptr;
    for (Camera* camera : cameras_) {
        if (camera->DrawsOnScreen() && (!first || camera->order < first->order)) first = camera;
    }
    return first;
}

void Stage::Add(Drawable& drawable) {
    drawable.place_ = drawables_.size();
    drawables_.push_back(&drawable);
}

void Stage::Remove(Drawable& drawable) {
    drawables_[drawable.place_] = drawables_.back();
    drawables_[drawable.place_]->place_ = drawable.place_;
    drawables_.pop_back();
}

}  // namespace grindle
