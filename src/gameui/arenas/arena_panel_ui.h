#pragma once

#include <string>

#include "config/transfer/profile.h"
#include "config/transfer/profile_inventory.h"
#include "engine/objects/fields.h"
#include "engine/ui/controls/slider.h"
#include "gameui/arenas/level_panel_ui.h"

namespace grindle {

class UserProfile;
struct ArenaTemplate;
struct GachaBoxTemplate;

// An arena as the player has it: locked, ready to be opened, or open with the map of the moment and
// the chest that it fills. Each part may be missing.
class ArenaPanelUi : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* descTxt = nullptr;
    UiImage* Icon = nullptr;
    UiImage* BackgroundRawIcon = nullptr;
    bool UseLargeImage = false;  // in BackgroundRawIcon, where the arena has one
    SceneObject* LockedContainer = nullptr;
    SceneObject* ReadyToUnlockContainer = nullptr;
    SceneObject* UnlockedContainer = nullptr;
    Label* LockedTxt = nullptr;
    UiImage* DivisionRequirementImage = nullptr;  // the division that opens the arena, if one does
    Label* countDownToLvlChangeTxt = nullptr;
    LevelPanelUi* levelUi = nullptr;

    Slider* chestProgress = nullptr;
    Label* chestProgressTxt = nullptr;
    Label* chestNameTxt = nullptr;
    UiImage* chestIcon = nullptr;
    Label* chestCountDownTxt = nullptr;
    SceneObject* chestProgressingContainer = nullptr;
    SceneObject* chestOpeningContainer = nullptr;
    SceneObject* chestReadyContainer = nullptr;

    const ArenaTemplate* Arena = nullptr;
    const LevelTemplate* Level = nullptr;
    // Without a level it shows the one that the arena plays now.
    void Populate(const ArenaTemplate& arena, const LevelTemplate* level = nullptr);
    // Shows another moment than now: how a match has filled the chest.
    void Populate(const PlayerArenaProgressTO& progress, const LevelTemplate* level);

    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using A = ArenaPanelUi;
        return FieldsOf<&A::nameTxt, &A::descTxt, &A::Icon, &A::BackgroundRawIcon,
                        &A::UseLargeImage, &A::LockedContainer, &A::ReadyToUnlockContainer,
                        &A::UnlockedContainer, &A::LockedTxt, &A::DivisionRequirementImage,
                        &A::countDownToLvlChangeTxt, &A::levelUi, &A::chestProgress,
                        &A::chestProgressTxt, &A::chestNameTxt, &A::chestIcon,
                        &A::chestCountDownTxt, &A::chestProgressingContainer,
                        &A::chestOpeningContainer, &A::chestReadyContainer>();
    }

  private:
    void ShowArena(const ArenaTemplate& arena, const LevelTemplate* level);
    void ShowNeededDivision(const ArenaTemplate& arena) const;
    void ShowChest(const PlayerArenaProgressTO& progress);
    void ShowTimes(const PlayerArenaProgressTO& progress) const;

    GameAssetLoader* assets_ = nullptr;
    UserProfile* user_ = nullptr;
    const GachaBoxTemplate* drawnChest_ = nullptr;
    bool isLive_ = false;  // follows the profile
    bool isOpen_ = false;
    int seenChanges_ = 0;
};

}  // namespace grindle
