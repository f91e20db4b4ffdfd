#pragma once

#include "gameui/players/player_panel.h"
#include "uikit/sequences/ui_anim_sequence.h"
#include "uikit/symbols/ui_state_item.h"

namespace grindle {

class Entity;
class GameConfigHandle;

enum class YouDiedState { NONE, OPPONENT_KILLED_YOU, SUICIDE };

// Tells the user who took his hero out. It goes when the replay of it would start.
class YouDiedDialog : public UIStateItemOf<YouDiedState> {
  public:
    PlayerPanel* killerPanel = nullptr;
    PlayerPanel* victimPanel = nullptr;

    void Populate(const Entity& killer, const Entity& victim);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        return FieldsOf<&YouDiedDialog::killerPanel, &YouDiedDialog::victimPanel>(
            UIStateItem::Fields());
    }

  protected:
    YouDiedState Calculate() const override { return state_; }
    bool UseUpdateFrequency() const override { return false; }

  private:
    GameConfigHandle* gameConfig_ = nullptr;
    YouDiedState state_ = YouDiedState::NONE;
};

// Tells the user whom his hero took out, or helped to. Pooled; its animation says for how long.
class YouKilledDialog : public Component {
  public:
    Label* whatTxt = nullptr;
    PlayerPanel* victimPanel = nullptr;
    UIAnimSequence* animation = nullptr;

    void Populate(const Entity& victim, bool onlyHelped) const;

    void OnWake() override;

    static constexpr auto Fields() {
        return FieldsOf<&YouKilledDialog::whatTxt, &YouKilledDialog::victimPanel,
                        &YouKilledDialog::animation>();
    }

  private:
    void AnimationEnded();
};

}  // namespace grindle
