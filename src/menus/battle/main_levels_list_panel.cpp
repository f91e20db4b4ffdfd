/*
 * Fills a container with one row for each visible level and starts the level whose row is pressed.
 * Subclasses choose the levels through TagId and SecondaryTagId, which are asked again at each
 * print. A row carries its level in the UserData of its button, and the click handler reads it
 * back from there.
 */
#include "menus/battle/main_levels_list_panel.h"

#include "app/assets/game_asset_loader.h"
#include "engine/container/container.h"
#include "menus/start/game_starting_utils.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void MainLevelsListPanel::OnCreate() {
    HideIfParented(listBtnPrototype);
}

void MainLevelsListPanel::Inject(Container& scope) {
    scope.Get(assets_, user_, gameStarter_);
}

void MainLevelsListPanel::OnStart() {
    // OnEnable prints nothing until this is set, so an enable before the start leaves the first
    // print to this method.
    started_ = true;
    PrintListOfLevels();
}

void MainLevelsListPanel::OnEnable() {
    if (started_) PrintListOfLevels();
}

void MainLevelsListPanel::ClearList() {
    DestroyChildren(listContainer, true);
}

MainLevelSelectButton* MainLevelsListPanel::AddRow() {
    auto* row = assets_->InstantiateInjected(listBtnPrototype, listContainer);
    row->Object().SetActive(true);
    return row;
}

void MainLevelsListPanel::PrintListOfLevels() {
    if (!listContainer || !listBtnPrototype) return;
    ClearList();
    const auto levels = gameStarter_->GetAllVisibleLevels(TagId(), SecondaryTagId());
    for (const LevelTemplate* level : levels) {
        const MainLevelSelectButton* row = AddRow();
        row->Populate(*level, "", user_->Profile.PlayedLevels.HavePlayed(level));
        // The type must stay const LevelTemplate*, because the any_cast in OnLevelClicked throws
        // on anything else.
        row->Button->UserData = level;
        row->Button->Clicked.Add(Bind<&MainLevelsListPanel::OnLevelClicked>(this));
        SetActiveIfExists(row->SpectateButton, false);
    }
    SetActiveIfExists(loadingDisplay, false);
    SetActiveIfExists(emptyDisplay, levels.empty());
}

void MainLevelsListPanel::OnLevelClicked(ButtonSymbol& button) {
    const auto* level = std::any_cast<const LevelTemplate*>(button.UserData);
    gameStarter_->StartLevelLoader(mode_, {.levelTemplate = level});
}

uint32_t MainCampaignPanel::TagId() const {
    return GameStartingUtils::kLessonTag;
}

}  // namespace grindle
