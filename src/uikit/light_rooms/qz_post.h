#pragma once

#include "engine/objects/fields.h"
#include "engine/render/view/glow.h"

namespace grindle {

// Makes the pictures of its camera glow, if it is one of a light room. A pass over the whole screen
// would cost too much, so on others it switches itself off.
class QZPost : public Component {
  public:
    Glow glow;

    void OnEnable() override;
    void OnDisable() override;

    static constexpr auto Fields() {
        return FieldsOfPart<&QZPost::glow, &Glow::intensity, &Glow::radius, &Glow::passes>();
    }
};

}  // namespace grindle
