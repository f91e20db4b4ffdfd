/*
 * Finds the line that an object belongs to and adds points to it. The points are objects below
 * that of the line, so their places are read from the scene each time.
 */
#include "devtools/leveleditor/level_editor_line.h"

#include "engine/frame/engine.h"
#include "foundation/utils/lists.h"

namespace grindle {

ILevelEditorLine* ILevelEditorLine::Find(const SceneObject* object) {
    auto* own = object ? object->Get<ILevelEditorLine>() : nullptr;
    return own ? own : Of(object);
}

ILevelEditorLine* ILevelEditorLine::Of(const SceneObject* point) {
    const SceneObject* parent = point ? point->Parent() : nullptr;
    auto* line = parent ? parent->Get<ILevelEditorLine>() : nullptr;
    // Having a line as parent is not enough: other children are not points.
    return line && Contains(line->PointObjects(), point) ? line : nullptr;
}

std::vector<glm::vec3> ILevelEditorLine::Points() const {
    std::vector<glm::vec3> points;
    for (const SceneObject* point : PointObjects()) points.push_back(point->transform.Position());
    return points;
}

SceneObject& ILevelEditorLine::InsertPoint(SceneObject& behind) const {
    const std::vector<glm::vec3> points = Points();
    const auto index = static_cast<size_t>(IndexOf(PointObjects(), &behind));
    // An open line is carried on straight: behind the last of x 0 and 4, next is 8 and the new
    // point lies at 6. This needs a point before it.
    const bool isEnd = index + 1 == points.size() && !IsClosed();
    const glm::vec3 next =
        isEnd ? 2.0f * points[index] - points[index - 1] : points[(index + 1) % points.size()];
    SceneObject& point = behind.GetEngine()->Create(std::to_string(index + 1), behind.Parent());
    point.transform.SetPosition((points[index] + next) * 0.5f);
    point.SetSiblingIndex(behind.SiblingIndex() + 1);
    return point;
}

}  // namespace grindle
