/*
 * Finds the objects under a sight ray. FindThingsAt feeds the candidates to a Picker, which
 * measures on the floor plan how near the ray comes to each at several heights and keeps those
 * within reach, and Take then puts them in order. The size handed over with a candidate is both
 * its reach and its rank, so changing one changes the other.
 */
#include "devtools/leveleditor/editor_picking.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <optional>

#include "devtools/leveleditor/level_editor_root.h"
#include "devtools/leveleditor/level_editor_shapes.h"
#include "devtools/leveleditor/physics_tests.h"
#include "engine/objects/scene_object.h"

namespace grindle {
namespace {

// The size of a handle, however small the thing is.
constexpr float kNodeSize = 0.7f;

// Takes the least distance to any segment; a closed line also has one from its last point to its
// first. No points, or a single one on an open line, leave 1e9, which is out of reach.
float DistanceToLine(glm::vec3 point, const std::vector<glm::vec3>& points, bool closed) {
    float nearest = 1e9f;
    for (size_t i = 0; i + (closed ? 0 : 1) < points.size(); ++i) {
        const glm::vec3 from = points[i];
        const glm::vec3 along = points[(i + 1) % points.size()] - from;
        // This is the squared length, so the quotient below is a fraction of the segment. From
        // (0,0,0) to (4,0,0) with the point (1,0,3) it is 4 / 16 = 0.25, and the distance is 3.
        const float length = glm::dot(along, along);
        const float at =
            length > 0 ? std::clamp(glm::dot(point - from, along) / length, 0.0f, 1.0f) : 0;
        nearest = std::min(nearest, glm::distance(point, from + along * at));
    }
    return nearest;
}

bool IsTest(const SceneObject* object) {
    return object->Get<PhysicsTestController>() || object->Get<CapsuleTestTester>();
}

class Picker {
  public:
    explicit Picker(const Ray& sight) : sight_(sight) {}

    // A wall is hit before the floor behind it: who looks at it from above looks at its top. It is
    // touched where the sight comes nearest to its middle.
    template <class Distance>
    void Add(SceneObject& object, float size, float height, Distance distanceOf) {
        constexpr float kStep = 0.1f;
        std::optional<glm::vec3> touched;
        float nearest = size;
        // Goes down from the top in steps: a height of 0.25 is tried at 0.25, 0.2, 0.1 and 0.
        // Since nearest starts as the size, anything farther away is never touched, and of equal
        // distances the lower plane wins.
        for (int i = static_cast<int>(std::ceil(height / kStep)); i >= 0; --i) {
            const float above = std::min(static_cast<float>(i) * kStep, height);
            const auto place = sight_.Hit({0, above, 0}, {0, 1, 0});
            // The distance ignores height, while the place that is kept has it. A ray that misses
            // the plane counts as far out of reach.
            const float distance = place ? distanceOf(glm::vec3(place->x, 0, place->z)) : 1e9f;
            if (distance > nearest) continue;
            nearest = distance;
            touched = place;
        }
        if (touched) things_.push_back({&object, *touched, size});
    }
    void AddRound(SceneObject& object, float size, float height = 0) {
        glm::vec3 centre = object.transform.Position();
        centre.y = 0;
        Add(object, size, height, [&](glm::vec3 place) { return glm::distance(place, centre); });
    }

    std::vector<PickedThing> Take() {
        std::ranges::stable_sort(things_, {}, &PickedThing::size);
        // Both steps are stable, so the order by size survives within the tests and within the
        // rest. Partitioning has to come second, or the sort would mix the groups again.
        std::ranges::stable_partition(things_, &IsTest, &PickedThing::object);
        return std::move(things_);
    }

  private:
    const Ray sight_;
    std::vector<PickedThing> things_;
};

}  // namespace

std::vector<PickedThing> FindThingsAt(const LevelEditorRoot& root, const SceneObject* selected,
                                      const Ray& sight) {
    Picker picker(sight);
    if (const ILevelEditorLine* line = ILevelEditorLine::Find(selected)) {
        for (SceneObject* point : line->PointObjects()) {
            picker.AddRound(*point, ILevelEditorLine::kPointSize, line->Height());
        }
    }
    for (ILevelEditorNode* node : root.AllNodes()) {
        picker.AddRound(node->Part().Object(), kNodeSize);
    }
    std::vector<CapsuleTestTester*> capsules;
    root.Object().FindAll(capsules);
    for (CapsuleTestTester* capsule : capsules) {
        picker.AddRound(capsule->Object(), capsule->TestRadius);
    }
    constexpr float kThinnest = 0.45f;
    std::vector<OldLevelEditorCircle*> circles;
    root.Object().FindAll(circles);
    for (OldLevelEditorCircle* circle : circles) {
        // The widened radius also counts for the order: a circle of 0.1 ranks as 0.45, still ahead
        // of a node with its 0.7.
        picker.AddRound(circle->Object(), std::max(circle->radius, kThinnest), circle->Height());
    }
    std::vector<ILevelEditorLine*> lines;
    root.Object().FindAll(lines);
    for (ILevelEditorLine* line : lines) {
        const std::vector<glm::vec3> points = line->Points();
        picker.Add(
            line->Part().Object(), std::max(line->HalfWidth(), kThinnest), line->Height(),
            [&](glm::vec3 place) { return DistanceToLine(place, points, line->IsClosed()); });
    }
    return picker.Take();
}

}  // namespace grindle
