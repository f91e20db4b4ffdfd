#pragma once

#include <string_view>

#include "engine/audio/sound_book.h"
#include "engine/prototypes/prototypes.h"
#include "engine/ui/graphics/icon_sheet.h"

namespace grindle {

// The prototypes of the game, with the few components that only samples have.
class SampleContent {
  public:
    explicit SampleContent(const ResourceStore& resources);

    // A prototype by its id; throws when there is none.
    const SceneObject& Find(std::string_view id);
    const IconSheet& Icons() const { return icons_; }
    const SoundBook& Sounds() const { return sounds_; }

  private:
    SoundBook sounds_;
    IconSheet icons_;
    Prototypes prototypes_;
};

}  // namespace grindle
