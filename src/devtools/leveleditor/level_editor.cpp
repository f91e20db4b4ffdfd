#include "devtools/leveleditor/level_editor.h"

#include <imgui.h>

#include <algorithm>
#include <cstdio>
#include <glm/geometric.hpp>

#include "app/config/game_config_handle.h"
#include "config/gameplay/levels.h"
#include "devtools/console/wendle_c_style.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "devtools/leveleditor/editor_drawing.h"
#include "devtools/leveleditor/level_editor_layout.h"
#include "devtools/leveleditor/level_editor_node.h"
#include "devtools/leveleditor/level_editor_node_style.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/light.h"
#include "foundation/core/enum_names.h"
#include "foundation/utils/lists.h"
#include "match/runtime/world_view_utils.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/game_world_utils.h"

namespace grindle {
namespace {

constexpr float kTurn = 15;  // degrees
constexpr glm::vec3 kViewAngle{66, 0, 0};

// Handles are as large for small things.
constexpr float kNodeSize = 0.7f;
constexpr float kPointSize = 0.45f;

float DistanceToLine(glm::vec3 point, const std::vector<glm::vec3>& points, bool closed) {
    float nearest = 1e9f;
    for (size_t i = 0; i + (closed ? 0 : 1) < points.size(); ++i) {
        const glm::vec3 from = points[i];
        const glm::vec3 along = points[(i + 1) % points.size()] - from;
        const float length = glm::dot(along, along);
        const float at =
            length > 0 ? std::clamp(glm::dot(point - from, along) / length, 0.0f, 1.0f) : 0;
        nearest = std::min(nearest, glm::distance(point, from + along * at));
    }
    return nearest;
}

std::string Text(glm::vec3 place) {
    char text[64];
    std::snprintf(text, sizeof text, "at %.2f %.2f", place.x, place.z);
    return text;
}

// The line that an object is a point of, or null.
OldLevelEditorLine* LineOf(const SceneObject* point) {
    const SceneObject* parent = point ? point->Parent() : nullptr;
    return parent ? parent->Get<OldLevelEditorLine>() : nullptr;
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
        editor->Draw(gizmos);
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
    camera_ = &engine_->Create("camera", stage_.Get()).Add<Camera>();
    camera_->background = Colour::Hex(0x2A3142);
    camera_->Object().transform.SetPose({0, 36, -16}, FromEuler(kViewAngle));
    stage_->Add<Picture>().editor = this;
    ShowArenaOf(config, scene);
    Open(source_ ? source_->Read() : *known->layout);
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
    selected_ = nullptr;
    grid_.reset();
    if (root_) root_->Object().DestroyNow();
    loaded_ = layout;
    root_ = &engine_->Create("LevelEditorRoot", stage_.Get()).Add<LevelEditorRoot>();
    root_->SceneTemplateId = scene_;
    LoadLayout(Root(), layout);
}

WorldLayoutTemplate LevelEditor::Layout() const {
    return SaveLayout(Root(), loaded_);
}

// --- What is selected

void LevelEditor::Select(SceneObject* object) {
    selected_ = object;
}

std::vector<SceneObject*> LevelEditor::FindAt(glm::vec3 floor) const {
    std::vector<std::pair<float, SceneObject*>> found;  // the smallest first
    const auto add = [&](SceneObject& object, float distance, float size) {
        if (distance <= size) found.emplace_back(size, &object);
    };
    const SceneObject* selected = selected_.Get();
    const OldLevelEditorLine* line = selected ? selected->Get<OldLevelEditorLine>() : nullptr;
    if (!line) line = LineOf(selected);
    if (line) {
        for (SceneObject* point : line->Object().Children()) {
            add(*point, glm::distance(floor, point->transform.Position()), kPointSize);
        }
    }
    for (ILevelEditorNode* node : root_->AllNodes()) {
        SceneObject& object = node->Part().Object();
        add(object, glm::distance(floor, object.transform.Position()), kNodeSize);
    }
    std::vector<OldLevelEditorShape*> shapes;
    root_->Object().FindAll(shapes);
    for (OldLevelEditorShape* shape : shapes) {
        SceneObject& object = shape->Object();
        if (const auto* circle = dynamic_cast<OldLevelEditorCircle*>(shape)) {
            add(object, glm::distance(floor, object.transform.Position()),
                std::max(circle->radius, kPointSize));
        } else if (const auto* each = dynamic_cast<OldLevelEditorLine*>(shape)) {
            add(object, DistanceToLine(floor, each->Points(), each->Closed),
                std::max(each->Radius, kPointSize));
        }
    }
    std::ranges::stable_sort(found, {}, &std::pair<float, SceneObject*>::first);
    std::vector<SceneObject*> objects;
    for (const auto& [size, object] : found) objects.push_back(object);
    return objects;
}

std::string LevelEditor::DescribeSelected() const {
    const SceneObject* object = selected_.Get();
    if (!object) return "Nothing is selected.";
    const std::string place = Text(object->transform.Position());
    if (const OldLevelEditorLine* line = LineOf(object)) {
        return "Point " + std::to_string(object->SiblingIndex() + 1) + " of line " +
               std::to_string(line->Uid) + ", " + place;
    }
    if (const auto* shape = object->Get<OldLevelEditorShape>()) {
        std::string text =
            object->name + " " + std::to_string(shape->Uid) + ", " + std::string(NameOf(shape->Layer));
        const auto* circle = object->Get<OldLevelEditorCircle>();
        if (circle) text += ", " + place + ", radius " + std::to_string(circle->radius).substr(0, 4);
        const bool isTrigger = shape->Layer == PhysicsLayer::Trigger;
        if (isTrigger && !root_->IsTriggerUsed(shape->Uid)) text += ". Nothing uses it.";
        return text;
    }
    if (auto* node = object->Get<LevelEditorNode>()) {
        const LvlNodeTemplate* record = node->TypedItem();
        std::string text = object->name + " " + std::to_string(node->Uid());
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
    grid_.reset();
    status_.clear();
}

void LevelEditor::Undo() {
    if (!undo_) return;
    const WorldLayoutTemplate now = Layout();
    Open(*std::exchange(undo_, now));
}

void LevelEditor::Move(glm::vec3 way) {
    SceneObject* object = selected_.Get();
    if (object) object->transform.SetPosition(object->transform.Position() + way);
}

// A line turns about its middle.
void LevelEditor::Turn(float degrees) {
    SceneObject* object = selected_.Get();
    if (!object || LineOf(object)) return;
    BeginChange();
    Transform& transform = object->transform;
    glm::vec3 centre = transform.Position();
    if (const auto* line = object->Get<OldLevelEditorLine>()) {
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
    if (!object || LineOf(object)) return;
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
    const OldLevelEditorLine* line = LineOf(object);
    if (line && line->Object().Children().size() <= 2) {
        status_ = "A line needs two points.";
        return;
    }
    BeginChange();
    if (const auto* shape = object->Get<OldLevelEditorShape>()) root_->Forget(shape->Uid);
    Select(line ? &line->Object() : nullptr);
    object->DestroyNow();
}

void LevelEditor::InsertPoint() {
    const SceneObject* object = selected_.Get();
    OldLevelEditorLine* line = LineOf(object);
    if (!line) {
        status_ = "Select the point that the new one shall follow.";
        return;
    }
    BeginChange();
    const std::vector<glm::vec3> points = line->Points();
    const size_t index = object->SiblingIndex();
    const bool isEnd = index + 1 == points.size() && !line->Closed;
    const glm::vec3 next = isEnd ? 2.0f * points[index] - points[index - 1]
                                 : points[(index + 1) % points.size()];
    Select(&line->AddPoint((points[index] + next) * 0.5f, index + 1));
}

void LevelEditor::Save() {
    if (!source_) {
        status_ = "There are no sources here: nothing can be saved.";
        return;
    }
    try {
        const WorldLayoutTemplate layout = Layout();
        source_->Save(layout);
        status_ = "Saved to " + source_->File().filename().string() + ". Build to play on it.";
    } catch (const Error& error) {
        status_ = std::string("Not saved: ") + error.what();
    }
}

// --- Input

std::optional<glm::vec3> LevelEditor::FloorAt(glm::vec2 pixel) const {
    return camera_->GetView().ThroughScreen(pixel).Hit({0, 0, 0}, {0, 1, 0});
}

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
    Zoom(input.Wheel().y);
    if (!isTouched && !input.ButtonHeld(0)) return Release();
    const std::optional<glm::vec3> floor = FloorAt(pixel);
    if (!floor) return;
    if (drag_ == Drag::None) return Press(*floor);
    const glm::vec3 way = *floor - held_;
    if (way == glm::vec3(0)) return;
    if (drag_ == Drag::View) {
        Transform& eye = camera_->Object().transform;
        return eye.SetPosition(eye.Position() - way);
    }
    if (!std::exchange(hasMoved_, true)) BeginChange();
    Move(way);
    held_ = *floor;
}

// What is selected already is dragged; a click alone goes on to what lies below it.
void LevelEditor::Press(glm::vec3 floor) {
    held_ = floor;
    hasMoved_ = false;
    drag_ = Drag::View;
    if (asksPath_) return ExtendPath(floor);
    const std::vector<SceneObject*> things = FindAt(floor);
    SceneObject* first = things.empty() ? nullptr : things[0];
    // A corner comes before its line.
    wasSelected_ = LineOf(first) ? selected_.Get() == first : Contains(things, selected_.Get());
    if (!wasSelected_) Select(first);
    if (!things.empty()) drag_ = Drag::Thing;
}

void LevelEditor::Release() {
    if (std::exchange(drag_, Drag::None) != Drag::Thing || hasMoved_ || !wasSelected_) return;
    const std::vector<SceneObject*> things = FindAt(held_);
    const int index = IndexOf(things, selected_.Get());
    if (!things.empty()) Select(things[static_cast<size_t>(index + 1) % things.size()]);
}

void LevelEditor::Zoom(float steps) {
    constexpr float kNearest = 8;
    constexpr float kFarthest = 90;
    if (steps == 0) return;
    Transform& eye = camera_->Object().transform;
    const float height = eye.Position().y;
    const float wanted = std::clamp(height * std::pow(0.9f, steps), kNearest, kFarthest);
    const glm::vec3 forward = eye.Forward();
    eye.SetPosition(eye.Position() + forward * ((wanted - height) / forward.y));
}

void LevelEditor::ExtendPath(glm::vec3 place) {
    if (pathEnds_.size() == 2) pathEnds_.clear();
    pathEnds_.push_back(place);
    path_.clear();
    if (pathEnds_.size() < 2 || !grid_) return;
    path_ = grid_->FindPath(pathEnds_[0], pathEnds_[1]);
    if (path_.empty()) status_ = "There is no way.";
}

// --- The panel

void LevelEditor::ToggleTool(SceneObject*& tool, const char* name) {
    if (tool) {
        tool->DestroyNow();
        tool = nullptr;
        return;
    }
    tool = &engine_->Create(name, &root_->Object());
}

std::vector<LevelEditor::Command> LevelEditor::Commands() {
    const auto makeGrid = [this] {
        std::vector<FVector> starts;
        std::vector<OldLevelEditorCircle*> circles;
        root_->Object().FindAll(circles);
        for (const OldLevelEditorCircle* circle : circles) {
            if (!Contains(root_->TeamSpawnPoints, circle->Uid)) continue;
            starts.push_back(WorldViewUtils::ToVectorXZ(circle->Object().transform.Position()));
        }
        if (starts.empty()) starts.emplace_back();
        grid_.emplace(root_->World(), starts, root_->PathFindingTileSize);
    };
    return {
        {"Save (^S)", Key::S, true, false, [this] { Save(); }},
        {"Undo (^Z)", Key::Z, true, false, [this] { Undo(); }},
        {"Turn left (Q)", Key::Q, false, false, [this] { Turn(-kTurn); }},
        {"Turn right (E)", Key::E, false, false, [this] { Turn(kTurn); }},
        {"Duplicate (^D)", Key::D, true, false, [this] { Duplicate(); }},
        {"Delete (Del)", Key::Delete, false, false, [this] { Delete(); }},
        {"Insert point (I)", Key::I, false, false, [this] { InsertPoint(); }},
        {"Path grid (G)", Key::G, false, grid_.has_value(),
         [=, this] {
             if (grid_) return grid_.reset();
             makeGrid();
         }},
        {"Path of two clicks (P)", Key::P, false, asksPath_,
         [=, this] {
             asksPath_ = !asksPath_;
             pathEnds_.clear();
             path_.clear();
             if (asksPath_) makeGrid();
         }},
        {"Test circle (T)", Key::T, false, testCircle_ != nullptr,
         [this] {
             ToggleTool(testCircle_, "TestCircle");
             if (!testCircle_) return;
             auto& circle = testCircle_->Add<OldLevelEditorCircle>();
             circle.Layer = PhysicsLayer::Entity;
             circle.radius = 0.6f;
             circle.Refresh();
             circle.followsShape = true;
             testCircle_->Add<PhysicsTestController>();
         }},
        {"Capsule test (C)", Key::C, false, capsule_ != nullptr,
         [this] {
             ToggleTool(capsule_, "CapsuleTest");
             if (capsule_) capsule_->Add<CapsuleTestTester>();
         }},
        {"Tile -", Key::None, false, false,
         [this] { root_->PathFindingTileSize = std::max(0.5f, root_->PathFindingTileSize - 0.25f); }},
        {"Tile +", Key::None, false, false, [this] { root_->PathFindingTileSize += 0.25f; }},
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
}

// --- The picture

void LevelEditor::Draw(Gizmos& gizmos) {
    if (!root_) return;
    if (grid_) grid_->DrawPathFinding(gizmos);
    gizmos.colour = {1, 1, 1};
    for (size_t i = 1; i < path_.size(); ++i) gizmos.Line(path_[i - 1], path_[i]);
    for (const glm::vec3 end : pathEnds_) gizmos.WireSphere(end, 0.5f);
    if (testCircle_) testCircle_->Get<PhysicsTestController>()->DrawGizmos(gizmos);
    if (capsule_) capsule_->Get<CapsuleTestTester>()->DrawGizmos(gizmos);
    DrawNodes(gizmos);
    DrawSelection(gizmos);
}

// Those at one place are listed behind each other.
void LevelEditor::DrawNodes(Gizmos& gizmos) {
    std::vector<std::pair<glm::vec3, int>> places;
    for (ILevelEditorNode* each : root_->AllNodes()) {
        auto* node = dynamic_cast<LevelEditorNode*>(each);
        if (!node) continue;
        const LvlNodeTemplate* record = node->TypedItem();
        const LevelEditorNodeStyle& style = LevelEditorNodeMapping::GetNodeStyle(record);
        const SceneObject& object = node->Object();
        const bool isSelected = selected_.Get() == &object;
        if (style.DrawGizmos) style.DrawGizmos(*node, gizmos);
        if (isSelected && style.DrawGizmosSelected) style.DrawGizmosSelected(*node, gizmos);

        const glm::vec3 place = object.transform.Position();
        auto stack = std::ranges::find(places, place, &std::pair<glm::vec3, int>::first);
        if (stack == places.end()) stack = places.insert(stack, {place, 0});
        const float behind = 0.3f + 1.1f * static_cast<float>(stack->second++);
        gizmos.colour = ColourOf(style.LabelIcon.value_or(LabelIcon::Gray));
        gizmos.Sphere(place, 0.3f);
        if (isSelected) gizmos.colour = {1, 1, 1};
        const std::string spawns = record ? DescribeSpawn(*record) : "";
        gizmos.Text(place + glm::vec3(0, 0.1f, behind),
                    object.name + (spawns.empty() ? "" : ": " + spawns), 0.9f);
    }
}

void LevelEditor::DrawSelection(Gizmos& gizmos) const {
    const SceneObject* object = selected_.Get();
    if (!object) return;
    const Colour chosen{1, 0.85f, 0.1f};
    gizmos.colour = chosen;
    const auto* line = object->Get<OldLevelEditorLine>();
    if (!line) line = LineOf(object);
    if (line) {
        for (const SceneObject* point : line->Object().Children()) {
            gizmos.colour = point == object ? Colour{1, 1, 1} : chosen;
            gizmos.Text(point->transform.Position() + glm::vec3(0, GetHeight(line->Layer), 0), "o", 1.2f);
            gizmos.WireSphere(point->transform.Position(), kPointSize);
        }
        return;
    }
    const auto* circle = object->Get<OldLevelEditorCircle>();
    const glm::vec3 place = object->transform.Position();
    gizmos.WireSphere(place, circle ? circle->radius + 0.15f : kNodeSize);
    gizmos.Line(place, place + object->transform.Forward());
}

}  // namespace grindle
