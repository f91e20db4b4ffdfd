#pragma once

#include <memory>

#include "engine/objects/component.h"
#include "match/hud/combat_texts.h"
#include "match/hud/hud_parts.h"

namespace grindle {

// Everything flat over the picture of a match.
class MatchHud : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;
    void OnDestroy() override;

  private:
    void Draw(SpriteBatch& batch);

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    TouchControls* controls_ = nullptr;
    std::unique_ptr<CombatTexts> texts_;
};

}  // namespace grindle
