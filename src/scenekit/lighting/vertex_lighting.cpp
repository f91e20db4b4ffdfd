/*
 * Lights a mesh through its vertex colours, by giving the drawable a recoloured copy and leaving
 * the const mesh as it is. VertexLighting does so on waking, with stored colours;
 * LightProbesToVertColour does so on each Bake, with probes from the sampler. The latter keeps the
 * first mesh it finds in srcMesh_ and starts from it each time, so repeated baking does not pile
 * up.
 */
#include "scenekit/lighting/vertex_lighting.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/mat4x4.hpp>

#include "engine/objects/scene_object.h"
#include "foundation/logging/logger.h"

namespace grindle {
namespace {

// Indices and bones are taken over, so the vertices must keep their number and order.
std::shared_ptr<const Mesh> WithVertices(const Mesh& mesh, std::vector<MeshVertex> vertices) {
    return std::make_shared<Mesh>(std::move(vertices), mesh.Indices(), mesh.Bones());
}

Colour ColourOf(const MeshVertex& vertex) {
    constexpr float kMost = 255;
    const Colour32 c = vertex.colour;
    return {static_cast<float>(c.r) / kMost, static_cast<float>(c.g) / kMost,
            static_cast<float>(c.b) / kMost, static_cast<float>(c.a) / kMost};
}

}  // namespace

void VertexLighting::OnWake() {
    auto* drawable = Object().Get<MeshDrawable>();
    if (!drawable || !drawable->mesh || colorHolder.empty()) return;
    std::vector<MeshVertex> vertices = drawable->mesh->Vertices();
    // Colours belong to vertices by index alone; when the counts differ, the mesh is left
    // unchanged.
    if (vertices.size() != colorHolder.size()) {
        return Logger::Warn("Stored light does not fit the mesh: " + ToString());
    }
    for (size_t i = 0; i < vertices.size(); ++i) vertices[i].colour = colorHolder[i];
    drawable->mesh = WithVertices(*drawable->mesh, std::move(vertices));
}

void LightProbesToVertColour::LinkMesh() {
    auto* drawable = Object().Get<MeshDrawable>();
    if (!drawable) return;
    // Only the first mesh found is remembered; later calls put it back in place of a baked one.
    if (!srcMesh_) srcMesh_ = drawable->mesh;
    drawable->mesh = srcMesh_;
}

void LightProbesToVertColour::Bake(const Sampler& sample) {
    LinkMesh();
    if (!srcMesh_) return;
    const Transform& transform = Object().transform;
    const glm::mat4 toWorld = transform.Matrix();
    const LightProbe whole = sample(transform.Position());
    std::vector<MeshVertex> vertices = srcMesh_->Vertices();
    for (MeshVertex& vertex : vertices) {
        // The 0 keeps the object's translation out of a direction, while the 1 below includes it
        // for a point. Normalizing undoes scale, as Light needs a unit vector.
        const glm::vec3 normal = glm::normalize(glm::vec3(toWorld * glm::vec4(vertex.normal, 0)));
        const glm::vec3 place(toWorld * glm::vec4(vertex.position, 1));
        const Colour light = (perVertProbeRef ? sample(place) : whole).Light(normal);
        vertex.colour = Blend(light, ColourOf(vertex));
    }
    Object().Get<MeshDrawable>()->mesh = WithVertices(*srcMesh_, std::move(vertices));
}

// With light 0.5 and base 0.8, overWrite gives 0.5 and multiply 0.4. For smartBlend the sum is
// clamped to 1, so the light stays 0.5; with 0.2 and 0.3 it gives 0.2 * 0.5 = 0.1.
Colour LightProbesToVertColour::Blend(const Colour& light, const Colour& base) const {
    const auto sum = [](float a, float b) { return std::clamp(a + b, 0.0f, 1.0f); };
    Colour blended = light;
    if (blendMode == BlendMode::multiply) blended = light * base;
    if (blendMode == BlendMode::smartBlend) {
        blended = light * Colour(sum(base.r, light.r), sum(base.g, light.g), sum(base.b, light.b));
    }
    return isShadowed ? blended.WithAlpha(0) : blended;
}

}  // namespace grindle
