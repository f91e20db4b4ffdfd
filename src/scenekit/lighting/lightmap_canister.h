#pragma once

#include <string>
#include <vector>

#include "engine/objects/fields.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/render/stage/scene_lighting.h"

namespace grindle {

// Prototypes may write the ambient part.
void ReadValue(const AuthoredValue& from, SceneLighting& to);

// Carries baked light with a piece of scenery, so that it looks the same in another scene: while it
// is enabled, its lightmaps are the scene's, or among them, and its renderers point to theirs.
class LightmapCanister : public Component {
  public:
    static constexpr int kConflict = 21002;  // in the log

    // A renderer's place in the lightmaps of this canister.
    struct MeshLightmapData {
        MeshDrawable* renderer = nullptr;
        std::string rendererPath;  // for one that is not referred to, below the canister
        int lightmapIndex = 0;
        glm::vec4 lightmapScaleOffset{1, 1, 0, 0};

        static constexpr auto Fields() {
            using M = MeshLightmapData;
            return FieldsOf<&M::renderer, &M::rendererPath, &M::lightmapIndex,
                            &M::lightmapScaleOffset>();
        }
    };

    bool additive = true;  // keeps the lightmaps that are there
    bool applyAmbient = false;
    SceneLighting lighting{.ambientMode = AmbientMode::Flat};
    std::vector<MeshLightmapData> meshLightmapData;

    void Deploy();
    // Takes the light of the scene as it is now, for those who author it.
    void Capture(std::vector<MeshLightmapData> renderers);

    void OnEnable() override { Deploy(); }
    void OnDisable() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        using C = LightmapCanister;
        return FieldsOf<&C::additive, &C::applyAmbient, &C::lighting, &C::meshLightmapData>();
    }

  private:
    void ReportConflict(const LightmapCanister& other) const;
    void DeployLightmaps();
    void DeployAmbient();

    // The canister that deployed last.
    static inline Weak<LightmapCanister> current_;
    int lightmapStartIndex_ = -1;  // of its own among the scene's, once it has added them
};

}  // namespace grindle
