#pragma once

#include "engine/ui/graphics/label.h"
#include "gameui/celebrations/celebration_dialog.h"
#include "gameui/players/player_panel.h"

namespace grindle {

struct CharacterEntityTemplate;

// The player has reached another level: what it brings, and who may be his from now on.
class PlayerLeveledUpDialog : public CelebrationDialog {
  public:
    PlayerPanel* portrait = nullptr;
    Label* lvlTxt = nullptr;
    Label* socketTxt = nullptr;  // of a place for runes that has opened
    SceneObject* rewardHolder = nullptr;

    TaskletPtr PopulateAnimate(int levelFrom, int levelTo, std::shared_ptr<RewardingGroup> rewards);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using P = PlayerLeveledUpDialog;
        return FieldsOf<&P::portrait, &P::lvlTxt, &P::socketTxt, &P::rewardHolder>(
            CelebrationDialog::Fields());
    }

  private:
    void ShowSocket(int levelFrom, int levelTo) const;
    Routine Animate(std::shared_ptr<RewardingGroup> rewards);

    UserProfile* user_ = nullptr;
};

}  // namespace grindle
