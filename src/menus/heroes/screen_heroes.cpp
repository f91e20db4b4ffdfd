/*
 * Lists the visible heroes, gives each a place and a button, and lets the buttons fly there from
 * the middle while a counter runs up. AddHeroes leads through this in a fixed order: places are
 * made and laid out first, because the flight takes its goal from where a button stands. A press
 * on a hero, or launch data that names one, is passed on to the hero's own place in the menu.
 */
#include "menus/heroes/screen_heroes.h"

#include <algorithm>
#include <any>
#include <utility>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "app/settings/device_settings.h"
#include "config/gameplay/entities.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "engine/tweens/path.h"
#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas_group.h"
#include "foundation/text/number_text.h"
#include "gameui/guidance/tutorial_lightbox.h"
#include "menus/start/game_starting_utils.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

std::vector<const EntityTemplate*> FindHeroes(const GameConfigCache& config, bool isDevMode) {
    std::vector<const EntityTemplate*> heroes;
    for (const EntityTemplate* entity : config.EntitiesSorted) {
        if (GameConfigCache::IsCharacterVisible(entity, isDevMode)) heroes.push_back(entity);
    }
    // Heroes with equal ordering keep the order of EntitiesSorted, because the sort is stable.
    std::ranges::stable_sort(heroes, {}, &EntityTemplate::heroScreenOrdering);
    return heroes;
}

}  // namespace

void ScreenHeroes::OnWake() {
    ScreenBase::OnWake();
    HideIfParented(buttonPrototype);
}

void ScreenHeroes::Inject(Container& scope) {
    ScreenBase::Inject(scope);
    scope.Get(assets_, user_, device_, starter_, gotoTab_, lightboxes_);
}

void ScreenHeroes::SetCustomScreenLaunchData(const ScreenLaunchData& data) {
    if (std::holds_alternative<const EntityTemplate*>(data))
        gotoTab_->Dispatch(MenuPlace::Hero, data);
}

void ScreenHeroes::OnStart() {
    if (trainingBtn) trainingBtn->Clicked.Add(Bind<&ScreenHeroes::OnTrainingClicked>(this));
    if (runesBtn) runesBtn->Clicked.Add(Bind<&ScreenHeroes::OnRunesClicked>(this));
    // The hero's dialog is loaded ahead, and then opens without waiting for the disk.
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    assets_->LoadAsyncWithCaching(dialogs.heroDialog(), [](const LoadedAsset&) {});
    AddHeroes();
}

// Heroes come with the game's data, so there may be more than the screen was drawn for.
void ScreenHeroes::MakePlaces(size_t count) const {
    // The first drawn place serves as the pattern: with 6 drawn and 9 heroes, 3 copies are added.
    // With none drawn there is nothing to copy, and no hero gets a button.
    const size_t drawn = entityPositionsContainer->Children().size();
    if (drawn == 0) return;
    const SceneObject& place = *entityPositionsContainer->Children().front();
    for (size_t i = drawn; i < count; ++i) GetEngine().Instantiate(place, entityPositionsContainer);
    // Laid out right away, since FlyIn reads the positions before this frame is over.
    if (auto* rect = entityPositionsContainer->Get<UiRect>()) GetEngine().ui.layout.Now(*rect);
}

void ScreenHeroes::AddHeroes() {
    if (!buttonPrototype || !entityPositionsContainer) return;
    const auto heroes = FindHeroes(gameConfig_->Cache(), device_->DebugMode.Get());
    MakePlaces(heroes.size());
    const auto slots = entityPositionsContainer->Children();
    const size_t count = std::min(heroes.size(), slots.size());
    int owned = 0;
    for (size_t i = 0; i < count; ++i) {
        auto* button = assets_->InstantiateInjected(buttonPrototype, slots[i]);
        button->Object().SetActive(true);
        button->Populate(*heroes[i]);
        button->UserData = heroes[i];
        button->Clicked.Add(Bind<&ScreenHeroes::OnHeroClicked>(this));
        if (button->Owned) ++owned;
        // The last button starts first: with 5 buttons and a delay of 0.1, the first one waits 0.4
        // seconds and the last one not at all.
        const auto delay = static_cast<float>(count - 1 - i) * heroRevealDelaySecs;
        // Without a reveal time the buttons simply stand in their places from the start.
        if (heroRevealSecs > 0) FlyIn(button->Object(), delay);
        lightboxes_->TryShow("hero-" + heroes[i]->idLabel, *button);
    }
    ShowCount(owned, static_cast<int>(heroes.size()));
}

// A card flies in from the middle along a curve, growing and turning on the way.
void ScreenHeroes::FlyIn(SceneObject& button, float delay) const {
    const SceneObject& origin = centerContainer ? *centerContainer : Object();
    // The goal has to be read before the button is moved to the middle. Both ends are local
    // positions, so they can be mixed in the curve.
    const glm::vec3 target = button.transform.Local().position;
    button.transform.SetPosition(origin.transform.Position());
    const glm::vec3 start = button.transform.Local().position;
    // The middle point lies three quarters along, with its height drawn halfway to the goal. From
    // (0, 0) to (100, 200) that gives (75, 150) and then (75, 175).
    glm::vec3 between = start + (target - start) * 0.75f;
    between.y = (between.y + target.y) / 2;

    Tweens& tweens = GetEngine().tweens;
    const double seconds = heroRevealSecs;
    const auto move = Along(PlaceOf(button), {start, between, target});
    const TweenPtr flight = tweens.Start(FromTo(move, 0, 1, {.seconds = seconds, .delay = delay}));
    // Read before the button shrinks to half, otherwise it would grow back only to that half.
    const glm::vec3 size = button.transform.Local().scale;
    button.transform.SetLocalScale(glm::vec3(0.5f));
    tweens.Start(To(ScaleOf(button), size,
                    {.seconds = seconds * 1.2, .delay = delay, .ease = Ease::OutBack}));
    // Until its turn comes, a card waits in the middle, tilted and unseen.
    const glm::vec3 tilt(0, 0, target.x < start.x ? -20 : 20);
    const auto angles = AnglesOf(button);
    angles.set(tilt);
    tweens.Start(FromTo(angles, tilt, glm::vec3(0), {.seconds = seconds, .delay = delay}));
    if (auto* group = button.Get<CanvasGroup>()) {
        // The alpha that the button was drawn with is kept as the goal of the fade, and the button
        // is unseen from now on.
        const float shown = std::exchange(group->alpha, 0.0f);
        group->blocksTouches = false;  // touches are meant for what is seen there
        flight->onStart.push_back([group] { group->blocksTouches = true; });
        tweens.Start(To(AlphaOf(*group), shown,
                        {.seconds = seconds, .delay = delay, .ease = Ease::OutSine}));
    }
}

// One number runs from 0 to the total, and the owned part stops at its own limit. With 3 of 10
// owned the text passes "2 / 2" and "3 / 7" and ends at "3 / 10".
void ScreenHeroes::ShowCount(int owned, int total) {
    if (!countTxt) return;
    const Property<int> counter{this, [this] { return counted_; },
                                [this, owned](int value) {
                                    counted_ = value;
                                    countTxt->SetText(AddCommasToInt(std::min(owned, value)) +
                                                      " / " + AddCommasToInt(value));
                                }};
    // Grows with the owned heroes: a reveal of 0.5 seconds, a delay of 0.1 and 3 owned make 0.8
    // seconds.
    const double seconds = heroRevealSecs + static_cast<float>(owned) * heroRevealDelaySecs;
    GetEngine().tweens.Start(FromTo(counter, 0, total, {.seconds = seconds}));
}

void ScreenHeroes::OnHeroClicked(ButtonSymbol& button) {
    // The cast needs the exact pointer type that AddHeroes stored in UserData.
    gotoTab_->Dispatch(MenuPlace::Hero, std::any_cast<const EntityTemplate*>(button.UserData));
}

// The runes lie beside the player's name and picture, where nobody looks for them.
void ScreenHeroes::OnRunesClicked(ButtonSymbol&) {
    gotoTab_->Dispatch(MenuPlace::Profile, {});
}

void ScreenHeroes::OnTrainingClicked(ButtonSymbol&) {
    const LevelTemplate* training = OrDefault(gameConfig_->Data().Settings).trainingLevel();
    // Without a training level in the settings a press does nothing.
    if (training) starter_->StartLevelLoader(LoginMode::CreateRoom, {.levelTemplate = training});
}

}  // namespace grindle
