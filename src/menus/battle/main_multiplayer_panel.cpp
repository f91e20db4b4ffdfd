/*
 * Switches between lists of levels and a list of open rooms, depending on the tab that is pressed.
 * The inherited mode_ is shared by all of it: it selects the tags of the levels, the look of the
 * tabs and the way a row is started. A routine keeps asking for rooms in each mode to update the
 * number on the join tab, but it draws rows only in JoinRoom. There rooms_ records which row
 * belongs to which room, so that rows can be kept from one answer to the next.
 */
#include "menus/battle/main_multiplayer_panel.h"

#include <algorithm>
#include <set>

#include "app/settings/device_settings.h"
#include "engine/container/container.h"
#include "foundation/text/number_text.h"
#include "gameui/root/root_ui.h"
#include "menus/start/game_starting_utils.h"
#include "net/match/contract/match_app.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

// The reference points into the button's UserData and is good only until that is set again. The
// cast throws if something other than a RoomPtr is stored.
const RoomPtr& RoomOf(const ButtonSymbol& button) {
    return std::any_cast<const RoomPtr&>(button.UserData);
}

// Rooms are listed once, though a service may name one twice.
void KeepOneOfEach(std::vector<RoomPtr>& rooms) {
    // The views point into the ids of rooms that stay in the list: a dropped room adds none, as
    // its id is empty or already present. Ids a, b, a and an empty one leave a, b.
    std::set<std::string_view> seen;
    std::erase_if(rooms, [&seen](const RoomPtr& room) {
        return room->id.empty() || !seen.insert(room->id).second;
    });
}

}  // namespace

ButtonSymbol& MainMultiplayerTab::Button() {
    // Found on first use and then kept. The result is dereferenced unchecked, so the tab's object
    // needs a ButtonSymbol.
    if (!button_) button_ = Object().Get<ButtonSymbol>();
    return *button_;
}

void MainMultiplayerTab::OnCreate() {
    SetActiveIfExists(lockedGo, false);
    SetRooster(0);
}

void MainMultiplayerTab::SetRooster(int count) {
    Button().SetText(count > 0 ? AddCommasToInt(count) : "", 1);
}

void MainMultiplayerTab::SetLocked() {
    // Disabled is also the state by which SetMode knows a locked tab and passes over it, so the
    // lock survives changes of mode.
    Button().SetInteractivity(Interactivities::Disabled);
    SetActiveIfExists(lockedGo, true);
}

void MainMultiplayerPanel::Inject(Container& scope) {
    MainLevelsListPanel::Inject(scope);
    scope.Get(device_, app_, matchmaking_, ui_);
}

void MainMultiplayerPanel::OnStart() {
    const auto wire = [this](MainMultiplayerTab* tab, LoginMode mode) {
        if (!tab) return;
        tab->Button().UserData = mode;
        tab->Button().Clicked.Add(Bind<&MainMultiplayerPanel::OnTabClicked>(this));
    };
    wire(tutorialBtn, LoginMode::Unset);
    wire(offlineBtn, LoginMode::Offline);
    wire(createBtn, LoginMode::CreateRoom);
    wire(joinBtn, LoginMode::JoinRoom);
    if (quickMatchBtn) {
        quickMatchBtn->Clicked.Add(Bind<&MainMultiplayerPanel::OnQuickMatchClicked>(this));
    }
    // Comes after the wiring, because SetMode casts the UserData of the tabs and would throw on an
    // empty one. It comes before the base start, which prints the levels of the mode that is set
    // here.
    Refresh();
    MainLevelsListPanel::OnStart();
}

void MainMultiplayerPanel::OnEnable() {
    if (started_) Refresh();
    MainLevelsListPanel::OnEnable();
}

// The tabs are told in any case which of them is open.
void MainMultiplayerPanel::Refresh() {
    // SetMode returns early when the mode is unchanged. Going through Unset makes sure that the
    // second call does its work even if CreateRoom was open already.
    SetMode(LoginMode::Unset);
    SetMode(LoginMode::CreateRoom);
    if (!app_->Services().multiplayerUrl.empty()) {
        StartRoutine(RefreshRooms());
    } else if (joinBtn) {
        joinBtn->SetLocked();
    }
}

uint32_t MainMultiplayerPanel::TagId() const {
    return mode_ == LoginMode::Unset ? GameStartingUtils::kLessonTag : GameStartingUtils::kMatchTag;
}

uint32_t MainMultiplayerPanel::SecondaryTagId() const {
    const bool isWanted = mode_ != LoginMode::Unset && device_->DebugMode.Get();
    return isWanted ? GameStartingUtils::kDeveloperTag : 0;
}

bool MainMultiplayerPanel::SetMode(LoginMode mode) {
    if (mode == mode_) return false;
    mode_ = mode;
    // Only the records go here. The row objects are destroyed by the ClearList that callers run
    // afterwards, directly or by printing levels; a record kept beyond that would point to a
    // destroyed row.
    rooms_.clear();  // the list is another one now
    for (MainMultiplayerTab* tab : {tutorialBtn, offlineBtn, createBtn, joinBtn}) {
        if (!tab || tab->Button().Interactivity() == Interactivities::Disabled) continue;
        const bool isOpen = std::any_cast<LoginMode>(tab->Button().UserData) == mode;
        tab->Button().SetInteractivity(isOpen ? Interactivities::DisabledInteractable
                                              : Interactivities::Enabled);
    }
    SetActiveIfExists(quickMatchArea, mode != LoginMode::Unset);
    SetActiveIfExists(unreachableDisplay, false);
    return true;
}

void MainMultiplayerPanel::OnTabClicked(ButtonSymbol& button) {
    const auto mode = std::any_cast<LoginMode>(button.UserData);
    if (!SetMode(mode)) return;
    if (mode != LoginMode::JoinRoom) return PrintListOfLevels();
    // Nothing is asked for here: the routine fills the list with its next answer, and the waiting
    // display stands until then.
    ClearList();
    ShowAnswer(RoomsAnswer::Awaited);
}

void MainMultiplayerPanel::OnQuickMatchClicked(ButtonSymbol&) {
    gameStarter_->StartQuickPlay();
}

// --- Rooms

Routine MainMultiplayerPanel::RefreshRooms() {
    while (true) {
        co_await NextFrame{};
        while (ui_->Transitions().Transitioning()) co_await NextFrame{};
        const std::shared_ptr<const MultiplayerRoomsResult> result = matchmaking_->GetRooms();
        co_await result;
        if (joinBtn) joinBtn->SetRooster(static_cast<int>(result->rooms.size()));
        // The mode is read after the wait, so an answer that arrives when the player has moved to
        // another tab does not draw rooms over the levels.
        if (mode_ == LoginMode::JoinRoom) PrintListOfRooms(*result);
        // The pause begins once the answer is there, so a slow service never has two requests of
        // this loop open at once.
        co_await RealSeconds{1};
    }
}

// The row of a room stays as long as the room does, or whoever presses it when the list is new
// would miss.
void MainMultiplayerPanel::PrintListOfRooms(const MultiplayerRoomsResult& result) {
    if (!listContainer || !listBtnPrototype) return;
    std::vector<RoomPtr> rooms;
    // Any other answer leaves the vector empty, which removes all rows below.
    if (result.answer == RoomsAnswer::Here) rooms = result.rooms;
    KeepOneOfEach(rooms);
    // Rows of rooms that are gone are removed first, then the missing ones are put in. With rows
    // a, b, c and an answer of a, c, d, row b is destroyed, a and c are kept, and d is inserted at
    // place 2.
    std::erase_if(rooms_, [&rooms](const RoomRow& row) {
        const bool isOpen =
            std::ranges::any_of(rooms, [&](const RoomPtr& room) { return room->id == row.room; });
        if (!isOpen) row.button->Object().DestroyNow();
        return !isOpen;
    });
    for (size_t i = 0; i < rooms.size(); ++i) PrintRoom(rooms[i], i);
    ShowAnswer(result.answer);
}

void MainMultiplayerPanel::PrintRoom(const RoomPtr& room, size_t place) {
    auto row = std::ranges::find(rooms_, room->id, &RoomRow::room);
    if (row == rooms_.end()) {
        // The place cannot lie beyond the end: ids are distinct by now, and the rooms before this
        // one already have their rows.
        row = rooms_.insert(rooms_.begin() + static_cast<ptrdiff_t>(place), {room->id, AddRow()});
        const MainLevelSelectButton& added = *row->button;
        added.Object().SetSiblingIndex(place);
        added.Button->Clicked.Add(Bind<&MainMultiplayerPanel::OnRoomClicked>(this));
        if (added.SpectateButton) {
            added.SpectateButton->Clicked.Add(Bind<&MainMultiplayerPanel::OnSpectateClicked>(this));
        }
    }
    const MainLevelSelectButton& button = *row->button;
    // Set at each answer, for kept rows too, so that a press uses the latest room. The handlers
    // are added only when the row is made, or one press would be handled several times.
    button.Button->UserData = room;
    if (button.SpectateButton) button.SpectateButton->UserData = room;
    button.PopulateExistingRoom(room->setup ? room->setup->level() : nullptr, *room);
}

void MainMultiplayerPanel::ShowAnswer(RoomsAnswer answer) const {
    // Reads rooms_, so the rows must be up to date before the call. When the answer is Here and
    // rows exist, none of the three displays is shown.
    SetActiveIfExists(loadingDisplay, answer == RoomsAnswer::Awaited);
    SetActiveIfExists(emptyDisplay, answer == RoomsAnswer::Here && rooms_.empty());
    SetActiveIfExists(unreachableDisplay, answer == RoomsAnswer::Missing);
}

void MainMultiplayerPanel::OnRoomClicked(ButtonSymbol& button) {
    const RoomPtr room = RoomOf(button);
    GameTypePackage package;
    // A room without a setup is started with an empty package; the room itself is passed in either
    // case.
    if (room->setup)
        package = {.arena = room->setup->arena(), .levelTemplate = room->setup->level()};
    gameStarter_->StartLevelLoader(mode_, package, room);
}

void MainMultiplayerPanel::OnSpectateClicked(ButtonSymbol& button) {
    gameStarter_->StartLevelLoader(LoginMode::Spectate, {}, RoomOf(button));
}

}  // namespace grindle
