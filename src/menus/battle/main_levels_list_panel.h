#pragma once

#include "app/signals/scene_signals.h"
#include "menus/battle/main_level_select_button.h"

namespace grindle {

class GameConfigHandle;
class GameStartingUtils;
class UserProfile;

// A list of levels, of which one press starts one. The classes below say which.
class MainLevelsListPanel : public Component {
  public:
    SceneObject* listContainer = nullptr;
    MainLevelSelectButton* listBtnPrototype = nullptr;
    SceneObject* loadingDisplay = nullptr;  // each in the place of a list that is empty
    SceneObject* emptyDisplay = nullptr;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override;
    // Marks levels that were played meanwhile.
    void OnEnable() override;

    static constexpr auto Fields() {
        using M = MainLevelsListPanel;
        return FieldsOf<&M::listContainer, &M::listBtnPrototype, &M::loadingDisplay,
                        &M::emptyDisplay>();
    }

  protected:
    virtual uint32_t TagId() const = 0;
    virtual uint32_t SecondaryTagId() const { return 0; }
    void PrintListOfLevels();
    void ClearList();
    MainLevelSelectButton* AddRow();

    LoginMode mode_ = LoginMode::Quick;
    const GameStartingUtils* gameStarter_ = nullptr;
    bool started_ = false;

  private:
    void OnLevelClicked(ButtonSymbol& button);

    GameAssetLoader* assets_ = nullptr;
    UserProfile* user_ = nullptr;
};

// Lists the lessons.
class MainCampaignPanel : public MainLevelsListPanel {
  protected:
    uint32_t TagId() const override;
};

}  // namespace grindle
