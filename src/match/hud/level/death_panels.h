#pragma once

#include "gameui/arenas/trophy_division_ui.h"
#include "gameui/players/player_panel.h"
#include "gameui/portraits/entity_portrait_panel.h"

namespace grindle {

class WorldScenoHooks;

// Tells on screens after the user's death who killed him, with which hero.
class LastKillerDisplayPanel : public Component {
  public:
    SceneObject* killerContainerRoot = nullptr;  // only seen when there is somebody to show
    PlayerPanel* killerPanel = nullptr;
    EntityPortraitPanel* killerPortrait = nullptr;
    TrophyDivisionUi* killerDivision = nullptr;

    void Inject(Container& scope) override;
    void OnStart() override { OnUpdate(); }
    void OnUpdate() override;

    static constexpr auto Fields() {
        using L = LastKillerDisplayPanel;
        return FieldsOf<&L::killerContainerRoot, &L::killerPanel, &L::killerPortrait,
                        &L::killerDivision>();
    }

  private:
    bool TryPopulate() const;

    WorldScenoHooks* hooks_ = nullptr;
    bool populatedKiller_ = false;
};

// One of the hints for the hero with whom the user has just died, or for the map.
class DeathTipPanel : public Component {
  public:
    SceneObject* root = nullptr;
    Label* tipText = nullptr;

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        return FieldsOf<&DeathTipPanel::root, &DeathTipPanel::tipText>();
    }
};

}  // namespace grindle
