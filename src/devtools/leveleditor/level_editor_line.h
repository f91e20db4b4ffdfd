#pragma once

#include <glm/vec3.hpp>
#include <vector>

namespace grindle {

class Component;
class SceneObject;

// A line whose points are children of its object: a shape of the level, or that of a node.
class ILevelEditorLine {
  public:
    static constexpr float kPointSize = 0.45f;  // of a handle

    // The line that the object is or is a point of, or null.
    static ILevelEditorLine* Find(const SceneObject* object);
    // The line that the object is a point of, or null.
    static ILevelEditorLine* Of(const SceneObject* point);

    virtual Component& Part() = 0;
    virtual std::vector<SceneObject*> PointObjects() const = 0;
    virtual bool IsClosed() const = 0;
    virtual float HalfWidth() const = 0;
    virtual float Height() const = 0;  // as it is drawn

    std::vector<glm::vec3> Points() const;
    // Adds a point half way to the next one, or beyond the end.
    SceneObject& InsertPoint(SceneObject& behind) const;

  protected:
    ~ILevelEditorLine() = default;
};

}  // namespace grindle
