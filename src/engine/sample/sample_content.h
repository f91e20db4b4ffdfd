#pragma once

#include <memory>
#include <string_view>

#include "engine/animation/animator_controller.h"
#include "engine/audio/sound_book.h"
#include "engine/prototypes/prototypes.h"
#include "engine/ui/graphics/icon_sheet.h"

namespace grindle {

// The prototypes of the game, with the few components that only samples have.
class SampleContent {
  public:
    explicit SampleContent(const ResourceStore& resources);

    // Throws when there is no such prototype.
    const SceneObject& Find(std::string_view id);
    const IconSheet& Icons() const { return icons_; }
    const SoundBook& Sounds() const { return sounds_; }
    // How heroes move.
    const std::shared_ptr<const AnimatorController>& Moves() const { return moves_; }

  private:
    std::shared_ptr<const AnimatorController> moves_;
    SoundBook sounds_;
    IconSheet icons_;
    Prototypes prototypes_;
};

}  // namespace grindle
