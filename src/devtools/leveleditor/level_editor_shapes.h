#pragma once

#include <vector>

#include "config/gameplay/layout.h"
#include "devtools/leveleditor/level_editor_line.h"
#include "engine/render/stage/drawable.h"
#include "simulation/spatial/circle_shape.h"
#include "simulation/spatial/line_shape.h"

namespace grindle {

class LevelEditorRoot;

// How high shapes of a layer are shown.
float GetHeight(PhysicsLayer layer);
// The height in this scene, and with that colour: what can be seen through lies flat on the floor.
float GetHeight(const LevelEditorRoot* root, Colour colour, float height);

// Which segments of a line are as they should be: none has no length, and a closed one runs
// clockwise around a convex area.
std::vector<bool> FindValidSegments(const std::vector<glm::vec3>& points, bool closed);

// A line as it is drawn, with what is wrong marked.
void DrawLine(DrawList& list, const std::vector<glm::vec3>& points, bool closed, float radius,
              float height, Colour colour);

// One shape of a level, as a thing in the scene. Whoever moves the object moves the shape.
class OldLevelEditorShape : public Drawable {
  public:
    PhysicsLayer Layer = PhysicsLayer::Unknown;
    int Uid = 0;

    virtual const Shape* GetShape() const = 0;
    // Makes the shape as the scene has it; false when it is so already.
    virtual bool Refresh() = 0;
    // Whether the shape overlaps anything of its own layer.
    bool IsOverlapping() const;
    float Height() const;  // as it is drawn

    void OnDisable() override;
    void OnUpdate() override;

  protected:
    LevelEditorRoot* EditorWorld() const;
    Colour GetColour() const;
    // Puts the shape into the editor's world in place of the old one.
    void Enter(Shape& shape, Shape* old);

  private:
    mutable Weak<LevelEditorRoot> editorWorld_;  // once it was found
};

class OldLevelEditorCircle : public OldLevelEditorShape {
  public:
    float radius = 1;
    bool followsShape = false;  // the other way round: the object goes where the shape is

    // Moves both the shape and the object there, whoever leads.
    void PlaceAt(glm::vec3 place);
    void SetShape(const PhysicsCircleTemplate& circle, PhysicsLayer layer);
    // Writes the shape down. What has not been changed stays as it was written.
    void Save(PhysicsCircleTemplate& circle) const;

    CircleShape& TypedShape() { return shape_; }
    const Shape* GetShape() const override { return &shape_; }
    bool Refresh() override;
    void Draw(DrawList& list) override;

  private:
    CircleShape shape_{FVector(), FixedNumber::One};
};

// A line, whose points are the children of its object.
class OldLevelEditorLine : public OldLevelEditorShape, public ILevelEditorLine {
  public:
    float Radius = 0;
    bool Closed = false;

    void SetShape(const PhysicsLineTemplate& line, PhysicsLayer layer);
    void Save(PhysicsLineTemplate& line) const;

    Component& Part() override { return *this; }
    std::vector<SceneObject*> PointObjects() const override;
    bool IsClosed() const override { return Closed; }
    float HalfWidth() const override { return Radius; }
    float Height() const override { return OldLevelEditorShape::Height(); }

    const Shape* GetShape() const override { return shape_.get(); }
    bool Refresh() override;
    void Draw(DrawList& list) override;

  private:
    std::unique_ptr<LineShape> shape_;  // never changes, so a change makes a new one
};

}  // namespace grindle
