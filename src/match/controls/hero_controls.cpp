/*
 * Reads the keyboard and mouse on each update and passes them to the hero's actions as movement,
 * aims and weapon uses. Clicks and hero choices are taken in even while he cannot be steered; then
 * either everything held is released, or walking and fighting are handled. The weapon held on the
 * last update is compared with the one held now, which tells a new press from a held one and a
 * release. The pointer is turned into a way over the ground from the hero, which serves both the
 * shots and those who ask where a click would go.
 */
#include "match/controls/hero_controls.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "config/gameplay/abilities.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "engine/ui/events/pointer_event.h"
#include "engine/ui/graphics/graphic.h"
#include "gameui/root/root_ui.h"
#include "match/controls/hero_actions.h"
#include "match/runtime/hero_numbers.h"
#include "match/runtime/world_sceno_runner.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

// A click that comes a little too early still fires, at what the pointer is on by then.
constexpr HeroActions::IfTooEarly kClick{.isTold = true, .triesFor = 0.3f};

}  // namespace

// Null for a weapon that has no key of its own. The entries are static, so the pointer stays
// valid.
const HeroControls::WeaponKey* HeroControls::KeyOf(WeaponTypeAssignment weapon) {
    static constexpr WeaponKey kKeys[] = {
        {WeaponTypeAssignment::Primary, "mouse-left", ""},
        {WeaponTypeAssignment::Secondary, "mouse-right", ""},
        {WeaponTypeAssignment::StartUltimate, "", "key-space"},
    };
    const auto fires = [&](const WeaponKey& key) { return key.weapon == weapon; };
    const auto* key = std::find_if(std::begin(kKeys), std::end(kKeys), fires);
    return key == std::end(kKeys) ? nullptr : key;
}

void HeroControls::Inject(Container& scope) {
    scope.Get(player_, hero_, world_, gameConfig_, ui_);
    scope.Find(user_);
}

void HeroControls::OnUpdate() {
    // This has to come before Fight, which reads whether the last click was meant for the world.
    NoticeClicks();
    ChooseHero();
    if (!IsSteering()) return Rest();
    Steer();
    Fight();
}

// A dialog in front takes the keys for itself.
bool HeroControls::IsSteering() const {
    return hero_->IsSeen() && !ui_->Dialogs().CurrentDialog();
}

// Without an aim, a shot that charges is called off.
void HeroControls::Rest() {
    // The aim goes first: if no other hand aims, the distance is then zero and StopHolding sends
    // no direction. The hero may be gone by now, so he is checked before each call that needs him.
    hero_->EndAim(*this);
    if (std::exchange(charges_, false) && hero_->Hero()) hero_->StopHolding(held_);
    held_ = aimed_ = WeaponTypeAssignment::None;
    // He is halted only if keys were moving him, so that walking with the thumbs is left alone.
    if (std::exchange(steers_, false) && hero_->Hero()) hero_->Move({});
}

void HeroControls::NoticeClicks() {
    for (const WindowEvent& event : GetEngine().input.Events()) {
        const bool isClick =
            event.kind == WindowEvent::Kind::PointerDown && event.pointer == Input::kMouse;
        // Decided when the button goes down and kept until the next click: a press that began on
        // the HUD does not fire after sliding off it, and one that began in the world goes on
        // firing over a button.
        if (isClick) mouseFires_ = !IsOnButton(event.position);
    }
}

void HeroControls::ChooseHero() {
    const Input& input = GetEngine().input;
    const auto last = static_cast<int>(Key::Digit9);
    for (int digit = static_cast<int>(Key::Digit1); digit <= last; ++digit) {
        if (!input.Pressed(static_cast<Key>(digit)) || !world_->Players->User()) continue;
        const auto heroes = HeroesByNumber(*world_, *gameConfig_);
        const auto index = static_cast<size_t>(digit - static_cast<int>(Key::Digit1));
        // Key 1 is index 0, so with three heroes key 4 gives index 3 and is passed over.
        if (index >= heroes.size()) continue;
        const CharacterTO* hero = FindUsersHero(*world_, *gameConfig_, user_, *heroes[index]);
        if (hero) player_->Want(*hero);
    }
}

// The key for up leads to where the camera looks. Thumbs may steer as long as no key does.
void HeroControls::Steer() {
    const glm::vec2 keys = GetEngine().input.Direction();
    const bool steers = keys != glm::vec2(0);
    // When the keys are let go, this passes once more with a zero direction, which stops him;
    // after that nothing is sent.
    if (!std::exchange(steers_, steers) && !steers) return;
    const Camera* camera = GetEngine().stage.MainCamera();
    const glm::vec3 right = camera ? camera->GetView().Right() : glm::vec3(1, 0, 0);
    // Up is the camera's right turned by a quarter: with right along x, up gives (0, 1), and with
    // right along z it gives (-1, 0).
    const glm::vec2 way(keys.x * right.x - keys.y * right.z, keys.x * right.z + keys.y * right.x);
    // Two keys at once give (1, 1), which is cut to about 0.71 each, so that he is no faster
    // diagonally. Ways shorter than 1 keep their length.
    const glm::vec2 direction = way / std::max(1.0f, glm::length(way));
    hero_->Move(FVector::FromUnreliable(direction.x, direction.y));
}

void HeroControls::Fight() {
    if (GetEngine().input.Pressed(Key::Space)) {
        // Aimed first, because TryUse takes its target from the aim in force.
        Aim(WeaponTypeAssignment::StartUltimate);
        hero_->TryUse(WeaponTypeAssignment::StartUltimate, kClick);
    }
    const WeaponTypeAssignment before = std::exchange(held_, HeldWeapon());
    // The release comes before the aim moves on or ends, so the shot still goes where the old
    // weapon was aimed.
    if (held_ != before) LetGo(before);
    if (held_ != WeaponTypeAssignment::None) {
        Aim(held_);
        Press(held_ != before);
    } else if (hero_->IsTrying(aimed_)) {
        Aim(aimed_);
    } else {
        aimed_ = WeaponTypeAssignment::None;
        hero_->EndAim(*this);
    }
}

// A button that is held fires as often as it can, and warns once. A weapon that charges waits until
// it is let go.
void HeroControls::Press(bool isNew) {
    constexpr double kClickSeconds = 0.15;
    const double now = GetEngine().time.game;
    if (isNew) pressed_ = now;
    if (hero_->Charges(held_)) {
        // Pressed at 10.00, it does not yet hold at 10.10 but does at 10.16. If the start is
        // refused, charges_ stays false and the next update tries again.
        if (!charges_ && now - pressed_ > kClickSeconds) charges_ = hero_->StartHolding(held_);
    } else if (isNew) {
        hero_->TryUse(held_, kClick);
    } else {
        // Repeats go through Use, which fails silently, so holding the button down does not repeat
        // the warning.
        hero_->Use(held_);
    }
}

void HeroControls::LetGo(WeaponTypeAssignment weapon) {
    if (std::exchange(charges_, false)) {
        hero_->StopHolding(weapon);
    } else if (hero_->Charges(weapon)) {
        hero_->TryUse(weapon, kClick);
    }
}

// A short click may begin and end within one picture.
WeaponTypeAssignment HeroControls::HeldWeapon() const {
    const Input& input = GetEngine().input;
    const auto isDown = [&](int button) {
        return input.ButtonHeld(button) || input.ButtonPressed(button);
    };
    // The secondary weapon wins when both are held, and it fires even if the click began on the
    // HUD.
    if (isDown(1) || isDown(2)) return WeaponTypeAssignment::Secondary;
    return isDown(0) && mouseFires_ ? WeaponTypeAssignment::Primary : WeaponTypeAssignment::None;
}

void HeroControls::Aim(WeaponTypeAssignment weapon) {
    aimed_ = weapon;
    // The hand needs a held aim before a direction is accepted. If the pointer meets no ground,
    // the weapon is still taken up and the hero keeps the direction he has.
    hero_->StartAim(*this, weapon);
    const auto way = WayToPointer(weapon);
    if (way) hero_->Aim(*this, *way, std::min(way->Magnitude(), hero_->RangeOf(weapon)));
}

// A click on a button of the HUD is no shot.
bool HeroControls::IsOnButton(glm::vec2 pixel) const {
    const Graphic* graphic = GetEngine().ui.Find(pixel);
    // The graphic under the pointer may be only a part of a button, so its parents are searched
    // for the handler, too.
    return graphic && GetComponentInParents<ClickHandler>(graphic->Object(), true);
}

std::optional<FVector> HeroControls::AimOfPointer(const AbilityTemplate& ability) const {
    // Steering implies that there is a hero, whom the lookups below dereference.
    if (GetEngine().input.usesFingers || !IsSteering()) return {};
    for (const auto weapon : {WeaponTypeAssignment::Primary, WeaponTypeAssignment::Secondary}) {
        // Compared by address, so a copy of the template matches no button.
        if (hero_->GetAbility(weapon) != &ability) continue;
        const auto way = WayToPointer(weapon);
        if (!way) return {};
        // A pointer 12 away with a range of 8 gives a way of 8 in the same direction.
        return way->Normalized() * std::min(way->Magnitude(), hero_->RangeOf(weapon));
    }
    return {};
}

// Weapons that hit an area aim at the ground. A shot flies at chest height, so that is where a
// pointer on somebody means him.
std::optional<FVector> HeroControls::WayToPointer(WeaponTypeAssignment weapon) const {
    constexpr float kChest = 1;
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return {};
    const AbilityTemplate* ability = hero_->GetAbility(weapon);
    const bool isArea = ability && ability->aimingType == AimingType::Area;
    const Ray sight = camera->GetView().ThroughScreen(GetEngine().input.MousePosition());
    const auto point = sight.Hit({0, isArea ? 0 : kChest, 0}, {0, 1, 0});
    // A line of sight that does not meet the plane, such as one above the horizon, gives no way at
    // all.
    if (!point) return {};
    return WorldViewUtils::ToVectorXZ(*point) - hero_->Hero()->Positioning->ViewPredictedPosition;
}

}  // namespace grindle
