#pragma once

#include <vector>

#include "config/gameplay/layout.h"
#include "engine/render/stage/drawable.h"
#include "simulation/spatial/circle_shape.h"
#include "simulation/spatial/line_shape.h"

namespace grindle {

class LevelEditorRoot;

// How high shapes of a layer are shown.
float GetHeight(PhysicsLayer layer);

// Which segments of a line are as they should be: none has no length, and a closed one runs clockwise
// around a convex area.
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
    // Whether it overlaps anything of its own layer.
    bool IsOverlapping() const;
    // As it is drawn. What can be seen through lies flat on the floor.
    float Height() const;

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

    // Whoever leads, both are there then.
    void PlaceAt(glm::vec3 place);
    void SetShape(const PhysicsCircleTemplate& circle, PhysicsLayer layer);
    // What has not been changed stays as it was written.
    void Save(PhysicsCircleTemplate& circle) const;

    CircleShape& TypedShape() { return shape_; }
    const Shape* GetShape() const override { return &shape_; }
    bool Refresh() override;
    void Draw(DrawList& list) override;

  private:
    CircleShape shape_{FVector(), FixedNumber::One};
};

// Its points are the children of its object.
class OldLevelEditorLine : public OldLevelEditorShape {
  public:
    static constexpr float kPointSize = 0.45f;  // of a handle
    // The line that an object is a point of, or null.
    static OldLevelEditorLine* Of(const SceneObject* point);

    float Radius = 0;
    bool Closed = false;

    void SetShape(const PhysicsLineTemplate& line, PhysicsLayer layer);
    void Save(PhysicsLineTemplate& line) const;
    std::vector<glm::vec3> Points() const;
    SceneObject& AddPoint(glm::vec3 place, size_t index);

    const Shape* GetShape() const override { return shape_.get(); }
    bool Refresh() override;
    void Draw(DrawList& list) override;

  private:
    std::unique_ptr<LineShape> shape_;  // never changes, so a change makes a new one
};

}  // namespace grindle
