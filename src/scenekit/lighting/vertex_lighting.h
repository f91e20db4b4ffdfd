#pragma once

#include <functional>
#include <vector>

#include "engine/render/stage/mesh_drawable.h"
#include "scenekit/lighting/light_probe.h"

namespace grindle {

// Gives a mesh the light that was stored for each of its vertices when the scene was made.
class VertexLighting : public Component {
  public:
    std::vector<Colour> colorHolder;

    void OnWake() override;

    static constexpr auto Fields() { return FieldsOf<&VertexLighting::colorHolder>(); }
};

// Paints the light of the probes into the vertices of a mesh. Done anew, it begins with the mesh as
// it was made.
class LightProbesToVertColour : public Component {
  public:
    enum class BlendMode {
        overWrite,
        multiply,    // with the colours of the mesh
        smartBlend,  // the same, and what is light already stays light
    };
    BlendMode blendMode = BlendMode::smartBlend;
    bool isShadowed = false;       // the colours then have no opacity
    bool perVertProbeRef = false;  // one probe for each vertex, or one for all

    // The light at a point of the world.
    using Sampler = std::function<LightProbe(glm::vec3)>;
    void Bake(const Sampler& sample);
    // Puts the mesh back as it was made.
    void LinkMesh();

    static constexpr auto Fields() {
        using L = LightProbesToVertColour;
        return FieldsOf<&L::blendMode, &L::isShadowed, &L::perVertProbeRef>();
    }

  private:
    Colour Blend(const Colour& light, const Colour& base) const;

    std::shared_ptr<const Mesh> srcMesh_;
};

}  // namespace grindle
