#pragma once

#include <vector>

#include "menus/battle/main_levels_list_panel.h"
#include "net/match/contract/multiplayer_room.h"

namespace grindle {

class DeviceSettings;
class IMatchApp;
class IMultiplayerMatchmaking;
class RootUI;

// One of the ways into a match, with how much waits behind it.
class MainMultiplayerTab : public Component {
  public:
    SceneObject* lockedGo = nullptr;

    ButtonSymbol& Button();
    void SetRooster(int count);
    void SetLocked();

    void OnCreate() override;

    static constexpr auto Fields() { return FieldsOf<&MainMultiplayerTab::lockedGo>(); }

  private:
    ButtonSymbol* button_ = nullptr;
};

// Developers choose any level here, and how it is to be played: as a lesson, on this device, in a
// new room, or in one that others have opened. The rooms are asked for every second.
class MainMultiplayerPanel : public MainLevelsListPanel {
  public:
    MainMultiplayerTab* tutorialBtn = nullptr;
    MainMultiplayerTab* offlineBtn = nullptr;
    MainMultiplayerTab* createBtn = nullptr;
    MainMultiplayerTab* joinBtn = nullptr;
    SceneObject* quickMatchArea = nullptr;
    ButtonSymbol* quickMatchBtn = nullptr;
    SceneObject* unreachableDisplay = nullptr;  // the rooms cannot be asked for

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnEnable() override;

    static constexpr auto Fields() {
        using M = MainMultiplayerPanel;
        return FieldsOf<&M::tutorialBtn, &M::offlineBtn, &M::createBtn, &M::joinBtn,
                        &M::quickMatchArea, &M::quickMatchBtn, &M::unreachableDisplay>(
            MainLevelsListPanel::Fields());
    }

  protected:
    uint32_t TagId() const override;
    uint32_t SecondaryTagId() const override;

  private:
    struct RoomRow {
        std::string room;
        MainLevelSelectButton* button;
    };

    // Changes the way in; false when it is that already.
    bool SetMode(LoginMode mode);
    void Refresh();
    Routine RefreshRooms();
    void PrintListOfRooms(const MultiplayerRoomsResult& result);
    void PrintRoom(const RoomPtr& room, size_t place);
    void ShowAnswer(RoomsAnswer answer) const;
    void OnTabClicked(ButtonSymbol& button);
    void OnQuickMatchClicked(ButtonSymbol& button);
    void OnRoomClicked(ButtonSymbol& button);
    void OnSpectateClicked(ButtonSymbol& button);

    const DeviceSettings* device_ = nullptr;
    const IMatchApp* app_ = nullptr;
    IMultiplayerMatchmaking* matchmaking_ = nullptr;
    RootUI* ui_ = nullptr;
    std::vector<RoomRow> rooms_;  // as they are seen, in their order
};

}  // namespace grindle
