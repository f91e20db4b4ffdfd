/*
 * Builds the touch buttons of the present hero and feeds them the fingers of each frame. When the
 * hero changes, OnUpdate throws the old buttons away and Build makes new ones from the layout in
 * the hero's template, adding a stick and an ultimate where needed. TrackFingers then serves the
 * buttons that already have a finger before it gives new fingers to free ones, and late taps are
 * retried last. Positions come in as pixels, areas are kept in HUD units, and ToGround turns a
 * drag into a way over the ground.
 */
#include "match/controls/touch_controls.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/root/game_config.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "match/hud/hud_page.h"
#include "match/runtime/world_view_utils.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/entity_position.h"

namespace grindle {

namespace {

constexpr const char* kMovement = "movement";
constexpr const char* kUltimate = "ultimate";
constexpr const char* kPlayer = "player";

// Where the configuration says nothing: the left half of the screen is for walking.
const ButtonControlPositionTemplate& DefaultPosition(const std::string& id) {
    // TouchButton keeps a reference to its position, so these defaults are static and outlive the
    // buttons.
    static const auto movement = [] {
        ButtonControlPositionTemplate position;
        position.anchorMaxX = 0.5f;
        position.anchorMaxY = 1;
        return position;
    }();
    static const auto player = [] {
        ButtonControlPositionTemplate position;
        // Equal anchors span no area, so AreaOf takes the size from RadiusOf instead: a size of 2
        // gives a radius of 100, a square of 200 HUD units.
        position.anchorMinX = position.anchorMaxX = 0.5f;
        position.anchorMinY = position.anchorMaxY = 0.5f;
        position.size = 2;
        return position;
    }();
    return id == kMovement ? movement : player;
}

}  // namespace

void TouchControls::Inject(Container& scope) {
    scope.Get(world_);
    actions_ = std::make_unique<HeroActions>(*world_);
}

void TouchControls::OnDestroy() {
    buttons_.clear();
    hero_ = nullptr;
}

void TouchControls::OnUpdate() {
    Entity* hero = actions_->Hero();
    if (hero != hero_) {
        // This is set before Build, because HasUse looks up the gear through hero_.
        hero_ = hero;
        // The buttons go before made_, which owns some of the configurations they refer to.
        buttons_.clear();
        made_.clear();
        if (hero) Build(*hero);
    }
    if (!hero) return;
    static const GeneralTouchControlSettings kDefaults;
    const auto& settings = world_->Setup.Gameplay.touchControlSettings;
    const Screen& screen = GetEngine().stage.screen;
    // The screen's height is kHeight HUD units at any resolution, so twice the pixels in height
    // make twice the pixels per unit.
    TrackFingers({.settings = settings ? *settings : kDefaults,
                  .time = GetEngine().time,
                  .pixelsPerInch = screen.dpi,
                  .pixelsPerUnit = static_cast<float>(screen.size.y) / HudPage::kHeight});
    for (const auto& button : buttons_) button->Retry(GetEngine().time.game);
}

// --- The buttons of a hero

void TouchControls::Build(Entity& hero) {
    static const ButtonsControl kNone;
    const auto& own = hero.CharacterTemplate->buttonsControl;
    // A hero without a layout still gets the stick, and an ultimate if it has a charge for one.
    const ButtonsControl& layout = own ? *own : kNone;
    AddMovement(layout);
    for (const auto& button : layout.buttons) Add(*button, button->position_id);
    if (hero.UltimateCharge) AddUltimate(hero, layout);
}

void TouchControls::AddMovement(const ButtonsControl& layout) {
    const auto moves = [](const auto& button) { return button->movement; };
    if (std::any_of(layout.buttons.begin(), layout.buttons.end(), moves)) return;
    // The configuration lives on the heap, so the reference held by its button stays valid when
    // made_ grows.
    auto& button = *made_.emplace_back(std::make_unique<ButtonControlConfig>());
    button.movement = true;
    Add(button, kMovement);
}

// An ultimate that must be aimed goes where the first weapon would.
void TouchControls::AddUltimate(Entity& hero, const ButtonsControl& layout) {
    auto& button = *made_.emplace_back(std::make_unique<ButtonControlConfig>());
    button.press = WeaponTypeAssignment::StartUltimate;
    const auto aims = [](const auto& other) {
        return other->release != WeaponTypeAssignment::None;
    };
    const auto first = std::find_if(layout.buttons.begin(), layout.buttons.end(), aims);
    // With the same weapon on release, lifting the finger after a drag fires the aim. Where no
    // button of the layout has a release, the ultimate only starts on press.
    if (hero.UltimateCharge->NeedsToAimAfterActivation() && first != layout.buttons.end()) {
        button.release = (*first)->release;
    }
    // Both places share one configuration. They are added last, so ButtonAt finds them before the
    // buttons they overlap.
    Add(button, kPlayer);
    if (world_->Setup.Config.GetBtnControlPositionById(kUltimate)) Add(button, kUltimate);
}

void TouchControls::Add(const ButtonControlConfig& config, const std::string& position) {
    if (!HasUse(config)) {
        Logger::InfoCh("Game",
                       "Control button not shown because no weapon to ability mapping was found.");
        return;
    }
    const auto* place = world_->Setup.Config.GetBtnControlPositionById(position);
    buttons_.push_back(std::make_unique<TouchButton>(
        config, place ? *place : DefaultPosition(position), *actions_));
}

bool TouchControls::HasUse(const ButtonControlConfig& config) const {
    const auto has = [&](WeaponTypeAssignment weapon) {
        // The ultimate is not looked up in the gear, so it counts as usable without an ability
        // there.
        return weapon == WeaponTypeAssignment::StartUltimate ||
               (weapon != WeaponTypeAssignment::None && hero_->Gear->GetBaseWeaponAbility(weapon));
    };
    return config.movement || has(config.press) || has(config.release) || has(config.hold) ||
           has(config.swipe) || has(config.tap);
}

// --- Where they are

float TouchControls::RadiusOf(const ButtonControlPositionTemplate& position) {
    constexpr float kRadius = 50;
    // A size of zero or less counts as 1, which gives the plain radius of 50.
    return kRadius * (position.size > 0 ? position.size : 1);
}

glm::vec2 TouchControls::RestOf(const ButtonControlPositionTemplate& position, glm::vec2 hud) {
    const glm::vec2 anchor(position.visibleAnchorMinX + position.visibleAnchorMaxX,
                           position.visibleAnchorMinY + position.visibleAnchorMaxY);
    // The middle between the anchors, plus an offset in HUD units: anchors 0 and 0.5 on a width of
    // 1000 give 250, and a visibleX of 20 makes it 270.
    return anchor * 0.5f * hud + glm::vec2(position.visibleX, position.visibleY);
}

// One without an area of its own is as large as it looks. The hidden one is where the hero is.
Rect TouchControls::AreaOf(const TouchButton& button, glm::vec2 hud) const {
    constexpr float kHeroHeight = 1;
    const auto& place = button.position;
    const Rect area{glm::vec2(place.anchorMinX, place.anchorMinY) * hud,
                    glm::vec2(place.anchorMaxX, place.anchorMaxY) * hud};
    // Anchors that span something decide alone; size and offset are not used then.
    if (area.min != area.max) return area;
    const glm::vec2 size(RadiusOf(place) * 2);
    if (place.visible) return Rect::Around(area.min + glm::vec2(place.x, place.y), size);
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return {};
    const View view = camera->GetView();
    glm::vec3 hero = WorldViewUtils::ToVector3XZ(hero_->Positioning->ViewPredictedPosition);
    hero.y = kHeroHeight;
    // The camera gives pixels, while areas are compared in HUD units.
    const float scale = hud.y / view.Screen().y;
    return Rect::Around(glm::vec2(view.ToScreen(hero)) * scale, size);
}

TouchButton* TouchControls::ButtonAt(glm::vec2 point, const TouchScale& scale) const {
    const glm::vec2 hud = glm::vec2(GetEngine().stage.screen.size) / scale.pixelsPerUnit;
    // Searched from the back, so that of overlapping buttons the one on top gets the finger.
    for (auto button = buttons_.rbegin(); button != buttons_.rend(); ++button) {
        if (AreaOf(**button, hud).Contains(point / scale.pixelsPerUnit)) return button->get();
    }
    return nullptr;
}

// --- Fingers

void TouchControls::TrackFingers(const TouchScale& scale) {
    const auto toGround = [this](glm::vec2 drag) { return ToGround(drag); };
    const auto touches = GetEngine().input.Touches();
    // These come before the new fingers, so a button whose finger was just lifted can take another
    // in the same frame.
    for (const auto& button : buttons_) {
        if (!button->Finger()) continue;
        const auto holds = [&](const auto& touch) { return touch.pointer == button->Finger(); };
        const auto touch = std::find_if(touches.begin(), touches.end(), holds);
        // A finger that is no longer listed was lifted. Up needs no point, as the button remembers
        // its last ones.
        if (touch == touches.end()) {
            button->Up(scale, toGround);
        } else {
            button->Track(touch->position, scale, toGround);
        }
    }
    std::vector<int> fingers;
    for (const Input::Touch& touch : touches) {
        fingers.push_back(touch.pointer);
        // Only a finger that has just come down can take a button; one that slides onto a button
        // later does not press it.
        if (std::find(fingers_.begin(), fingers_.end(), touch.pointer) != fingers_.end()) continue;
        TouchButton* button = ButtonAt(touch.position, scale);
        // A button that already has a finger ignores a second one, and the buttons beneath it are
        // not tried.
        if (button && !button->Finger()) {
            button->Down(touch.pointer, touch.position, scale, toGround);
        }
    }
    fingers_ = std::move(fingers);
}

// As if the finger had moved from the middle of the screen: an equal way anywhere on the screen is
// the same way over the ground.
FVector TouchControls::ToGround(glm::vec2 drag) const {
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return {};
    const View view = camera->GetView();
    const glm::vec2 middle = glm::floor(view.Screen() / 2.0f);
    const auto from = view.ThroughScreen(middle).Hit({0, 0, 0}, {0, 1, 0});
    const auto to = view.ThroughScreen(middle + drag).Hit({0, 0, 0}, {0, 1, 0});
    // When either ray misses the ground there is no way to give. The empty vector makes Drag leave
    // aim and movement as they were.
    return from && to ? WorldViewUtils::ToVectorXZ(*to - *from) : FVector();
}

}  // namespace grindle
