// What stands above the scene: a button for each thing that can be done, most of them with a key.
#include <imgui.h>

#include <algorithm>

#include "devtools/console/wendle_c_style.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "devtools/leveleditor/level_editor.h"
#include "devtools/leveleditor/level_editor_root.h"
#include "engine/window/keyboard.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

constexpr float kTurn = 15;  // degrees

// Erases first in either case, so a uid stands in the list at most once. Setting one that is
// already there moves it to the end.
void SetIn(ShapeIds& list, int shape, bool isIn) {
    std::erase(list, shape);
    if (isIn) list.push_back(shape);
}

}  // namespace

// A button, with the key that does the same.
struct LevelEditor::Command {
    std::string text;
    // None makes it a button without a key, which UpdateKeys passes over.
    Key key = Key::None;
    bool withControl = false;
    // Shown as brackets around the text. It is the state at the time the list was made, so the
    // lists are made anew for each use.
    bool isOn = false;
    std::function<void()> action;
};

// Runs at most one command per call: the first that fits ends the search.
void LevelEditor::UpdateKeys() {
    for (const Command& command : Commands()) {
        if (command.key == Key::None || !gui_->Pressed(command.key)) continue;
        // Control has to match both ways. A plain S does not save, and ^Q does not turn; the
        // search then goes on, so another command could use the same letter with the other
        // setting.
        if (command.withControl == gui_->PressedWithControl(command.key)) return command.action();
    }
}

std::vector<LevelEditor::Command> LevelEditor::Commands() {
    constexpr float kTileStep = 0.25f;
    const std::string testCircle = tools_->TestCircle();
    // Filled by position, in the order of the fields of Command: text, key, control, state,
    // action. The test circle shows its present kind in its text, and an empty kind means that it
    // is off.
    return {
        {"Save (^S)", KeyOfLetter('S'), true, false, [this] { Save(); }},
        {"Undo (^Z)", KeyOfLetter('Z'), true, false, [this] { Undo(); }},
        {"Redo (^Y)", KeyOfLetter('Y'), true, false, [this] { Redo(); }},
        {"Turn left (Q)", KeyOfLetter('Q'), false, false, [this] { Turn(-kTurn); }},
        {"Turn right (E)", KeyOfLetter('E'), false, false, [this] { Turn(kTurn); }},
        {"Duplicate (^D)", KeyOfLetter('D'), true, false, [this] { Duplicate(); }},
        {"Delete (Del)", Key::Delete, false, false, [this] { Delete(); }},
        {"Insert point (I)", KeyOfLetter('I'), false, false, [this] { InsertPoint(); }},
        {"Low walls (L)", KeyOfLetter('L'), false, root_->HasLowWalls,
         [this] { ToggleLowWalls(); }},
        {"Path grid (G)", KeyOfLetter('G'), false, tools_->ShowsGrid(),
         [this] { tools_->ToggleGrid(); }},
        {"Path of two clicks (P)", KeyOfLetter('P'), false, tools_->AsksPath(),
         [this] { tools_->TogglePath(); }},
        {"Test circle" + (testCircle.empty() ? "" : ": " + testCircle) + " (T)", KeyOfLetter('T'),
         false, !testCircle.empty(), [this] { tools_->ChangeTestCircle(view_->Focus()); }},
        {"Capsule test (C)", KeyOfLetter('C'), false, tools_->HasCapsule(),
         [this] { tools_->ToggleCapsule(view_->Focus()); }},
        {"Tile -", Key::None, false, false, [this] { ChangeTileSize(-kTileStep); }},
        {"Tile +", Key::None, false, false, [this] { ChangeTileSize(kTileStep); }},
    };
}

// The uses that the selected shape can have in the level, each as a button that switches it on or
// off. Nothing selected, or an object of the tools, gives no buttons.
std::vector<LevelEditor::Command> LevelEditor::Places() {
    const SceneObject* object = selected_.Get();
    auto* shape = object ? object->Get<OldLevelEditorShape>() : nullptr;
    if (!shape || tools_->Owns(object)) return {};
    const int uid = shape->Uid;
    const bool isPlace =
        shape->Layer == PhysicsLayer::Trigger || shape->Layer == PhysicsLayer::TeamArea;
    // Shapes of other layers are offered only while the level uses them, which leaves a way to
    // take that use away.
    if (!isPlace && !root_->IsTriggerUsed(uid)) return {};
    std::vector<Command> commands;
    // The list is a member of the root and is held by reference, so the click changes the level
    // itself. The uid and the state are locals and have to be copied.
    const auto addList = [&](const char* text, ShapeIds& list) {
        const bool isIn = Contains(list, uid);
        commands.push_back({text, Key::None, false, isIn, [this, &list, uid, isIn] {
                                BeginChange();
                                SetIn(list, uid, !isIn);
                            }});
    };
    // For uses that only one shape can have. With 7 in place, a click for shape 12 puts 12 there,
    // and a second click on 12 leaves 0, which means none.
    const auto addOne = [&](const char* text, int& one) {
        commands.push_back({text, Key::None, false, one == uid, [this, &one, uid] {
                                BeginChange();
                                one = one == uid ? 0 : uid;
                            }});
    };
    addList("Team area", root_->TeamAreas);
    // Lines end here: the uses below are points and are offered for circles only.
    if (!dynamic_cast<OldLevelEditorCircle*>(shape)) {
        addOne("Path of the cart", root_->TugOfWarPath);
        return commands;
    }
    addList("Spawn point", root_->TeamSpawnPoints);
    for (const int team : {1, 2}) {
        auto& teams = root_->TeamSpawnPointsByTeamId;
        const auto found = std::ranges::find(teams, team, &TeamSpawnPointByTeamId::teamId);
        const bool isIn = found != teams.end() && Contains(found->spawnPoints, uid);
        commands.push_back({"Spawns team " + std::to_string(team), Key::None, false, isIn,
                            [this, &teams, team, uid, isIn] {
                                BeginChange();
                                // Searched again at the click, not taken from "found" above, since
                                // an iterator would not survive changes to the list in between.
                                auto own =
                                    std::ranges::find(teams, team, &TeamSpawnPointByTeamId::teamId);
                                if (own == teams.end()) own = teams.insert(own, {team, {}});
                                SetIn(own->spawnPoints, uid, !isIn);
                                // Keeps the rule of Forget that no team stays with an empty list:
                                // if team 2 has only 7, switching 7 off removes the whole entry.
                                if (own->spawnPoints.empty()) teams.erase(own);
                            }});
    }
    addList("Power-up", root_->Powerups);
    addList("Control zone", root_->ControlZones);
    addOne("Pose at the end", root_->RoundEndPosePosition);
    return commands;
}

void LevelEditor::DrawCommands(DevGui& gui, const std::vector<Command>& commands) {
    const float cell = 150 * gui.Scale();
    // Has to be at least 1, as the width is divided by it and the row breaks are counted with it.
    const int columns = ColumnsFor(gui.Size().x, cell);
    const float width = gui.Size().x / static_cast<float>(columns);
    const std::function<void()>* clicked = nullptr;
    for (size_t i = 0; i < commands.size(); ++i) {
        // All but the first of a row stay on the line: with four columns, buttons 0, 4 and 8 begin
        // new rows.
        if (i % static_cast<size_t>(columns) > 0) ImGui::SameLine(0, 0);
        const Command& command = commands[i];
        const std::string text = command.isOn ? "[" + command.text + "]" : command.text;
        if (DevButton(gui, text, {width, WendleCStyle::MenuHeight(gui.Scale())})) {
            clicked = &command.action;
        }
    }
    // Runs only after all buttons are drawn, so an action can't change the state in the middle of
    // a row. The pointer leads into "commands", which the caller keeps until this returns.
    if (clicked) (*clicked)();
}

void LevelEditor::DrawGui(DevGui& gui) {
    if (!stage_) return;
    // The sheet, the font and the colours need names: as temporaries they would be gone before the
    // first button is drawn.
    const DevSheet sheet("editor", {0, 0}, {gui.Size().x, 0}, {.fitsHeight = true});
    const DevFont font(gui, WendleCStyle::MenuFont(gui.Scale()));
    const WendleCMenuColours colours;
    DrawCommands(gui, Commands());
    // Asked for only after the row above has run its click, so these buttons fit whatever is
    // selected by then.
    DrawCommands(gui, Places());
    ImGui::TextUnformatted(("  " + scene_ + ": " + DescribeSelected()).c_str());
    if (!status_.empty()) ImGui::TextUnformatted(("  " + status_).c_str());
    if (tools_->FindsNoPath()) ImGui::TextUnformatted("  There is no way.");
}

}  // namespace grindle
