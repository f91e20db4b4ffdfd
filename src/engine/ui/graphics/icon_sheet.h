#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/ui/graphics/sprite.h"

namespace grindle {

// The small pictures of the UI, drawn from a few flat shapes and outlined in ink like everything
// else. All are on one texture, so that a whole HUD of them takes one draw call.
//
//     {"heart": [
//         {"colour": "#FF4D5E", "disc": [33, 62, 20]},
//         {"colour": "#FF4D5E", "polygon": [[16, 52], [50, 12], [84, 52], [50, 66]]},
//         {"colour": "#FFFFFF", "line": [26, 66, 34, 72, 7]}]}
//
// An icon is 100 units wide and high, counted from its lower left. A disc has a centre and a
// radius, a box two corners and the radius of its own corners, a line two ends and a width; a
// polygon may be rounded by a radius, too. What "bare" says true of has no outline.
class IconSheet {
  public:
    // Throws an Error that names the icon at fault.
    explicit IconSheet(std::string_view json);

    // Null when there is none of that name.
    std::shared_ptr<const Sprite> Find(std::string_view name) const;
    const std::map<std::string, std::shared_ptr<const Sprite>, std::less<>>& Icons() const {
        return icons_;
    }

  private:
    std::map<std::string, std::shared_ptr<const Sprite>, std::less<>> icons_;
};

}  // namespace grindle
