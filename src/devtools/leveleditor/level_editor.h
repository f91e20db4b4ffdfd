#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "devtools/gui/dev_tool.h"
#include "devtools/leveleditor/editor_picking.h"
#include "devtools/leveleditor/level_editor_tools.h"
#include "devtools/leveleditor/level_editor_view.h"
#include "devtools/leveleditor/level_scene_source.h"
#include "foundation/signals/connection.h"

namespace grindle {

class Container;
class Engine;
class LevelEditorRoot;
class Prototypes;
struct GameConfig;

// Edits one scene of the game with the mouse: walls and places, and the nodes of its script. A
// script is shown in the arena that it plays in.
class LevelEditor : public DevTool {
  public:
    // Throws an ArgumentError that names all scenes when there is no such one.
    LevelEditor(Container& app, const std::string& scene);
    ~LevelEditor() override;

    LevelEditorRoot& Root() const { return *root_.Get(); }
    // Selects a shape, a point of a line, or a node; null for nothing.
    void Select(SceneObject* object);
    SceneObject* Selected() const { return selected_.Get(); }
    std::string DescribeSelected() const;

    // Each change can be taken back, and what was taken back can be done again.
    void Move(glm::vec3 way);
    void Turn(float degrees);
    void Duplicate();
    void Delete();
    void InsertPoint();  // behind the selected one
    void Undo();
    void Redo();

    // Saves the scene; Status says what came of it.
    void Save();
    const std::string& Status() const { return status_; }
    // Whether the window may close. False where something would be lost, but only once.
    bool MayClose();
    WorldLayoutTemplate Layout() const;

    void DrawGui(DevGui& gui) override;

  private:
    void Open(const WorldLayoutTemplate& layout);
    void ShowArenaOf(const GameConfig& config, const std::string& scene);
    void BeginChange();
    void StepBack(std::vector<WorldLayoutTemplate>& from, std::vector<WorldLayoutTemplate>& to);
    void SelectNamed(const std::string& name, int point);  // a point of it, unless that is -1
    bool IsFixed(const SceneObject& object);

    void Update();
    void UpdateKeys();
    void UpdatePointer();
    void Press(const Ray& sight);
    void Drag(const Ray& sight);
    void Release();
    std::vector<SceneObject*> FindAt(const Ray& sight) const;

    struct Command;
    std::vector<Command> Commands();
    std::vector<Command> Places();  // what the selected shape can be to the level
    void DrawCommands(DevGui& gui, const std::vector<Command>& commands);
    void ToggleLowWalls();
    void ChangeTileSize(float change);

    class Picture;

    Connection frames_;
    Engine* engine_ = nullptr;
    DevGui* gui_ = nullptr;
    Prototypes* prototypes_ = nullptr;
    std::optional<LevelSceneSource> source_;
    std::string scene_;
    WorldLayoutTemplate loaded_;             // from which unchanged things are taken
    WorldLayoutTemplate saved_;              // as the file had it when it was last read or written
    std::vector<WorldLayoutTemplate> undo_;  // as it was before each change
    std::vector<WorldLayoutTemplate> redo_;
    bool isSaved_ = true;  // or lost on purpose
    std::string status_;

    Weak<SceneObject> stage_;  // holds all that is in the scene
    Weak<LevelEditorRoot> root_;
    std::optional<LevelEditorView> view_;
    std::optional<LevelEditorTools> tools_;
    Weak<SceneObject> selected_;

    enum class Held { Nothing, View, Thing };
    Held held_ = Held::Nothing;
    glm::vec3 heldAt_{0};  // the point under the pointer; it moves on that height
    Ray pressed_;
    bool hasMoved_ = false;
    bool wasSelected_ = false;  // the thing that was pressed
};

}  // namespace grindle
