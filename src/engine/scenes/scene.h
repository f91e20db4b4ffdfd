#pragma once

#include <span>
#include <string>

#include "engine/objects/scene_object.h"

namespace grindle {

// A set of objects that come and go together.
class Scene : public Live {
  public:
    explicit Scene(std::string sceneName) : name(std::move(sceneName)) {}

    const std::string name;

    // Those without a parent.
    std::span<SceneObject* const> Objects() const { return objects_; }

  private:
    friend class SceneObject;
    List<SceneObject*> objects_;
};

}  // namespace grindle
