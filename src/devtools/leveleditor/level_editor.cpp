#include "devtools/leveleditor/level_editor.h"

#include <imgui.h>

#include <algorithm>
#include <cstdio>

#include "app/config/game_config_handle.h"
#include "config/gameplay/levels.h"
#include "devtools/console/wendle_c_style.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "devtools/leveleditor/editor_drawing.h"
#include "devtools/leveleditor/editor_picture.h"
#include "devtools/leveleditor/level_editor_layout.h"
#include "devtools/leveleditor/level_editor_node.h"
#include "devtools/leveleditor/level_editor_node_style.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/light.h"
#include "foundation/core/enum_names.h"
#include "foundation/utils/lists.h"
#include "match/runtime/world_view_utils.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/game_world_utils.h"

namespace grindle {
namespace {

constexpr float kTurn = 15;  // degrees

std::string Text(glm::vec3 place) {
    char text[64];
    std::snprintf(text, sizeof text, "at %.2f %.2f", place.x, place.z);
    return text;
}

std::string NameWithUid(const SceneObject& object) {
    const auto* shape = object.Get<OldLevelEditorShape>();
    const auto* node = object.Get<ILevelEditorNode>();
    return object.name + " " + std::to_string(shape ? shape->Uid : node ? node->Uid() : 0);
}

void SetIn(ShapeIds& list, int shape, bool isIn) {
    std::erase(list, shape);
    if (isIn) list.push_back(shape);
}

}  // namespace

// Lies over the scene: names, links, what is selected, and the tools.
class LevelEditor::Picture : public Drawable {
  public:
    LevelEditor* editor = nullptr;
    void Draw(DrawList& list) override {
        Gizmos gizmos(list);
        editor->tools_->Draw(gizmos);
        DrawNodes(editor->Root(), editor->Selected(), gizmos);
        if (const SceneObject* selected = editor->Selected()) DrawSelection(*selected, gizmos);
    }
};

// A button, with the key that does the same.
struct LevelEditor::Command {
    std::string text;
    Key key = Key::None;
    bool withControl = false;
    bool isOn = false;
    std::function<void()> action;
};

LevelEditor::LevelEditor(Container& app, const std::string& scene)
    : source_(LevelSceneSource::Find(scene)), scene_(scene) {
    app.Get(engine_, gui_);
    const GameConfig& config = app.Get<GameConfigHandle>().Data();
    const LevelSceneTemplate* known = config.GetLevelSceneById(scene);
    if (!known || !known->layout) {
        std::string all;
        for (const auto& each : config.levelScenes) all += " " + each->id;
        throw ArgumentError("There is no scene " + scene + ". Choose one of" + all + ".");
    }
    stage_ = &engine_->Create("LevelEditor");
    auto& light = engine_->Create("sun", stage_.Get());
    light.transform.SetRotation(FromEuler({53, 48, 0}));
    light.Add<Light>();
    view_.emplace(*stage_.Get());
    stage_->Add<Picture>().editor = this;
    ShowArenaOf(config, scene);
    root_ = &engine_->Create("LevelEditorRoot", stage_.Get()).Add<LevelEditorRoot>();
    root_->SceneTemplateId = scene_;
    tools_.emplace(Root());
    saved_ = source_ ? source_->Read() : *known->layout;
    Open(saved_);
    if (!source_) status_ = "There are no sources here: nothing can be saved.";
    frames_ = Connection(engine_->At(FrameStep::Update), Bind<&LevelEditor::Update>(this));
    gui_->Show(*this);
}

LevelEditor::~LevelEditor() {
    if (stage_) stage_->DestroyNow();
}

void LevelEditor::ShowArenaOf(const GameConfig& config, const std::string& scene) {
    for (const auto& level : config.levels) {
        if (!Contains(level->additiveScenes_id, scene)) continue;
        const WorldLayoutTemplate* arena = GameWorldUtils::GetLayout(level->scene());
        if (!arena) continue;
        auto& backdrop = engine_->Create("arena", stage_.Get()).Add<LevelEditorRoot>();
        WorldLayoutTemplate shapes = *arena;
        shapes.nodes.clear();
        return LoadLayout(backdrop, shapes);
    }
}

void LevelEditor::Open(const WorldLayoutTemplate& layout) {
    const std::span<SceneObject* const> things = root_->Object().Children();
    for (SceneObject* thing : std::vector(things.begin(), things.end())) {
        if (!tools_->Owns(thing)) thing->DestroyNow();
    }
    tools_->ForgetGrid();
    loaded_ = layout;
    LoadLayout(Root(), layout);
}

WorldLayoutTemplate LevelEditor::Layout() const {
    return SaveLayout(Root(), loaded_);
}

// --- What is selected

void LevelEditor::Select(SceneObject* object) {
    selected_ = object;
}

std::string LevelEditor::DescribeSelected() const {
    const SceneObject* object = selected_.Get();
    if (!object) return "Nothing is selected.";
    const std::string place = Text(object->transform.Position());
    if (const ILevelEditorLine* line = ILevelEditorLine::Of(object)) {
        return "Point " + std::to_string(IndexOf(line->PointObjects(), object) + 1) + " of " +
               NameWithUid(*object->Parent()) + ", " + place;
    }
    if (const auto* shape = object->Get<OldLevelEditorShape>()) {
        std::string text =
            NameWithUid(*object) + ", " + std::string(NameOf(shape->Layer));
        const auto* circle = object->Get<OldLevelEditorCircle>();
        if (circle) text += ", " + place + ", radius " + std::to_string(circle->radius).substr(0, 4);
        const bool isTrigger = shape->Layer == PhysicsLayer::Trigger;
        if (isTrigger && !root_->IsTriggerUsed(shape->Uid)) text += ". Nothing uses it.";
        return text;
    }
    if (auto* node = object->Get<LevelEditorNode>()) {
        const LvlNodeTemplate* record = node->TypedItem();
        std::string text = NameWithUid(*object);
        if (!record) return text;
        text += ", " + LevelEditorNodeStyle::GetDefaultNameFor(record->Type()) + ", " + place;
        const std::string spawns = DescribeSpawn(*record);
        return spawns.empty() ? text : text + ", spawns " + spawns;
    }
    return object->name + ", " + place;
}

// --- Changes

void LevelEditor::BeginChange() {
    undo_ = Layout();
    tools_->ForgetGrid();
    status_.clear();
}

void LevelEditor::Undo() {
    if (!undo_) return;
    const WorldLayoutTemplate now = Layout();
    Open(*std::exchange(undo_, now));
}

void LevelEditor::Move(glm::vec3 way) {
    SceneObject* object = selected_.Get();
    if (!object) return;
    const glm::vec3 place = object->transform.Position() + way;
    if (auto* circle = object->Get<OldLevelEditorCircle>()) return circle->PlaceAt(place);
    object->transform.SetPosition(place);
}

// A line turns about its middle.
void LevelEditor::Turn(float degrees) {
    SceneObject* object = selected_.Get();
    if (!object || ILevelEditorLine::Of(object)) return;
    if (!tools_->Owns(object)) BeginChange();
    Transform& transform = object->transform;
    glm::vec3 centre = transform.Position();
    if (const auto* line = object->Get<ILevelEditorLine>()) {
        const std::vector<glm::vec3> points = line->Points();
        centre = {0, 0, 0};
        for (const glm::vec3 point : points) centre += point / static_cast<float>(points.size());
    }
    const glm::quat turn = FromEuler({0, degrees, 0});
    transform.SetPose(centre + turn * (transform.Position() - centre), turn * transform.Rotation());
}

void LevelEditor::Duplicate() {
    constexpr glm::vec3 kBeside{1, 0, -1};
    SceneObject* object = selected_.Get();
    if (!object || ILevelEditorLine::Of(object) || tools_->Owns(object)) return;
    BeginChange();
    SceneObject& copy = engine_->Create(object->name, &root_->Object());
    if (const auto* circle = object->Get<OldLevelEditorCircle>()) {
        PhysicsCircleTemplate record;
        circle->Save(record);
        record.uid = 0;
        auto& made = copy.Add<OldLevelEditorCircle>();
        made.SetShape(record, circle->Layer);
        made.Refresh();
    } else if (const auto* line = object->Get<OldLevelEditorLine>()) {
        PhysicsLineTemplate record;
        line->Save(record);
        record.uid = 0;
        auto& made = copy.Add<OldLevelEditorLine>();
        made.SetShape(record, line->Layer);
        made.Refresh();
    } else if (auto* node = object->Get<LevelEditorNode>()) {
        LevelEditorSaveContext from{Root(), loaded_};
        LevelEditorLoadContext to{Root(), loaded_, root_->AllNodes()};
        Box<LvlNodeTemplate> record = node->GetNodeTemplate(from);
        record->uid = 0;
        auto& made = copy.Add<LevelEditorNode>();
        made.SetNodeTemplate(*record, to);
        root_->GetOrAssignId(made);
    }
    Select(&copy);
    Move(kBeside);
}

void LevelEditor::Delete() {
    SceneObject* object = selected_.Get();
    if (!object) return;
    if (tools_->Owns(object)) return object->DestroyNow();
    const ILevelEditorLine* line = ILevelEditorLine::Of(object);
    if (line && line->PointObjects().size() <= 2) {
        status_ = "A line needs two points.";
        return;
    }
    BeginChange();
    if (const auto* shape = object->Get<OldLevelEditorShape>()) root_->Forget(shape->Uid);
    Select(line ? object->Parent() : nullptr);
    object->DestroyNow();
}

void LevelEditor::InsertPoint() {
    SceneObject* object = selected_.Get();
    const ILevelEditorLine* line = ILevelEditorLine::Of(object);
    if (!line) {
        status_ = "Select the point that the new one shall follow.";
        return;
    }
    BeginChange();
    Select(&line->InsertPoint(*object));
}

void LevelEditor::Save() {
    if (!source_) {
        status_ = "There are no sources here: nothing can be saved.";
        return;
    }
    try {
        const WorldLayoutTemplate layout = Layout();
        source_->Save(saved_, layout);
        saved_ = layout;
        status_ = "Saved to " + source_->File().filename().string() + ". Build to play on it.";
    } catch (const Error& error) {
        status_ = std::string("Not saved: ") + error.what();
    }
}

// --- Input

void LevelEditor::Update() {
    if (!stage_) return gui_->Hide(*this);  // another scene has come
    if (!gui_->IsTyping()) UpdateKeys();
    UpdatePointer();
}

void LevelEditor::UpdateKeys() {
    const bool control = gui_->Held(Key::LeftControl) || gui_->Held(Key::RightControl);
    for (const Command& command : Commands()) {
        if (command.key == Key::None || !gui_->Pressed(command.key)) continue;
        if (command.withControl == control) return command.action();
    }
}

void LevelEditor::UpdatePointer() {
    const Input& input = engine_->input;
    const bool isTouched = !input.Touches().empty();
    const glm::vec2 pixel = isTouched ? input.Touches()[0].position : input.MousePosition();
    view_->Zoom(input.Wheel().y);
    if (!isTouched && !input.ButtonHeld(0)) return Release();
    const Ray sight = view_->SightThrough(pixel);
    if (held_ == Held::Nothing) {
        Press(sight);
    } else {
        Drag(sight);
    }
}

std::vector<SceneObject*> LevelEditor::FindAt(const Ray& sight) const {
    std::vector<SceneObject*> objects;
    for (const PickedThing& thing : FindThingsAt(Root(), Selected(), sight)) {
        objects.push_back(thing.object);
    }
    return objects;
}

// What is selected already is dragged; a click alone goes on to what lies below it.
void LevelEditor::Press(const Ray& sight) {
    const auto floor = sight.Hit({0, 0, 0}, {0, 1, 0});
    if (!floor) return;
    pressed_ = sight;
    heldAt_ = *floor;
    hasMoved_ = false;
    held_ = Held::View;
    if (tools_->AsksPath()) return tools_->AddPathEnd(*floor);
    const std::vector<PickedThing> things = FindThingsAt(Root(), Selected(), sight);
    if (things.empty()) return Select(nullptr);
    const auto selected = std::ranges::find(things, Selected(), &PickedThing::object);
    // A corner comes before its line.
    const bool isCorner = ILevelEditorLine::Of(things[0].object) != nullptr;
    wasSelected_ = isCorner ? selected == things.begin() : selected != things.end();
    const PickedThing& taken = wasSelected_ ? *selected : things[0];
    Select(taken.object);
    heldAt_ = taken.place;
    held_ = Held::Thing;
}

void LevelEditor::Drag(const Ray& sight) {
    const auto place = sight.Hit(heldAt_, {0, 1, 0});
    if (!place) return;
    const glm::vec3 way = *place - heldAt_;
    if (held_ == Held::View) return view_->Drag(way);
    if (way == glm::vec3(0)) return;
    if (!std::exchange(hasMoved_, true) && !tools_->Owns(Selected())) BeginChange();
    Move(way);
    heldAt_ = *place;
    tools_->ForgetGrid();
}

void LevelEditor::Release() {
    view_->LetGo();
    if (std::exchange(held_, Held::Nothing) != Held::Thing || hasMoved_ || !wasSelected_) return;
    const std::vector<SceneObject*> things = FindAt(pressed_);
    const int index = IndexOf(things, selected_.Get());
    if (!things.empty()) Select(things[static_cast<size_t>(index + 1) % things.size()]);
}

// --- The panel

void LevelEditor::ToggleLowWalls() {
    std::vector<LevelEditorRoot*> roots;
    stage_->FindAll(roots);
    const bool isLow = !root_->HasLowWalls;
    for (LevelEditorRoot* root : roots) root->HasLowWalls = isLow;
}

void LevelEditor::ChangeTileSize(float change) {
    constexpr float kSmallest = 0.5f;
    BeginChange();
    root_->PathFindingTileSize = std::max(kSmallest, root_->PathFindingTileSize + change);
}

std::vector<LevelEditor::Command> LevelEditor::Commands() {
    constexpr float kTileStep = 0.25f;
    const std::string testCircle = tools_->TestCircle();
    return {
        {"Save (^S)", Key::S, true, false, [this] { Save(); }},
        {"Undo (^Z)", Key::Z, true, false, [this] { Undo(); }},
        {"Turn left (Q)", Key::Q, false, false, [this] { Turn(-kTurn); }},
        {"Turn right (E)", Key::E, false, false, [this] { Turn(kTurn); }},
        {"Duplicate (^D)", Key::D, true, false, [this] { Duplicate(); }},
        {"Delete (Del)", Key::Delete, false, false, [this] { Delete(); }},
        {"Insert point (I)", Key::I, false, false, [this] { InsertPoint(); }},
        {"Low walls (L)", Key::L, false, root_->HasLowWalls, [this] { ToggleLowWalls(); }},
        {"Path grid (G)", Key::G, false, tools_->ShowsGrid(), [this] { tools_->ToggleGrid(); }},
        {"Path of two clicks (P)", Key::P, false, tools_->AsksPath(),
         [this] { tools_->TogglePath(); }},
        {"Test circle" + (testCircle.empty() ? "" : ": " + testCircle) + " (T)", Key::T, false,
         !testCircle.empty(), [this] { tools_->ChangeTestCircle(view_->Focus()); }},
        {"Capsule test (C)", Key::C, false, tools_->HasCapsule(),
         [this] { tools_->ToggleCapsule(view_->Focus()); }},
        {"Tile -", Key::None, false, false, [this] { ChangeTileSize(-kTileStep); }},
        {"Tile +", Key::None, false, false, [this] { ChangeTileSize(kTileStep); }},
    };
}

std::vector<LevelEditor::Command> LevelEditor::Places() {
    const SceneObject* object = selected_.Get();
    auto* shape = object ? object->Get<OldLevelEditorShape>() : nullptr;
    if (!shape || shape->Layer == PhysicsLayer::Wall) return {};
    const int uid = shape->Uid;
    std::vector<Command> commands;
    const auto addList = [&](const char* text, ShapeIds& list) {
        const bool isIn = Contains(list, uid);
        commands.push_back({text, Key::None, false, isIn, [this, &list, uid, isIn] {
                                BeginChange();
                                SetIn(list, uid, !isIn);
                            }});
    };
    const auto addOne = [&](const char* text, int& one) {
        commands.push_back({text, Key::None, false, one == uid, [this, &one, uid] {
                                BeginChange();
                                one = one == uid ? 0 : uid;
                            }});
    };
    addList("Team area", root_->TeamAreas);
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
                                auto own = std::ranges::find(teams, team,
                                                             &TeamSpawnPointByTeamId::teamId);
                                if (own == teams.end()) own = teams.insert(own, {team, {}});
                                SetIn(own->spawnPoints, uid, !isIn);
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
    const int columns = ColumnsFor(gui.Size().x, cell);
    const float width = gui.Size().x / static_cast<float>(columns);
    const std::function<void()>* clicked = nullptr;
    for (size_t i = 0; i < commands.size(); ++i) {
        if (i % static_cast<size_t>(columns) > 0) ImGui::SameLine(0, 0);
        const Command& command = commands[i];
        const std::string text = command.isOn ? "[" + command.text + "]" : command.text;
        if (DevButton(gui, text, {width, WendleCStyle::MenuHeight(gui.Scale())})) {
            clicked = &command.action;
        }
    }
    if (clicked) (*clicked)();
}

void LevelEditor::DrawGui(DevGui& gui) {
    if (!stage_) return;
    const DevSheet sheet("editor", {0, 0}, {gui.Size().x, 0}, {.fitsHeight = true});
    const DevFont font(gui, WendleCStyle::MenuFont(gui.Scale()));
    const WendleCMenuColours colours;
    DrawCommands(gui, Commands());
    DrawCommands(gui, Places());
    ImGui::TextUnformatted(("  " + scene_ + ": " + DescribeSelected()).c_str());
    if (!status_.empty()) ImGui::TextUnformatted(("  " + status_).c_str());
    if (tools_->FindsNoPath()) ImGui::TextUnformatted("  There is no way.");
}

}  // namespace grindle
