#pragma once

#include "engine/objects/component.h"
#include "engine/objects/fields.h"

namespace grindle {

// Advises who plays on a narrow screen to turn it, a few times in each run of the program.
class LandscapeModeAdvice : public Component {
  public:
    static constexpr float MaxScreenWidthInches = 2.6f;

    float ShowSeconds = 3;

    static bool ShouldShow(float widthInPixels, float dpi);

    void OnStart() override;

    static constexpr auto Fields() { return FieldsOf<&LandscapeModeAdvice::ShowSeconds>(); }

  private:
    static int ShownCount;
};

}  // namespace grindle
