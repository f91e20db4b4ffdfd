#pragma once

#include <vector>

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "foundation/signals/connection.h"
#include "worldview/views/colour/auto_team_color.h"
#include "worldview/views/objectives/capture_point_sequencer.h"
#include "worldview/views/objectives/control_zone_calls.h"

namespace grindle {

class EntityControlZone;
class GameWorld;

// One control zone, on the floor of the arena as well as in the HUD: whose it is, who takes it, who
// stands in it. What a prototype does not have is left out.
class ControlZoneDisplay : public Component {
  public:
    AutoTeamColor* teamColoring = nullptr;  // shows the zone's owner
    std::vector<Label*> nameTxts;
    UiImage* progressImage = nullptr;  // in the colour of the taker
    SceneObject* zoneRangeScale = nullptr;
    std::vector<SceneObject*> zoneEnabledDisplay;
    std::vector<SceneObject*> zoneDisabledDisplay;
    std::vector<SceneObject*> zoneContestedDisplay;
    // Marks, one for each hero in the zone, of the user's side and of the others.
    std::vector<SceneObject*> yourPlayersInZoneDisplay;
    std::vector<SceneObject*> theirPlayersInZoneDisplay;
    CanvasGroup* team0Enabled = nullptr;          // faint while the zone is nobody's
    std::vector<TintParticle*> whenPlayerEnters;  // in the colour of who enters
    CapturePointSequencer* visualSequencer = nullptr;
    bool handleSounds = false;  // one display of each zone speaks for it

    void Init(const Entity& entity);
    void CleanUp();
    const EntityControlZone* ControlZone() const { return controlZone_; }

    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnDestroy() override { CleanUp(); }

    static constexpr auto Fields() {
        using C = ControlZoneDisplay;
        return FieldsOf<&C::teamColoring, &C::nameTxts, &C::progressImage, &C::zoneRangeScale,
                        &C::zoneEnabledDisplay, &C::zoneDisabledDisplay, &C::zoneContestedDisplay,
                        &C::yourPlayersInZoneDisplay, &C::theirPlayersInZoneDisplay,
                        &C::team0Enabled, &C::whenPlayerEnters, &C::visualSequencer,
                        &C::handleSounds>();
    }

  private:
    // Called in the middle of a frame of the match: they only take notes.
    void OnPlayerEnteredZone(int team);
    void OnCaptured(EntityControlZone&, int team);
    void OnNeutralized(EntityControlZone&, int team, int);

    void InitSequencer();
    void UpdateSequencer();
    void UpdatePlayersInZone();
    void ShowEntered(int team) const;

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    ControlZoneCalls calls_;
    const EntityControlZone* controlZone_ = nullptr;
    Connection entered_;
    Connection captured_;
    Connection neutralized_;
    std::vector<int> enteredTeams_;
    int yourLastPlayersInZone_ = -1;
    int theirLastPlayersInZone_ = -1;
    int userTeam_ = 0;
    bool lastZoneEnabled_ = false;
    float neutralAlpha_ = 1;
};

}  // namespace grindle
