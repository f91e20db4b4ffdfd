#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/animation/animator_controller.h"
#include "engine/prototypes/prototypes.h"

namespace grindle {

struct ScenoAsset;

// The prototypes that matches show, and how heroes move.
class ViewContent {
  public:
    explicit ViewContent(const ResourceStore& resources);

    // Null when there is none.
    const SceneObject* Find(const ScenoAsset* asset);
    // Throws when there is none.
    const SceneObject& Get(std::string_view id);
    const std::shared_ptr<const AnimatorController>& HeroMoves() const { return heroMoves_; }

  private:
    std::shared_ptr<const AnimatorController> heroMoves_;
    Prototypes prototypes_;
};

}  // namespace grindle
