#pragma once

#include "engine/ui/graphics/label.h"
#include "gameui/celebrations/celebration_dialog.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "gameui/portraits/portrait_3d_panel.h"

namespace grindle {

class UserProfile;
struct UIMainMenuDialogs;

// A dialog with a hero in the flesh.
class HeroDialogBase : public CelebrationDialog {
  public:
    EntityPortraitPanel* portrait = nullptr;
    Portrait3DPanel* portrait3D = nullptr;

    // Shows a hero, and ends when the dialog begins to go.
    TaskletPtr PopulateAnimate(const EntityTemplate& hero);
    TaskletPtr PopulateAnimate(const PlayerHeroTO& heroTO);

    static constexpr auto Fields() {
        return FieldsOf<&HeroDialogBase::portrait, &HeroDialogBase::portrait3D>(
            CelebrationDialog::Fields());
    }

  protected:
    const UIMainMenuDialogs& Delays() const;
    // How long the dialog stays after its intro.
    virtual float GetPostDelaySeconds() const = 0;

  private:
    Routine Common();
};

// A hero is the player's from now on.
class HeroUnlockedDialog : public HeroDialogBase {
  protected:
    float GetPostDelaySeconds() const override;
};

class HeroRewardDialog : public HeroDialogBase {
  protected:
    float GetPostDelaySeconds() const override;
};

// A hero has reached another level, and this is what it brings.
class HeroLeveledUpDialog : public CelebrationDialog {
  public:
    EntityPortraitPanel* portrait = nullptr;
    Label* lvledUpHero = nullptr;
    Label* lvlTxt = nullptr;
    SceneObject* rewardHolder = nullptr;
    Portrait3DPanel* portrait3D = nullptr;

    TaskletPtr PopulateAnimate(const EntityTemplate& hero, int levelFrom, int levelTo,
                               std::shared_ptr<RewardingGroup> rewards);

    static constexpr auto Fields() {
        using H = HeroLeveledUpDialog;
        return FieldsOf<&H::portrait, &H::lvledUpHero, &H::lvlTxt, &H::rewardHolder,
                        &H::portrait3D>(CelebrationDialog::Fields());
    }

  private:
    Routine Animate(std::shared_ptr<RewardingGroup> rewards);
};

// What came with a hero who was bought. The player may go on earlier. Whoever writes its prototype
// can let it explain heroes in three pictures.
class BuyHeroDialog : public CelebrationDialog, public Triggerable {
  public:
    TaskletPtr Populate(std::shared_ptr<RewardingGroup> rewardsGroup);
    void CompleteEndTutorial() const;
    void Trigger() override { CompleteEndTutorial(); }

    void CloseFromBackground() override { Close(); }
    void Inject(Container& scope) override;

  private:
    Routine Animate(std::shared_ptr<RewardingGroup> rewardsGroup);

    UserProfile* user_ = nullptr;
};

// The text of a change: "Level 2 > 3".
std::string GetLevelChangeText(int levelFrom, int levelTo);

}  // namespace grindle
