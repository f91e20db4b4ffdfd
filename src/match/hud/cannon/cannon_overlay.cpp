/*
 * Lets the user aim and fire his team's cannon from an overview of the arena, and holds the button
 * that opens this overlay. CannonButton creates the overlay on a click. On injection the overlay
 * finds the cannon, takes over the camera and hides the weapon buttons; AimAt then records the
 * point that OnFireClicked sends. OnDestroy gives back the camera and the buttons, so every way of
 * closing ends in destroying the object.
 */
#include "match/hud/cannon/cannon_overlay.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "engine/ui/canvas/canvas_group.h"
#include "match/controls/buttons_control_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/team_weapon.h"
#include "worldview/camera/follow_cam.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

void CannonOverlay::OnInjected() {
    cannon_ = TeamWeapon::Find(*world_, hooks_->UserTeam());
    // Both are settled before the weapons are hidden or any click is bound, so an overlay that
    // cannot work leaves the HUD as it was.
    if (!cannon_ || !TakeCamera()) return Object().Destroy();
    CoverWeapons();
    if (QuitButton) QuitButton->Clicked.Add(Bind<&CannonOverlay::OnQuitClicked>(this));
    if (FireButton) FireButton->Clicked.Add(Bind<&CannonOverlay::OnFireClicked>(this));
    if (!AimTransform) return;
    // The aim mark leaves the overlay and goes beside the camera, so it no longer ends with the
    // overlay and OnDestroy has to destroy it.
    AimTransform->SetParent(Object().GetEngine()->stage.MainCamera()->Object().Parent());
    // AimAt changes only the position, so rotation and scale have to be made neutral here, after
    // the change of parent.
    AimTransform->transform.SetPose({0, 0, 0}, {1, 0, 0, 0});
    AimTransform->transform.SetLocalScale({1, 1, 1});
}

void CannonOverlay::CoverWeapons() {
    const SceneObject& hud = *Object().Parent();
    const auto* weapons = hud.FindFirst<ButtonsControlUI>();
    if (!weapons) return;
    // The place right after the weapons puts the overlay above them but below whatever follows in
    // the HUD.
    Object().SetSiblingIndex(weapons->Object().SiblingIndex() + 1);
    weapons_ = weapons->Object().Get<CanvasGroup>();
    // Only the transparency is changed, and weapons_ is kept so that OnDestroy can set it back to
    // 1.
    if (weapons_) weapons_->alpha = 0;
}

// The camera looks at the arena from the team's overview or, in a match about the cart, at that.
bool CannonOverlay::TakeCamera() {
    const Camera* camera = GetEngine().stage.MainCamera();
    auto* follow = camera ? camera->Object().Get<FollowCam>() : nullptr;
    Entity* overview = TeamWeapon::FindOverview(*world_, hooks_->UserTeam());
    // The cart's zone is a fallback, used only when the team has no overview of its own.
    if (const auto* payload = world_->FindComponent<LevelPayloadManager>(); payload && !overview) {
        overview = payload->KartControlZone().entity;
    }
    // Nothing has been changed up to here, so a failure leaves the camera with the entity that it
    // follows.
    if (!follow || !overview) return false;
    followCam_ = follow;
    // This must be read before the camera gets its new target, or OnDestroy would have nobody to
    // return it to.
    followedBefore_ = follow->GetFollowingEntity();
    follow->SetFollowingEntity(*overview, follow->GetFollowingDistance());
    return true;
}

void CannonOverlay::OnDestroy() {
    // Both are null if the camera was never taken, and then it is left alone.
    if (followCam_ && followedBefore_) {
        // The camera goes back to the hero, as far away as the user likes it by now.
        followCam_->SetFollowingEntity(*followedBefore_, followCam_->GetFollowingDistance());
    }
    if (weapons_) weapons_->alpha = 1;
    if (cannon_ && AimTransform) AimTransform->Destroy();
    cannon_ = followedBefore_ = nullptr;
}

void CannonOverlay::AimAt(const PointerEvent& event) {
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return;
    // The ray through the pointer is cut with the floor, the plane through the origin that faces
    // up. A ray that misses it gives no point, and the last aim stays.
    const auto point = camera->GetView().ThroughScreen(event.position).Hit({0, 0, 0}, {0, 1, 0});
    if (!point) return;
    if (AimTransform) AimTransform->transform.SetPosition(*point);
    aimingPos_ = WorldViewUtils::ToVectorXZ(*point);
}

void CannonOverlay::OnUpdate() {
    const Entity* hero = hooks_->UserEntity();
    // The overlay closes itself when the hero dies or is gone, which also brings the camera back
    // through OnDestroy.
    if (!cannon_ || !hero || hero->IsDead()) return Object().Destroy();
    const float charged = Charge();
    const bool isReady = charged >= 1;
    if (CooldownFill) {
        CooldownFill->SetFillAmount(charged);
        CooldownFill->SetColour(isReady ? Colour(0, 1, 0) : Colour(1, 0, 0));
    }
    SetActiveIfExists(Charged, isReady);
    SetActiveIfExists(Charging, !isReady);
    if (!FireButton) return;
    // OnFireClicked does not look at the charge itself, so this is where early clicks are held
    // back.
    FireButton->SetInteractivity(isReady ? Interactivities::Enabled : Interactivities::Disabled);
}

// A cannon that has never fired is ready.
float CannonOverlay::Charge() const {
    const EntityAbilities& abilities = *cannon_->Abilities;
    const auto* ability = abilities.GetCurrentWeaponAbility(WeaponTypeAssignment::Primary);
    const AbilityState* state = ability ? abilities.TryGetState(*ability) : nullptr;
    const float left = state ? state->DisplayProgress().FloatValue() : 0;
    return left < 1 ? 1 - left : 1;
}

// The shot is told to everybody: the match is the same for all.
void CannonOverlay::OnFireClicked(ButtonSymbol&) {
    world_->IO->UserTeamWeapon(aimingPos_);
}

// --- The button that opens it

void CannonButton::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    // The scope is kept because the overlay is created only later, on a click, and gets its
    // dependencies from it.
    scope_ = &scope;
}

void CannonButton::OnInjected() {
    if (button) button->Clicked.Add(Bind<&CannonButton::OnClicked>(this));
}

void CannonButton::OnUpdate() {
    const Entity* hero = hooks_->UserEntity();
    // The hero is tested for null before he is asked whether he lives; a recording never offers
    // the button.
    const bool isUsable = !opened_ && hero && hero->IsAlive() && !world_->Setup.HasRecording() &&
                          TeamWeapon::Find(*world_, hooks_->UserTeam());
    SetActiveIfExists(button, isUsable);
}

void CannonButton::OnClicked(ButtonSymbol&) {
    // A second click can come before OnUpdate has hidden the button, and must not open another
    // overlay.
    if (opened_ || !overlay) return;
    // The overlay goes under the button's own parent, which is where CoverWeapons starts its
    // search for the weapon buttons.
    opened_ = &GetEngine().Instantiate(overlay->Object(), Object().Parent(), scope_);
}

}  // namespace grindle
