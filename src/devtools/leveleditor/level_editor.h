#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "devtools/gui/dev_tool.h"
#include "devtools/leveleditor/level_scene_source.h"
#include "devtools/leveleditor/physics_tests.h"
#include "foundation/signals/connection.h"

namespace grindle {

class Camera;
class Container;
class Engine;
class Gizmos;
class ILevelEditorNode;
class LevelEditorRoot;
struct GameConfig;

// Edits one scene of the game with the mouse: walls and places, and the nodes of its script. A script is
// shown in the arena that it plays in.
class LevelEditor : public DevTool {
  public:
    // Throws an ArgumentError that names all scenes when there is no such one.
    LevelEditor(Container& app, const std::string& scene);
    ~LevelEditor() override;

    LevelEditorRoot& Root() const { return *root_.Get(); }
    // A shape, a point of a line, or a node; null for nothing.
    void Select(SceneObject* object);
    SceneObject* Selected() const { return selected_.Get(); }
    std::string DescribeSelected() const;
    // All at this place of the floor, the smallest first.
    std::vector<SceneObject*> FindAt(glm::vec3 floor) const;

    // Each can be taken back, but not the one before it.
    void Move(glm::vec3 way);
    void Turn(float degrees);
    void Duplicate();
    void Delete();
    void InsertPoint();  // behind the selected one
    void Undo();

    // What happened is in Status.
    void Save();
    const std::string& Status() const { return status_; }
    WorldLayoutTemplate Layout() const;

    void DrawGui(DevGui& gui) override;

  private:
    void Open(const WorldLayoutTemplate& layout);
    void ShowArenaOf(const GameConfig& config, const std::string& scene);
    void BeginChange();

    void Update();
    void UpdateKeys();
    void UpdatePointer();
    void Press(glm::vec3 floor);
    void Release();
    std::optional<glm::vec3> FloorAt(glm::vec2 pixel) const;
    void Zoom(float steps);
    void ExtendPath(glm::vec3 place);

    struct Command;
    std::vector<Command> Commands();
    std::vector<Command> Places();  // what the selected shape can be to the level
    void DrawCommands(DevGui& gui, const std::vector<Command>& commands);
    void ToggleTool(SceneObject*& tool, const char* name);

    class Picture;
    void Draw(Gizmos& gizmos);
    void DrawNodes(Gizmos& gizmos);
    void DrawSelection(Gizmos& gizmos) const;

    Connection frames_;
    Engine* engine_ = nullptr;
    DevGui* gui_ = nullptr;
    std::optional<LevelSceneSource> source_;
    std::string scene_;
    WorldLayoutTemplate loaded_;  // from which unchanged things are taken
    std::optional<WorldLayoutTemplate> undo_;
    std::string status_;

    Weak<SceneObject> stage_;  // of all that is here
    Weak<LevelEditorRoot> root_;
    Weak<Camera> camera_;
    Weak<SceneObject> selected_;

    enum class Drag { None, View, Thing };
    Drag drag_ = Drag::None;
    glm::vec3 held_{0};  // the point of the floor under the pointer
    bool hasMoved_ = false;
    bool wasSelected_ = false;  // what was pressed

    std::optional<WorldGizmos> grid_;
    bool asksPath_ = false;
    std::vector<glm::vec3> pathEnds_;
    std::vector<glm::vec3> path_;
    SceneObject* testCircle_ = nullptr;
    SceneObject* capsule_ = nullptr;
};

}  // namespace grindle
