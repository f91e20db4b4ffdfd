#pragma once

#include "engine/objects/component.h"
#include "match/hud/hud_parts.h"

namespace grindle {

// Draws the user's controls over the picture of a match.
class MatchHud : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnDestroy() override;

  private:
    void Draw(SpriteBatch& batch);

    TouchControls* controls_ = nullptr;
};

}  // namespace grindle
