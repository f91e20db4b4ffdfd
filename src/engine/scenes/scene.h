#pragma once

#include <span>
#include <string>

#include "engine/objects/scene_object.h"

namespace grindle {

// A set of objects that come and go together.
class Scene : public Live {
  public:
    static constexpr int kNoIndex = -1;

    Scene(std::string sceneName, int sceneIndex) : name(std::move(sceneName)), index(sceneIndex) {}

    const std::string name;
    const int index;  // among the scenes of the program; none when it is not one of those

    // The scene's top objects: those without a parent.
    std::span<SceneObject* const> Objects() const { return objects_; }
    void DestroyObjects();

  private:
    friend class SceneObject;
    List<SceneObject*> objects_;
};

}  // namespace grindle
