#pragma once

#include <vector>

#include "worldview/views/colour/auto_team_color.h"

namespace grindle {

// Marks a renderer of a level that is painted in the colour of the team on whose side it stands.
class AutoTeamTintAssignee : public Component {};

// Hands the marked renderers of a level to the colours of the two teams.
class AutoTeamTintAssigner : public Component {
  public:
    float worldcentreX = 0;  // up to there it is the side of team 1
    SceneObject* teamTintObjectRoot = nullptr;
    std::vector<AutoTeamColor*> teamColors;  // of team 1 and of team 2

    void OnWake() override;

    static constexpr auto Fields() {
        using A = AutoTeamTintAssigner;
        return FieldsOf<&A::worldcentreX, &A::teamTintObjectRoot, &A::teamColors>();
    }
};

}  // namespace grindle
