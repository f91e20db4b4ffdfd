#include "menus/battle/main_level_select_button.h"

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/levels.h"
#include "engine/container/container.h"
#include "foundation/text/char_array.h"
#include "foundation/text/markup.h"
#include "gameui/arenas/level_panel_ui.h"
#include "net/match/contract/multiplayer_room.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

// The texts of a row, by their places in its symbol.
constexpr size_t kName = 0;
constexpr size_t kDetails = 1;
constexpr size_t kSize = 2;

std::string NameOf(const LevelTemplate& level) {
    return level.name.empty() ? level.id : level.name;
}

}  // namespace

void MainLevelSelectButton::OnCreate() {
    if (!Button) Button = Object().Get<ButtonSymbol>();
    icon_ = Object().Get<ImageSymbol>();
    SetActiveIfExists(oldHolder, false);
    SetActiveIfExists(newHolder, false);
}

void MainLevelSelectButton::Inject(Container& scope) {
    scope.Get(assets_);
}

void MainLevelSelectButton::PopulateCommon(const LevelTemplate& level,
                                           std::string_view name) const {
    Button->SetText(name, kName);
    Button->SetText(level.description, kDetails);
    Button->SetText(LevelPanelUi::PopulateSizeString(level, CharArray::CleanShared()).View(),
                    kSize);
    SetActiveIfExists(icon_ ? icon_->Image() : nullptr, level.typeIcon() != nullptr);
    if (icon_ && level.typeIcon()) icon_->SetIcon(assets_->Load<Sprite>(level.typeIcon()));
}

void MainLevelSelectButton::Populate(const LevelTemplate& level, std::string_view lockedStr,
                                     bool hasPlayed) const {
    PopulateCommon(level, NameOf(level));
    if (!lockedStr.empty()) {
        Button->SetInteractivity(Interactivities::Disabled);
        return Button->SetText(lockedStr, kDetails);
    }
    Button->SetInteractivity(Interactivities::Enabled);
    SetActiveIfExists(oldHolder, showNewOld && hasPlayed);
    SetActiveIfExists(newHolder, showNewOld && !hasPlayed);
}

// Rooms have the name that their founder gave them, where the service has names.
void MainLevelSelectButton::PopulateExistingRoom(const LevelTemplate* level,
                                                 const MultiplayerRoom& room) const {
    const std::string players = " (" + std::to_string(room.playerCount) + ") ";
    if (level) {
        const std::string& name = room.name.empty() ? room.id : room.name;
        PopulateCommon(*level, EscapeMarkup(name) + " - " + NameOf(*level) + players);
    } else {
        Button->SetText(EscapeMarkup(room.id) + players, kName);
        SetActiveIfExists(icon_ ? icon_->Image() : nullptr, false);
    }
}

}  // namespace grindle
