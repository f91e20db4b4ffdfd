#pragma once

#include <memory>

#include "gameui/dialogs/base_dialog.h"

namespace grindle {

class RewardingGroup;

// Makes much of something that the player has reached. It plays to its end and then goes by itself;
// all of it at the pace of the game's clock, so that it can be hurried.
class CelebrationDialog : public BaseDialog {
  public:
    UIAnimSequence* introAnimation = nullptr;

    bool PlaysByItself() const override { return true; }
    void OnWake() override;

    static constexpr auto Fields() {
        return FieldsOf<&CelebrationDialog::introAnimation>(BaseDialog::Fields());
    }

  protected:
    // Plays the intro to its end.
    Routine PlayIntro();
    // Shows rewards card by card, in the holder or else in the dialog; nothing without rewards.
    Routine ShowRewards(std::shared_ptr<RewardingGroup> rewards, SceneObject* holder,
                        bool withOutro);
};

}  // namespace grindle
