#pragma once

#include <optional>

#include "engine/objects/component.h"

namespace grindle {

class GameWorld;
class WorldScenoHooks;
struct UIInGameEndingConfig;

// The end of a match: everything nearly stands still for a moment, then the result is told, and
// life goes on.
class MatchEnding : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnDestroy() override;

    bool IsTold() const { return told_; }

  private:
    void Tell();

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    std::optional<double> start_;  // on the wall
    bool told_ = false;
    bool slow_ = false;
};

}  // namespace grindle
