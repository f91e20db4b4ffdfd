#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/ui/graphics/sprite.h"

namespace grindle {

// The small pictures of the UI. All are on one texture, so that a whole HUD of them takes one draw
// call. The build draws them (tools/icondrawer).
class IconSheet {
  public:
    struct Drawn {
        Image sheet;
        int size = 0;                                             // of each icon
        std::vector<std::pair<std::string, glm::ivec2>> corners;  // the upper left ones, by name
    };
    static std::vector<uint8_t> Pack(const Drawn& drawn);

    explicit IconSheet(std::span<const uint8_t> packed);

    // An icon by its name; null when there is none.
    std::shared_ptr<const Sprite> Find(std::string_view name) const;
    const std::map<std::string, std::shared_ptr<const Sprite>, std::less<>>& Icons() const {
        return icons_;
    }

  private:
    std::map<std::string, std::shared_ptr<const Sprite>, std::less<>> icons_;
};

}  // namespace grindle
