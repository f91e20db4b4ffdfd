/*
 * Leads the user from a first look at the heroes to the answer of the match. StartChooseSequence
 * fills the hero buttons, sets up the stage and makes a first selection; it needs what Inject has
 * fetched. Every later change goes through Select, which brings buttons, stage, portrait and
 * weapon list in line with selected_. SendSelected hands that hero to the callback and locks the
 * menu with waiting_ until the response comes: a refusal unlocks it, an acceptance leads to
 * CloseAnimated. The closing tells kChosen once, whichever way the menu goes.
 */
#include "match/hud/choose_class/in_game_choose_class_menu.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "app/signals/screen_changed_signal.h"
#include "config/gameplay/entities.h"
#include "config/root/game_config.h"
#include "config/root/game_config_cache.h"
#include "config/rules/cards.h"
#include "config/rules/ui_measures.h"
#include "foundation/math/fixed_math.h"
#include "foundation/text/qz_lang.h"
#include "gameui/heroes/class_info_ability_list_element.h"
#include "match/runtime/hero_numbers.h"
#include "match/runtime/match_signals.h"
#include "meta/economy/player_character_cards.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_view.h"

namespace grindle {

void InGameChooseClassMenu::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(assets_, gameConfig_, world_, screenChanged_);
    scope.Find(user_);
    // Listeners hear this before any button or stage exists. TellChosen sends the counterpart.
    screenChanged_->Dispatch({kChoosing});
}

void InGameChooseClassMenu::OnWake() {
    HideIfParented(buttonPrototype);
    HideIfParented(subButtonPrototype);
    SetActiveIfExists(infoPanel, false);
    SetActiveIfExists(cardDetailUi, false);
    SetActiveIfExists(gameInProgressGo, false);
    if (selectButton)
        selectButton->Clicked.Add(Bind<&InGameChooseClassMenu::OnSelectClicked>(this));
    if (exitButton) exitButton->Clicked.Add(Bind<&InGameChooseClassMenu::OnExitClicked>(this));
    if (infoButton) infoButton->Clicked.Add(Bind<&InGameChooseClassMenu::OnInfoClicked>(this));
}

void InGameChooseClassMenu::StartChooseSequence(Callback callback) {
    callback_ = std::move(callback);
    world_->Players->UserIsChangingClass = true;
    // A user with a hero gets the exit button even where the match may not be left, because Exit
    // then only closes the menu.
    const bool mayLeave = world_->Setup.CanExitMatch() || world_->Players->UserEntity();
    SetActiveIfExists(exitButton, mayLeave);
    // Buttons and stage have to exist before the first Select, which marks the hero's button and
    // gives the stage its template.
    PopulateButtons();
    stage_ = assets_->InstantiateInjected(StagePrototype(), &scope_->Get<WorldView>().Object());
    if (const CharacterTO* first = FirstSelection()) Select(*first);
}

const InGameChooseClassPoses* InGameChooseClassMenu::StagePrototype() const {
    // Without a prototype for small teams, the general stage serves them too.
    const bool isSmall = world_->Rules->PlayersPerTeam() <= 3 && characterPoses3CharsPrototype;
    return isSmall ? characterPoses3CharsPrototype : characterPosesPrototype;
}

// The hero whom the user plays, or played last; else somebody who is free.
const CharacterTO* InGameChooseClassMenu::FirstSelection() const {
    const WorldPlayer& user = *world_->Players->User();
    if (user.HasActiveEntity() && user.SpawnedHeroTO) return user.SpawnedHeroTO;
    if (user.DiedHeroTO) return user.DiedHeroTO;
    const auto free =
        world_->Players->FindAvailableCardChoices(user, world_->Setup.DevMode(), false);
    if (free.empty()) return nullptr;
    const int chosen = GetEngine().chance.Range(0, static_cast<int>(free.size()));
    return free[static_cast<size_t>(chosen)];
}

// --- Buttons

const CharacterTO* InGameChooseClassMenu::CharacterOf(const CharacterCardTemplate& card) {
    for (const auto& owned : world_->Players->User()->OwnedCharacters()) {
        if (owned->card->template_() == &card) return owned.Get();
    }
    const auto& general = InGameUiOf(gameConfig_->Data());
    if (general.hideMissingCardsInGame) return nullptr;
    // A missing card is made up once and kept in notOwned_, so asking for it again finds the same
    // entry.
    const auto known = std::ranges::find_if(
        notOwned_, [&](const auto& each) { return each->card->template_() == &card; });
    if (known != notOwned_.end()) return known->Get();
    CharacterTO missing;
    missing.card.Make().SetTemplate_(&card);
    // Level 0 is what marks the card as not owned: the items and FindOwned both test for a level
    // above 0.
    missing.card->level = 0;
    return notOwned_.emplace_back(std::move(missing)).Get();
}

const CharacterTO* InGameChooseClassMenu::FindOwned(const EntityTemplate* hero) const {
    const auto& all = world_->Players->User()->OwnedCharacters();
    const auto found = std::ranges::find_if(all, [&](const auto& each) {
        return each->card->level > 0 && GetEntity(each.Get()) == hero;
    });
    return found == all.end() ? nullptr : found->Get();
}

const CharacterCardTemplate* InGameChooseClassMenu::FirstCardOf(const EntityTemplate* hero) const {
    const auto& cards = gameConfig_->Cache().AllCharacterCards;
    return *std::ranges::find(cards, hero, &CharacterCardTemplate::entity);
}

// Each hero has a button, with the weapon that he has chosen for him, or the last one that he owns.
void InGameChooseClassMenu::PopulateButtons() {
    for (const EntityTemplate* hero : HeroesByNumber(*world_, *gameConfig_)) {
        const CharacterTO* character = FindUsersHero(*world_, *gameConfig_, user_, *hero);
        if (!character) character = CharacterOf(*FirstCardOf(hero));
        // The number is the place in heroButtons_ plus one, matching OnStruck: the third hero
        // shows "3" and is found at index 2. It is left out where fingers are used.
        const std::string key = std::to_string(heroButtons_.size() + 1) + "  ";
        const std::string name = (GetEngine().input.usesFingers ? "" : key) + hero->name;
        heroButtons_.push_back(&AddItem(*buttonPrototype, *buttonsContainer, *character, name));
    }
}

InGameChooseClassMenuItem& InGameChooseClassMenu::AddItem(
    const InGameChooseClassMenuItem& prototype, SceneObject& container,
    const CharacterTO& character, std::string_view name) {
    auto& item = *assets_->InstantiateInjected(&prototype, &container);
    // OnWake may have hidden the prototype, so the copy is switched on explicitly.
    item.Object().SetActive(true);
    // The item keeps this function and reads heroesUsed_ through it at each call, so it follows
    // the counts that OnUpdate renews.
    item.Populate(character, name,
                  [this](const EntityTemplate* hero) { return GetHeroUsedCount(hero); });
    item.Clicked.Add(Bind<&InGameChooseClassMenu::OnItemClicked>(this));
    return item;
}

// A hero absent from the map counts as unused, which also holds for all heroes before the first
// OnUpdate.
int InGameChooseClassMenu::GetHeroUsedCount(const EntityTemplate* hero) const {
    const auto found = heroesUsed_.find(hero);
    return found == heroesUsed_.end() ? 0 : found->second;
}

void InGameChooseClassMenu::PopulateWeapons() {
    if (!subButtonPrototype || !subButtonsContainer) return;
    // The list is emptied before the old buttons go, so it never holds one that is being
    // destroyed.
    for (auto* old : std::exchange(weaponButtons_, {})) old->Object().Destroy();
    FixedNumber power;
    for (const CharacterCardTemplate* card : gameConfig_->Cache().AllCharacterCards) {
        if (card->entity() != GetEntity(selected_)) continue;
        // The shown weapon takes selected_ itself instead of looking it up again. SendSelected and
        // ShowStatus find its button by comparing this very pointer.
        const bool isShown = selected_->card->template_() == card;
        const CharacterTO* character = isShown ? selected_ : CharacterOf(*card);
        if (!character) continue;
        auto& item = AddItem(*subButtonPrototype, *subButtonsContainer, *character, card->name);
        item.SetSelected(isShown);
        if (isShown) power = item.CardPower();
        weaponButtons_.push_back(&item);
    }
    // A second pass is needed, since cards that come before the shown one are added while its
    // power is still unknown.
    for (const auto* item : weaponButtons_) item->UpdateAgainstPower(power);
}

// --- Choosing

// The button of a hero shows the weapon that is looked at. One that the user does not own is
// forgotten when he looks at another hero.
void InGameChooseClassMenu::Select(const CharacterTO& character) {
    // The hero that was sent has to stay selected until the match has answered.
    if (waiting_) return;
    selected_ = &character;
    for (auto* button : heroButtons_) {
        const EntityTemplate* hero = GetEntity(button->CharTO());
        const bool isHis = hero == GetEntity(&character);
        // Null leaves a button as it is. If hero A shows a weapon that is not owned and the user
        // turns to B, A's button goes back to an owned weapon, or keeps the present one if he owns
        // none for A.
        const CharacterTO* shown = isHis               ? &character
                                   : button->IsOwned() ? nullptr
                                                       : FindOwned(hero);
        if (shown) button->SetCharacter(*shown);
        button->SetSelected(isHis);
    }
    if (stage_) stage_->SelectedTemplate = &character;
    if (portrait) portrait->Populate(*GetEntity(&character), false);
    PopulateWeapons();
    if (showsInfo_) ShowAbilities();
}

void InGameChooseClassMenu::OnItemClicked(InGameChooseClassMenuItem& item) {
    if (waiting_) return;
    Select(*item.CharTO());
    if (item.IsAvailable()) PostVoice(GetEntity(selected_)->entityClass()->voSelectHighlight);
}

void InGameChooseClassMenu::PostVoice(const std::string& line) const {
    // Entities that are not characters have no voice here; the cast gives null and nothing is
    // played.
    const auto* hero = dynamic_cast<const CharacterEntityTemplate*>(GetEntity(selected_));
    if (hero && !hero->voiceOverName.empty() && !line.empty()) {
        GetEngine().audio.PostSwitch(hero->voiceOverName, line);
    }
}

void InGameChooseClassMenu::SendSelected() {
    // The selected hero can only be sent while one of the weapon buttons shows him; without such
    // buttons nothing is sent.
    const auto shown = std::ranges::find_if(
        weaponButtons_, [&](const auto* each) { return each->CharTO() == selected_; });
    if (waiting_ || isClosing_ || !selected_ || shown == weaponButtons_.end()) return;
    if (!(*shown)->IsAvailable() && !world_->Setup.DevMode()) return;
    // Set before the callback, because the answer may come while the callback still runs.
    // OnSelectionResponse would ignore it if the menu were not waiting yet.
    waiting_ = true;
    // The profile takes the choice before the match answers. Missing cards are kept out of it, as
    // developers can get this far with them.
    if (user_ && (*shown)->IsOwned()) {
        user_->Profile.CharacterCards.SetCardSelected(*selected_->card->template_());
        user_->MarkDirty();
    }
    PostVoice(GetEntity(selected_)->entityClass()->voSelectLockedSelf);
    // The answer may come after the menu is gone, so the response holds it only weakly.
    callback_(*selected_, [menu = Weak(this)](bool accepted) {
        if (menu) menu->OnSelectionResponse(accepted);
    });
}

void InGameChooseClassMenu::OnSelectionResponse(bool accepted) {
    // Only the first answer to a request counts, since it clears waiting_. A refusal does no more
    // than that, and the user can choose again.
    if (std::exchange(waiting_, false) && accepted) CloseAnimated();
}

// A user who has a hero already keeps him.
void InGameChooseClassMenu::Exit() {
    if (world_->Players->UserEntity()) return CloseAnimated();
    // Without a hero the menu stays open here and only the signal goes out.
    scope_->Get<ExitLevelConfirmationSignal>().Dispatch();
}

void InGameChooseClassMenu::CloseAnimated() {
    if (std::exchange(isClosing_, true)) return;
    // With no stage there is nothing to animate; OnDestroy then tells that the choice is over.
    if (!stage_) return Object().Destroy();
    stage_->StartEnd();
    // Letting go of the stage keeps OnDestroy from destroying it in the middle of its ending, and
    // OnDrag from turning it.
    stage_ = nullptr;
    StartRoutine(FadeOut());
}

// The arena is as it was by the time the camera is back.
Routine InGameChooseClassMenu::FadeOut() {
    const auto& looks = WorldspaceUiOf(gameConfig_->Data());
    // The fade is triggered before the delay. kChosen goes out after the delay, while the menu
    // itself also waits for the fade, if there is one.
    const std::shared_ptr<const Waitable> fade =
        fadeOutAnimation ? fadeOutAnimation->OnTriggerSequence() : nullptr;
    co_await Seconds{looks.chooseClassTogglerDelay};
    TellChosen();
    if (fade) co_await fade;
    Object().Destroy();
}

void InGameChooseClassMenu::OnDestroy() {
    // A stage is still held only if the menu goes without CloseAnimated.
    if (stage_) stage_->Object().Destroy();
    // Without world_ the menu was never injected, so there is no signal to send either.
    if (!world_) return;
    world_->Players->UserIsChangingClass = false;
    TellChosen();
}

void InGameChooseClassMenu::TellChosen() {
    // FadeOut and OnDestroy both come here; the flag lets only the first of them through.
    if (!std::exchange(toldChosen_, true)) screenChanged_->Dispatch({kChosen});
}

// --- Each picture

void InGameChooseClassMenu::OnUpdate() {
    const WorldPlayer* user = world_->Players->User();
    if (!user || !selected_ || isClosing_) return;
    heroesUsed_ = world_->Players->GetHeroesUsedCounts(user->Team, user);
    ShowStatus();
}

// A user who has no hero yet can only leave the match. Numbers count again as soon as the menu
// goes.
bool InGameChooseClassMenu::Owns(Key key) const {
    // Enter and Escape still belong to the closing menu, and OnStruck drops them, so a second
    // press does nothing.
    if (isClosing_ && key != Key::Enter && key != Key::Escape) return false;
    return key != Key::Escape || world_->Players->UserEntity();
}

void InGameChooseClassMenu::OnStruck(Key key) {
    if (isClosing_) return;
    if (key == Key::Escape) return Exit();
    if (key != Key::Enter) {
        // The subtraction is unsigned: a key below Digit1 wraps to a huge number and fails the
        // range check like one that is too high. Digit3 gives 2, the third button.
        const size_t number = static_cast<size_t>(key) - static_cast<size_t>(Key::Digit1);
        if (number >= heroButtons_.size()) return;
        Select(*heroButtons_[number]->CharTO());
    }
    SendSelected();
}

void InGameChooseClassMenu::ShowStatus() const {
    const auto shown = std::ranges::find_if(
        weaponButtons_, [&](const auto* each) { return each->CharTO() == selected_; });
    const bool isFree = shown != weaponButtons_.end() && (*shown)->IsAvailable();
    if (selectButton) {
        // While waiting, the button keeps its usual text even if the hero is taken meanwhile. The
        // test for the end also guards the access to shown in the next statement.
        const bool mayChoose = waiting_ || isFree || shown == weaponButtons_.end();
        selectButton->SetText(
            QZLang::Tran(mayChoose ? "choose-select" : (*shown)->GetAvailableMessage()));
        // Developers may have any hero.
        const bool mayTry = !waiting_ && world_->Setup.DevMode();
        // DisabledInteractable still takes clicks, which lets developers send a hero who is not
        // free; SendSelected makes the same exception.
        selectButton->SetInteractivity(isFree && !waiting_ ? Interactivities::Enabled
                                       : mayTry            ? Interactivities::DisabledInteractable
                                                           : Interactivities::Disabled);
    }
    if (!respawnIn) return;
    const auto seconds = [](FixedNumber time) {
        // Rounded up, so 4.2 seconds read as 5, and a countdown shows 1 until its time is over.
        return Replacements{{"seconds", std::to_string(FixedMath::Ceiling(time).IntValue())}};
    };
    const FixedNumber sinceStart = world_->Rules->TimeSinceStart();
    const FixedNumber toRespawn = world_->Players->User()->HeroSecondsToRespawn;
    // The match runs and no respawn is pending, yet the user has no hero.
    const bool isMissed = sinceStart > 0 && toRespawn <= 0 && !world_->Players->UserEntity();
    const bool isAlone = world_->Players->ActivePlayers().size() <= 1;
    SetActiveIfExists(gameInProgressGo, isMissed && !isAlone && world_->Rules->EndTime() > 0);
    // Time is negative before the start, hence the minus: -3.5 is shown as 4. This case goes
    // before a pending respawn.
    if (sinceStart <= 0) {
        respawnIn->SetText(QZLang::Tran("choose-starting-in", seconds(-sinceStart)));
    } else if (toRespawn > 0) {
        respawnIn->SetText(QZLang::Tran("hud-spawning-in", seconds(toRespawn)));
    } else if (world_->Setup.HasTimeLimit()) {
        const Replacements left{{"time", std::string(world_->Rules->GetTimeForDisplay())}};
        respawnIn->SetText(QZLang::Tran("choose-in-progress", left));
    } else {
        respawnIn->SetText("");
    }
}

// --- The stage

void InGameChooseClassMenu::OnDrag(const PointerEvent& event) {
    if (stage_) stage_->SetCameraPan(stage_->CameraPan() + event.moved.x);
}

void InGameChooseClassMenu::OnInfoClicked(ButtonSymbol&) {
    // ShowAbilities reads selected_ unchecked, so the info view needs a selection as well as a
    // stage.
    if (!stage_ || !selected_) return;
    showsInfo_ = !showsInfo_;
    SetActiveIfExists(infoPanel, showsInfo_);
    SetActiveIfExists(cardDetailUi, showsInfo_);
    if (!showsInfo_) return stage_->ExitInfoPose();
    stage_->GotoInfoPose();
    ShowAbilities();
}

void InGameChooseClassMenu::ShowAbilities() const {
    auto* list = infoPanel ? infoPanel->Get<ClassInfoAbilityListElement>() : nullptr;
    if (list) list->Populate(GetEntity(selected_));
    if (cardDetailUi) cardDetailUi->Populate(*selected_->card);
}

}  // namespace grindle
