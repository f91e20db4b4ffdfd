#pragma once

#include "engine/render/stage/drawable.h"

namespace grindle {

// The ring on the floor that says whose side a hero is on. That of foes has four teeth as well, so
// that the two differ without their colours.
class SideMark : public Drawable {
  public:
    bool foe = false;

    void Draw(DrawList& list) override;

    static constexpr auto Fields() { return FieldsOf<&SideMark::foe>(); }
};

}  // namespace grindle
