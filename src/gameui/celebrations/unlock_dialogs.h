#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "gameui/arenas/arena_panel_ui.h"
#include "gameui/boxes/gacha_box_ui.h"
#include "gameui/celebrations/celebration_dialog.h"
#include "gameui/rewards/gear_reward_card.h"

namespace grindle {

struct GearTemplate;
struct GemSocketTemplate;

// A weapon has reached another level, with what that brings. Each part may be missing.
class GearLeveledUpDialog : public BaseDialog {
  public:
    Label* gearNameTxt = nullptr;
    Label* lvlTxt = nullptr;
    CurrencySymbol* moneySymb = nullptr;
    GachaBoxUi* gachaBoxUi = nullptr;
    SceneObject* socketUnlockHolder = nullptr;
    UiImage* gemUi = nullptr;  // the socket, without a gem in it
    Label* socketUnlockedTxt = nullptr;

    // Stays for so many seconds, or until it is closed when that is 0.
    void Populate(const GearTemplate& gear, int levelReached, float secondsToShow);

    void CloseFromBackground() override {}

    static constexpr auto Fields() {
        using G = GearLeveledUpDialog;
        return FieldsOf<&G::gearNameTxt, &G::lvlTxt, &G::moneySymb, &G::gachaBoxUi,
                        &G::socketUnlockHolder, &G::gemUi, &G::socketUnlockedTxt>(
            BaseDialog::Fields());
    }

  private:
    void ShowSocket(const GemSocketTemplate* socket);
};

// The socket that comes with a level of gear; null when there is none.
const GemSocketTemplate* FindUnlockedSocket(const GearTemplate& gear, int levelReached);

// Gear that was won.
class GearRewardDialog : public BaseDialog {
  public:
    GearRewardCard* card = nullptr;

    TaskletPtr PopulateAnimated(std::shared_ptr<const RewardingStep> rewardStep);

    static constexpr auto Fields() {
        return FieldsOf<&GearRewardDialog::card>(BaseDialog::Fields());
    }

  private:
    Routine Animate(std::shared_ptr<const RewardingStep> rewardStep);
};

// Another arena is open.
class ModeUnlockedDialog : public CelebrationDialog {
  public:
    ArenaPanelUi* portrait = nullptr;

    TaskletPtr PopulateAnimate(const ArenaTemplate& mode);

    static constexpr auto Fields() {
        return FieldsOf<&ModeUnlockedDialog::portrait>(CelebrationDialog::Fields());
    }

  private:
    Routine Common();
};

}  // namespace grindle
