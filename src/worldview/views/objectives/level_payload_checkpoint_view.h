#pragma once

#include <string>

#include "worldview/views/colour/auto_team_color.h"

namespace grindle {

class ScenoObjectPooling;

// A checkpoint beside the road of the cart, in the colour of the team that defends it.
class LevelPayloadCheckpointView : public Component {
  public:
    SceneObject* reached = nullptr;
    SceneObject* notreached = nullptr;
    std::string reachedSound;
    SceneObject* reachedVfx = nullptr;  // a prototype
    AutoTeamColor* teamColors = nullptr;

    void Init(int goalForTeam);
    // Shows whether the cart was there; heard and seen only when that has just happened.
    void SetCheckpointReached(bool hasReached, bool justReached);
    int GoalForTeam() const { return goalForTeam_; }

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using L = LevelPayloadCheckpointView;
        return FieldsOf<&L::reached, &L::notreached, &L::reachedSound, &L::reachedVfx,
                        &L::teamColors>();
    }

  private:
    ScenoObjectPooling* pool_ = nullptr;
    int goalForTeam_ = 0;
    bool wasReached_ = false;
};

}  // namespace grindle
