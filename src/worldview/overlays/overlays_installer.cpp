/*
 * Binds what the overlays of a level share, the taken room and the signal for ended combat texts,
 * and then the three objects that make overlays.
 */
#include "worldview/overlays/overlays_installer.h"

#include "engine/container/container.h"
#include "engine/prototypes/prototypes.h"
#include "gameui/root/game_root_ui.h"
#include "worldview/overlays/combat_texts_manager.h"
#include "worldview/overlays/per_entity_overlay_factory.h"
#include "worldview/overlays/taken_room.h"
#include "worldview/overlays/team_offscreen_overlay_manager.h"

namespace grindle {
namespace {

// The manager is a component of a prototype, so it comes into being with its object on the bottom
// layer; a missing prototype throws.
CombatTextsManager* MakeCombatTexts(Container& scope) {
    auto& ui = scope.Get<GameRootUI>();
    const SceneObject* prototype = scope.Get<Prototypes>().Find("hud/combat_texts");
    if (!prototype) throw Error("There is no prototype hud/combat_texts.");
    return ui.AddPrototypeToLayer(prototype, ui.BottomLayer(), &scope)->Get<CombatTextsManager>();
}

}  // namespace

void InstallOverlays(Container& scope) {
    scope.BindSingle<TakenRoom>();
    scope.BindSingle<CombatTextEndedSignal>();
    scope.BindSingle<CombatTextsManager>(&MakeCombatTexts).Eager();
    // Both components hear of new views only after their OnInjected, so they do not wait until
    // somebody asks for them.
    scope.BindComponent<PerEntityOverlayFactory>().Eager();
    scope.BindComponent<TeamOffscreenOverlayManager>().Eager();
}

}  // namespace grindle
