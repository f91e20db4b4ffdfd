#include "engine/render/stage/stage.h"

#include <algorithm>

#include "engine/render/stage/camera.h"
#include "engine/render/stage/drawable.h"

namespace grindle {

Camera* Stage::MainCamera() const {
    const auto found = std::find_if(cameras_.begin(), cameras_.end(),
                                    [](const Camera* camera) { return !camera->target; });
    return found == cameras_.end() ? nullptr : *found;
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

void Stage::Add(Camera& camera) {
    const auto after =
        std::upper_bound(cameras_.begin(), cameras_.end(), &camera,
                         [](const Camera* a, const Camera* b) { return a->Order() < b->Order(); });
    cameras_.insert(after, &camera);
}

void Stage::Remove(Camera& camera) {
    std::erase(cameras_, &camera);
}

}  // namespace grindle
