/*
 * Ties HUD objects to the match: WorldViewPlayLinked follows the events of the view and the world,
 * and MatchPanel puts one on its own object in OnWake, before OnStart reads the flag.
 */
#include "match/hud/level/world_view_play_linked.h"

#include "engine/container/container.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"

namespace grindle {

void WorldViewPlayLinked::Inject(Container& scope) {
    scope.Find(worldView_, world_);
}

void WorldViewPlayLinked::OnStart() {
    if (!worldView_) return;
    worldView_->PlayingChanged.Add(Bind<&WorldViewPlayLinked::OnPlayerChanged>(this));
    if (autoDestroyOnWorldEnd) world_->Ended.Add(Bind<&WorldViewPlayLinked::OnWorldEnded>(this));
    // The event only tells of changes, so the state at the start has to be asked for.
    if (!worldView_->Playing()) Object().SetActive(false);
}

void WorldViewPlayLinked::OnDestroy() {
    if (worldView_) {
        worldView_->PlayingChanged.Remove(Bind<&WorldViewPlayLinked::OnPlayerChanged>(this));
    }
    if (world_) world_->Ended.Remove(Bind<&WorldViewPlayLinked::OnWorldEnded>(this));
}

void WorldViewPlayLinked::OnWorldEnded() {
    Object().Destroy();
}

void MatchPanel::OnWake() {
    AddMissingComponent<WorldViewPlayLinked>(Object()).autoDestroyOnWorldEnd = true;
}

void MatchPanel::Inject(Container& scope) {
    // A derived panel that overrides Inject must call this one, or world_ and hooks_ stay null.
    scope.Get(world_, hooks_);
}

}  // namespace grindle
