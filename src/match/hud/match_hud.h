#pragma once

#include <memory>

#include "engine/objects/component.h"
#include "match/hud/hud_parts.h"

namespace grindle {

// Everything flat over the picture of a match.
class MatchHud : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnDestroy() override;

  private:
    void Draw(SpriteBatch& batch);

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    LocalPlayer* player_ = nullptr;
    CombatText combatText_;
    std::unique_ptr<KillStream> kills_;
    std::unique_ptr<Notices> notices_;
};

}  // namespace grindle
