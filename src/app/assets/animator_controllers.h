#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/animation/animator_controller.h"
#include "foundation/platform/resource_store.h"

namespace grindle {

// What figures can do, by the names of the texts that say it. Each is read once.
class AnimatorControllers {
  public:
    explicit AnimatorControllers(const ResourceStore& resources) : resources_(resources) {}

    std::shared_ptr<const AnimatorController> Get(const std::string& name) {
        auto& controller = controllers_[name];
        if (!controller) {
            controller =
                std::make_shared<AnimatorController>(resources_.ReadText("animations/" + name));
        }
        return controller;
    }

  private:
    const ResourceStore& resources_;
    std::map<std::string, std::shared_ptr<const AnimatorController>> controllers_;
};

}  // namespace grindle
