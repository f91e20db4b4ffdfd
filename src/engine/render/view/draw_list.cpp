/*
 * Gathers what is drawn in one frame, drops meshes outside the camera's view and puts the rest
 * into drawing order. Start comes first, because each Add tests and measures against the view
 * stored there. Skinned meshes share one bone array, of which an item holds only its range. Sorted
 * reorders the items in place by their shaders, so ReplaceShaders has to run before it.
 */
#include "engine/render/view/draw_list.h"

#include <algorithm>
#include <functional>
#include <glm/geometric.hpp>
#include <tuple>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

float LargestScale(const glm::mat4& pose) {
    float square = 0;
    for (int i = 0; i < 3; ++i) {
        const glm::vec3 axis(pose[i]);
        square = std::max(square, glm::dot(axis, axis));
    }
    return std::sqrt(square);
}

}  // namespace

void DrawList::Start(const View& view, const Lighting& lighting, float seconds) {
    view_ = view;
    lighting_ = lighting;
    seconds_ = seconds;
    items_.clear();
    bones_.clear();
    marks.Clear();
    sprites.Clear();
}

void DrawList::Add(const Mesh& mesh, const Material& material, const glm::mat4& pose) {
    const glm::vec3 centre = pose * glm::vec4(mesh.Centre(), 1);
    // The longest axis scales the sphere: a mesh stretched 1, 2 and 3 times is tested with 3 times
    // its radius, so no part in view is lost.
    if (!view_.Sees(centre, mesh.Radius() * LargestScale(pose))) return;
    items_.push_back({&mesh, material, pose, 0, 0, view_.Distance(centre)});
}

void DrawList::Add(const Mesh& mesh, const Material& material, std::span<const glm::mat4> bones) {
    if (bones.empty() || bones.size() > kMaxBones) throw ArgumentError("Too many or no bones.");
    // The bones stay within the body, so the first one says where it is.
    const glm::vec3 centre = bones[0] * glm::vec4(mesh.Centre(), 1);
    // Half the radius more leaves room for limbs that other bones move outwards.
    if (!view_.Sees(centre, 1.5f * mesh.Radius() * LargestScale(bones[0]))) return;
    // The first bone is the array's size before the insertion below: with 7 bones stored, 10 new
    // ones take 7 to 16.
    items_.push_back(
        {&mesh, material, bones[0], bones_.size(), bones.size(), view_.Distance(centre)});
    bones_.insert(bones_.end(), bones.begin(), bones.end());
}

void DrawList::ReplaceShaders(Shader shader) {
    for (Item& item : items_) {
        if (IsTransparent(item.material.shader) == IsTransparent(shader)) {
            item.material.shader = shader;
        }
    }
}

void DrawList::MarkFloor(glm::vec3 place) {
    marks.SetSpace({{1, 0, 0, 0}, {0, 0, 1, 0}, {0, 1, 0, 0}, {place, 1}},
                   view_.PixelsPerUnit(place));
}

void DrawList::MarkAboveFloor(glm::vec3 place) {
    constexpr float kAboveWhatGrows = 0.05f;
    MarkFloor(place + glm::vec3(0, kAboveWhatGrows, 0));
}

const std::vector<DrawList::Item>& DrawList::Sorted() {
    const auto isBefore = [](const Item& a, const Item& b) {
        const bool through = IsTransparent(a.material.shader);
        if (through != IsTransparent(b.material.shader)) return !through;
        if (through) return a.distance > b.distance;
        const auto kind = [](const Item& item) {
            return std::tuple(item.bones == 0, item.mesh->Radius(), item.material.shader);
        };
        // False sorts before true, so skinned meshes come before the others.
        if (kind(a) != kind(b)) return kind(a) < kind(b);
        // Unrelated pointers have a dependable order only through std::less.
        if (a.mesh != b.mesh) return std::less<>()(a.mesh, b.mesh);
        return a.distance < b.distance;
    };
    std::sort(items_.begin(), items_.end(), isBefore);
    return items_;
}

}  // namespace grindle
