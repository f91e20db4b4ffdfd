#pragma once

#include "engine/tweens/sequence.h"
#include "worldview/views/colour/auto_team_color.h"

namespace grindle {

// Changes its colour when somebody asks for it: fades out and comes back in the new one.
class ManualTeamColor : public AutoTeamColor {
  public:
    Ease easeType = Ease::Unset;

    void Show(const Colour& colour);  // shows a colour at once
    void LerpToColorViaAlpha(int team, float seconds);
    void LerpToColorViaAlpha(const Colour& colour, float seconds);

    static constexpr auto Fields() {
        return FieldsOf<&ManualTeamColor::easeType>(AutoTeamColor::Fields());
    }

  protected:
    bool RequiresUpdate() const override { return false; }
    Colour CalculateColor() const override { return current_; }

  private:
    Colour current_{0, 0, 0, 0};
    TweenPtr fade_;
};

}  // namespace grindle
