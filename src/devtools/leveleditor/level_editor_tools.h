#pragma once

#include <optional>
#include <string>
#include <vector>

#include "devtools/leveleditor/physics_tests.h"

namespace grindle {

class LevelEditorRoot;

// What developers try on the shapes of a scene: where bots can walk, and what a hero would run
// into. Its things lie among those of the scene, but are none of it.
class LevelEditorTools {
  public:
    explicit LevelEditorTools(LevelEditorRoot& root) : root_(root) {}

    bool ShowsGrid() const { return showsGrid_; }
    void ToggleGrid() { showsGrid_ = !showsGrid_; }

    // Whether a path is shown between the last two places that were asked for.
    bool AsksPath() const { return asksPath_; }
    void TogglePath();
    void AddPathEnd(glm::vec3 place);
    bool FindsNoPath() const { return pathEnds_.size() == 2 && path_.empty(); }

    // How the test circle looks ahead: in steps, then with one cast, then not at all.
    std::string TestCircle() const;
    void ChangeTestCircle(glm::vec3 place);
    bool HasCapsule() const { return static_cast<bool>(capsule_); }
    void ToggleCapsule(glm::vec3 place);

    bool Owns(const SceneObject* object) const;
    // Forgets the grid, as the scene is another one now.
    void ForgetGrid() { grid_.reset(); }
    void Draw(Gizmos& gizmos);

  private:
    void MakeGrid();

    LevelEditorRoot& root_;
    std::optional<WorldGizmos> grid_;
    bool showsGrid_ = false;
    bool asksPath_ = false;
    std::vector<glm::vec3> pathEnds_;
    std::vector<glm::vec3> path_;
    Weak<PhysicsTestController> testCircle_;
    Weak<CapsuleTestTester> capsule_;
};

}  // namespace grindle
