/*
 * Keeps at most one sound going on the object, chosen anew each update from who owns the zone or
 * is winning it. SwitchTo compares the choice with the last one and posts a stop and a start only
 * when they differ. CleanUp goes through the same path with an empty name.
 */
#include "worldview/views/objectives/control_zone_view.h"

#include <algorithm>
#include <utility>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/root/root_ui.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/players/world_players.h"

namespace grindle {

void ControlZoneView::Inject(Container& scope) {
    scope.Get(world_, worldUi_);
}

void ControlZoneView::Init(Entity& entity) {
    worldUi_->Add(&Object());
    controlZone_ = entity.ControlZone;
    if (display) display->Init(entity);
}

// The object goes on as another zone, so the sound has to end here.
void ControlZoneView::CleanUp() {
    SwitchTo({});
    controlZone_ = nullptr;
    if (display) display->CleanUp();
}

void ControlZoneView::OnUpdate() {
    if (controlZone_) SwitchTo(SoundNow());
}

const std::string& ControlZoneView::SoundNow() const {
    // Static because a reference to it is returned.
    static const std::string kNone;
    // A user without a team counts as team 1: with a user team of 0, a zone owned by team 2 gives
    // enemyOwnedSound.
    const int user = std::max(1, world_->Players->UserTeam());
    // An owner goes before a taker, so the winning sounds are heard only in an unowned zone.
    if (const int owner = controlZone_->OwningTeam(); owner > 0) {
        return owner == user ? ownedSound : enemyOwnedSound;
    }
    const int taker = controlZone_->CurrentlyWinningTeam();
    if (taker < 1) return kNone;
    return taker == user ? winningSound : enemyWinningSound;
}

void ControlZoneView::SwitchTo(const std::string& sound) {
    if (sound == lastSound_) return;
    Audio& audio = GetEngine().audio;
    const std::string last = std::exchange(lastSound_, sound);
    if (!last.empty()) {
        audio.Post({.event = last, .action = AudioAction::Stop, .parent = &Object()});
    }
    if (!sound.empty()) audio.Post(sound, &Object());
}

}  // namespace grindle
