/*
 * Edits one scene by turning its layout into objects, letting the commands act on those objects
 * and reading them back into a layout with Layout(). Undo and redo keep whole layouts, so a
 * command calls BeginChange before it touches anything that is saved, and a step back rebuilds the
 * objects through Open. Pointer input runs through UpdatePointer, where held_ decides whether a
 * frame presses, drags or lets go. Since Open destroys objects, pointers to them do not outlive a
 * step back, and the selection is found again by name and uid.
 */
#include "devtools/leveleditor/level_editor.h"

#include <algorithm>
#include <cstdio>

#include "app/config/game_config_handle.h"
#include "config/gameplay/levels.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/leveleditor/editor_drawing.h"
#include "devtools/leveleditor/editor_picture.h"
#include "devtools/leveleditor/level_editor_layout.h"
#include "devtools/leveleditor/level_editor_node.h"
#include "devtools/leveleditor/level_editor_node_style.h"
#include "devtools/leveleditor/old_level_editor_nodes.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/prototypes/prototypes.h"
#include "foundation/core/enum_names.h"
#include "foundation/utils/lists.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/game_world_utils.h"
#include "worldview/arena/arena_sun.h"
#include "worldview/authoring/switchable_modules.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

std::string Text(glm::vec3 place) {
    char text[64];
    std::snprintf(text, sizeof text, "at %.2f %.2f", place.x, place.z);
    return text;
}

// SelectNamed compares this text to find a thing again after a step back, so it must stay the same
// for the same thing. An object that is neither shape nor node gets 0.
std::string NameWithUid(const SceneObject& object) {
    const auto* shape = object.Get<OldLevelEditorShape>();
    const auto* node = object.Get<ILevelEditorNode>();
    return object.name + " " + std::to_string(shape ? shape->Uid : node ? node->Uid() : 0);
}

}  // namespace

// The picture that lies over the scene: names, links, what is selected, and the tools.
class LevelEditor::Picture : public Drawable {
  public:
    // Draw uses it without a check, so it has to be set as soon as the picture is added.
    LevelEditor* editor = nullptr;
    void Draw(DrawList& list) override {
        Gizmos gizmos(list);
        editor->tools_->Draw(gizmos);
        DrawNodes(editor->Root(), editor->Selected(), gizmos);
        if (const SceneObject* selected = editor->Selected()) DrawSelection(*selected, gizmos);
    }
};

LevelEditor::LevelEditor(Container& app, const std::string& scene)
    : source_(LevelSceneSource::Find(scene)), scene_(scene) {
    app.Get(engine_, gui_, prototypes_);
    const GameConfig& config = app.Get<GameConfigHandle>().Data();
    const LevelSceneTemplate* known = config.GetLevelSceneById(scene);
    // Checked before anything is created: the destructor does not run when a constructor throws,
    // so nothing would clear the stage away.
    if (!known || !known->layout) {
        std::string all;
        for (const auto& each : config.levelScenes) all += " " + each->id;
        throw ArgumentError("There is no scene " + scene + ". Choose one of" + all + ".");
    }
    stage_ = &engine_->Create("LevelEditor");
    AddArenaSun(*stage_.Get());
    view_.emplace(*stage_.Get());
    stage_->Add<Picture>().editor = this;
    ShowArenaOf(config, scene);
    root_ = &engine_->Create("LevelEditorRoot", stage_.Get()).Add<LevelEditorRoot>();
    root_->SceneTemplateId = scene_;
    // The tools need the root, and Open asks the tools what they own, so these steps keep their
    // order: root, tools, Open.
    tools_.emplace(Root());
    saved_ = source_ ? source_->Read() : *known->layout;
    Open(saved_);
    if (!source_) status_ = "There are no sources here: nothing can be saved.";
    // Connected only now, because Update uses the view, the tools and the root.
    frames_ = Connection(engine_->At(FrameStep::Update), Bind<&LevelEditor::Update>(this));
    gui_->Show(*this);
}

LevelEditor::~LevelEditor() {
    if (stage_) stage_->DestroyNow();
}

// Takes the first level that has the scene among its additive ones and whose own scene has a
// layout. Where there is none, no backdrop is made. The arena gets a root of its own beside root_,
// so that Layout, which looks below root_ only, does not save its walls with the scene.
void LevelEditor::ShowArenaOf(const GameConfig& config, const std::string& scene) {
    for (const auto& level : config.levels) {
        if (!Contains(level->additiveScenes_id, scene)) continue;
        const WorldLayoutTemplate* arena = GameWorldUtils::GetLayout(level->scene());
        if (!arena) continue;
        auto& backdrop = engine_->Create("arena", stage_.Get()).Add<LevelEditorRoot>();
        // A copy, so that dropping the nodes leaves the layout in the config whole.
        WorldLayoutTemplate shapes = *arena;
        shapes.nodes.clear();
        return LoadLayout(backdrop, shapes);
    }
}

// Replaces all that is below the root, except what belongs to the tools. Records no undo step and
// leaves the stacks alone; callers see to that.
void LevelEditor::Open(const WorldLayoutTemplate& layout) {
    const std::span<SceneObject* const> things = root_->Object().Children();
    // The children are copied to a list of their own first, as destroying one changes the list
    // that the span looks into.
    for (SceneObject* thing : std::vector(things.begin(), things.end())) {
        if (!tools_->Owns(thing)) thing->DestroyNow();
    }
    tools_->ForgetGrid();
    loaded_ = layout;
    // Nodes of older scenes are things of their own, from before each carried its record.
    const SceneObject* older = prototypes_->Find("leveleditor/" + scene_);
    // Has to come before LoadLayout, which matches records by uid with the nodes that are there
    // already and makes new ones for the rest.
    if (older) engine_->Instantiate(*older, &root_->Object());
    LoadLayout(Root(), layout);
    std::vector<SwitchableModuleSet*> modules;
    stage_->FindAll(modules);
    for (const SwitchableModuleSet* set : modules) set->Verify();
}

WorldLayoutTemplate LevelEditor::Layout() const {
    // loaded_ is the ground to build on: what the objects do not carry comes from there, and so
    // does the order of the records.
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
    // Asked first, since a point is neither shape nor node itself and is described by its parent.
    // The first point, index 0, reads as "Point 1".
    if (const ILevelEditorLine* line = ILevelEditorLine::Of(object)) {
        return "Point " + std::to_string(IndexOf(line->PointObjects(), object) + 1) + " of " +
               NameWithUid(*object->Parent()) + ", " + place;
    }
    if (const auto* shape = object->Get<OldLevelEditorShape>()) {
        std::string text = NameWithUid(*object) + ", " + std::string(NameOf(shape->Layer));
        const auto* circle = object->Get<OldLevelEditorCircle>();
        // The text of the radius is cut to four characters: 1.5 becomes "1.500000" and then
        // "1.50", while 12.5 gives "12.5".
        if (circle)
            text += ", " + place + ", radius " + std::to_string(circle->radius).substr(0, 4);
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

// Older nodes cannot be changed: they are where their scene has them.
bool LevelEditor::IsFixed(const SceneObject& object) {
    // Sets the status too, so a caller can simply return. Ask before BeginChange, or a refused
    // command would leave an undo step and empty the redo stack.
    if (!object.Get<OldBaseLevelEditorNode>()) return false;
    status_ = "Older nodes can only be moved.";
    return true;
}

// Must come before the change itself, as the layout taken here is what Undo goes back to. It also
// clears the status, so a command sets its own message afterwards.
void LevelEditor::BeginChange() {
    undo_.push_back(Layout());
    redo_.clear();
    isSaved_ = false;
    tools_->ForgetGrid();
    status_.clear();
}

bool LevelEditor::MayClose() {
    // The first refusal sets isSaved_, so that the second try passes. Any BeginChange or step back
    // in between clears it again, and the question is asked anew. Without a source nothing could
    // be saved, so closing is never refused.
    if (!source_ || std::exchange(isSaved_, true)) return true;
    status_ = "Not saved yet. Close the window once more to lose what was changed.";
    return false;
}

// All things are made anew by a step back; what was selected stays so.
void LevelEditor::StepBack(std::vector<WorldLayoutTemplate>& from,
                           std::vector<WorldLayoutTemplate>& to) {
    // Undo and Redo are this same step with the stacks exchanged. With A and B in from and C in
    // the scene, C goes to the other stack, B is opened and A remains.
    if (from.empty()) return;
    const SceneObject* selected = Selected();
    const ILevelEditorLine* line = ILevelEditorLine::Of(selected);
    const int point = line ? IndexOf(line->PointObjects(), selected) : -1;
    // Kept as text, because Open destroys the object. For a point it is the name of its line, and
    // the index tells which point it was.
    const std::string name = selected ? NameWithUid(line ? *selected->Parent() : *selected) : "";
    to.push_back(Layout());
    isSaved_ = false;
    status_.clear();
    // Open gets a reference into the stack, so the entry may be popped only afterwards.
    Open(from.back());
    from.pop_back();
    // What the tools own survives Open and is then still selected; the rest has to be looked up.
    if (!Selected()) SelectNamed(name, point);
}

// Takes the first match, shapes before nodes. Without a match the selection stays as it is, as
// with an empty name, which no thing can have because NameWithUid puts in a space.
void LevelEditor::SelectNamed(const std::string& name, int point) {
    std::vector<SceneObject*> things;
    std::vector<OldLevelEditorShape*> shapes;
    root_->Object().FindAll(shapes);
    for (OldLevelEditorShape* shape : shapes) things.push_back(&shape->Object());
    for (ILevelEditorNode* node : root_->AllNodes()) things.push_back(&node->Part().Object());
    for (SceneObject* thing : things) {
        if (NameWithUid(*thing) != name) continue;
        const auto* line = thing->Get<ILevelEditorLine>();
        const auto points = line ? line->PointObjects() : std::vector<SceneObject*>();
        // The step back may have taken the point away: with index 3 and only three points left,
        // the whole line is selected.
        const bool isThere = point >= 0 && point < static_cast<int>(points.size());
        return Select(isThere ? points[static_cast<size_t>(point)] : thing);
    }
}

void LevelEditor::Undo() {
    StepBack(undo_, redo_);
}
void LevelEditor::Redo() {
    StepBack(redo_, undo_);
}

// Records no undo step by itself: Drag and Duplicate call BeginChange beforehand, so that many
// small moves make up one step.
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
    // For anything but a line the centre is its own position, so only the rotation changes. A line
    // takes the mean of its points: with points at x 0 and 4 the centre is 2, and after half a
    // turn an object that stood at x 0 stands at 4.
    glm::vec3 centre = transform.Position();
    if (const auto* line = object->Get<ILevelEditorLine>()) {
        const std::vector<glm::vec3> points = line->Points();
        centre = {0, 0, 0};
        for (const glm::vec3 point : points) centre += point / static_cast<float>(points.size());
    }
    const glm::quat turn = FromEuler({0, degrees, 0});
    transform.SetPose(centre + turn * (transform.Position() - centre), turn * transform.Rotation());
}

// Copies by way of the record. Its uid is set to 0 first, because shapes and nodes are matched by
// uid on saving, and a copy with the uid of its original would be taken for it.
void LevelEditor::Duplicate() {
    constexpr glm::vec3 kBeside{1, 0, -1};
    SceneObject* object = selected_.Get();
    if (!object || ILevelEditorLine::Of(object) || tools_->Owns(object) || IsFixed(*object)) return;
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
        // Loading the copy needs all nodes, since its parent is looked up among them: it hangs
        // from the same one as the original.
        LevelEditorLoadContext to{Root(), loaded_, root_->AllNodes()};
        Box<LvlNodeTemplate> record = node->GetNodeTemplate(from);
        record->uid = 0;
        auto& made = copy.Add<LevelEditorNode>();
        made.SetNodeTemplate(*record, to);
        root_->GetOrAssignId(made);
    }
    Select(&copy);
    // Moves the copy, which is selected by now, and belongs to the undo step begun above.
    Move(kBeside);
}

void LevelEditor::Delete() {
    SceneObject* object = selected_.Get();
    if (!object) return;
    // What the tools own is not part of the layout, so it goes without an undo step.
    if (tools_->Owns(object)) return object->DestroyNow();
    if (IsFixed(*object)) return;
    const ILevelEditorLine* line = ILevelEditorLine::Of(object);
    if (line && line->PointObjects().size() <= 2) {
        status_ = "A line needs two points.";
        return;
    }
    BeginChange();
    // The uid and the parent are read while the object still exists; after DestroyNow neither may
    // be touched.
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
    // The new point becomes the selected one, so inserting again carries on from there.
    Select(&line->InsertPoint(*object));
}

void LevelEditor::ToggleLowWalls() {
    std::vector<LevelEditorRoot*> roots;
    stage_->FindAll(roots);
    // Taken from root_ and given to all roots, so that the arena behind the scene follows.
    // SaveLayout does not write this flag, hence no BeginChange.
    const bool isLow = !root_->HasLowWalls;
    for (LevelEditorRoot* root : roots) root->HasLowWalls = isLow;
}

void LevelEditor::ChangeTileSize(float change) {
    constexpr float kSmallest = 0.5f;
    BeginChange();
    // Never goes below the smallest size: 1 changed by -0.75 gives 0.5, not 0.25.
    root_->PathFindingTileSize = std::max(kSmallest, root_->PathFindingTileSize + change);
}

void LevelEditor::Save() {
    if (!source_) {
        status_ = "There are no sources here: nothing can be saved.";
        return;
    }
    try {
        const WorldLayoutTemplate layout = Layout();
        // The source gets both the last saved state and the new one. saved_ moves on only after
        // this has returned; if it throws, the next try still starts from the same state and the
        // scene still counts as unsaved.
        source_->Save(saved_, layout);
        saved_ = layout;
        isSaved_ = true;
        status_ = "Saved to " + source_->File().filename().string() + ". Build to play on it.";
    } catch (const std::exception& error) {  // the disk's own among them
        status_ = std::string("Not saved: ") + error.what();
    }
}

// --- Input

void LevelEditor::Update() {
    if (!stage_) return gui_->Hide(*this);  // another scene has come
    // Keys wait once a thing has moved, so that no command cuts into a drag. Before the first
    // movement they still work, which is how the held thing can vanish under the pointer.
    const bool isDragging = held_ == Held::Thing && hasMoved_;
    if (!gui_->WantsKeys() && !isDragging) UpdateKeys();
    UpdatePointer();
}

void LevelEditor::UpdatePointer() {
    const Input& input = engine_->input;
    const bool isTouched = !input.Touches().empty();
    // The first touch goes before the mouse; further touches are not looked at.
    const glm::vec2 pixel = isTouched ? input.Touches()[0].position : input.MousePosition();
    view_->Zoom(input.Wheel().y);
    if (!isTouched && !input.ButtonHeld(0)) {
        // The button may have been down and up again since the last picture.
        for (const WindowEvent& event : input.Events()) {
            const bool isPress = event.kind == WindowEvent::Kind::PointerDown;
            // Only one press is taken: the first that reaches the floor sets held_, and later ones
            // are passed over. Release follows in the same frame, so a quick click selects like a
            // slow one.
            if (held_ != Held::Nothing || !isPress || event.pointer < Input::kMouse) continue;
            Press(view_->SightThrough(event.position));
        }
        return Release();
    }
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

// A thing that is selected already is dragged; a click alone goes on to what lies below it.
void LevelEditor::Press(const Ray& sight) {
    const auto floor = sight.Hit({0, 0, 0}, {0, 1, 0});
    // Nothing is held yet, so while the button stays down the next frame tries again.
    if (!floor) return;
    pressed_ = sight;
    heldAt_ = *floor;
    hasMoved_ = false;
    // Stays so unless a thing is hit below, so dragging from an empty spot moves the view.
    held_ = Held::View;
    if (tools_->AsksPath()) return tools_->AddPathEnd(*floor);
    const std::vector<PickedThing> things = FindThingsAt(Root(), Selected(), sight);
    if (things.empty()) return Select(nullptr);
    const auto selected = std::ranges::find(things, Selected(), &PickedThing::object);
    // A corner comes before its line.
    const bool isCorner = ILevelEditorLine::Of(things[0].object) != nullptr;
    // With a line selected and one of its corners on top, the corner is taken. Otherwise the
    // selected thing is kept wherever it lies in the pile, so that it can be dragged from under
    // others.
    wasSelected_ = isCorner ? selected == things.begin() : selected != things.end();
    const PickedThing& taken = wasSelected_ ? *selected : things[0];
    Select(taken.object);
    // The place on the thing replaces that on the floor, so Drag works at the height where it was
    // gripped.
    heldAt_ = taken.place;
    held_ = Held::Thing;
}

void LevelEditor::Drag(const Ray& sight) {
    const auto place = sight.Hit(heldAt_, {0, 1, 0});
    if (!place) return;
    const glm::vec3 way = *place - heldAt_;
    // heldAt_ is not moved on here: for the view the way is measured from the point that was
    // pressed, for a thing from where it was last.
    if (held_ == Held::View) return view_->Drag(way);
    if (way == glm::vec3(0) || !Selected()) return;  // the selected thing may have been deleted
    // Only the first movement begins a change, so a drag over many frames is undone at once.
    if (!std::exchange(hasMoved_, true) && !tools_->Owns(Selected())) BeginChange();
    Move(way);
    heldAt_ = *place;
    tools_->ForgetGrid();
}

void LevelEditor::Release() {
    view_->LetGo();
    // Goes on to the next thing only after a click without movement on what was selected before.
    // Also called in frames where nothing is held, and then ends here.
    if (std::exchange(held_, Held::Nothing) != Held::Thing || hasMoved_ || !wasSelected_) return;
    const std::vector<SceneObject*> things = FindAt(pressed_);
    const int index = IndexOf(things, selected_.Get());
    // Goes round in a circle: of three things, index 2 is followed by 3 % 3 = 0.
    if (!things.empty()) Select(things[static_cast<size_t>(index + 1) % things.size()]);
}

}  // namespace grindle
