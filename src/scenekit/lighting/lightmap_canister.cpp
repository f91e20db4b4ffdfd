/*
 * Puts baked light into the scene lighting that canisters share, and takes it out again. Enabling
 * runs Deploy, which reports a clash with the canister that deployed last, adds or replaces
 * lightmaps, points renderers to them and may then set the ambient light. Removal depends on the
 * mode: a canister that is not additive clears the list in OnDisable, an additive one empties its
 * own places in OnDestroy.
 */
#include "scenekit/lighting/lightmap_canister.h"

#include <algorithm>
#include <utility>

#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"

namespace grindle {

// A name that is not written leaves its value as it was; lightmaps, their mode and probes are not
// read here.
void ReadValue(const AuthoredValue& from, SceneLighting& to) {
    const auto read = [&](std::string_view name, auto& value) {
        if (const auto written = from.Find(name)) ReadValue(*written, value);
    };
    read("ambientMode", to.ambientMode);
    read("ambientLight", to.ambientLight);
    read("ambientSky", to.ambientSky);
    read("ambientEquator", to.ambientEquator);
    read("ambientGround", to.ambientGround);
    read("ambientIntensity", to.ambientIntensity);
}

void LightmapCanister::Deploy() {
    // An additive canister keeps its start index when disabled, so enabling it again adds nothing
    // twice. One that is not additive stays at -1 and deploys each time.
    if (lightmapStartIndex_ >= 0) return;
    const LightmapCanister* other = current_.Get();
    if (other && other != this) ReportConflict(*other);
    current_ = this;
    DeployLightmaps();
    if (applyAmbient) DeployAmbient();
}

// Two additive canisters may coexist, but the scene has only one lightmapsMode, so theirs must
// agree. This only logs; Deploy goes on regardless.
void LightmapCanister::ReportConflict(const LightmapCanister& other) const {
    if (!additive || !other.additive) {
        Logger::Error(kConflict, "Detected multiple lightmap canisters in the same scene: " +
                                     other.ToString() + " and " + ToString() +
                                     " perhaps turn on 'additive' mode?");
    } else if (lighting.lightmapsMode != other.lighting.lightmapsMode) {
        Logger::Error(kConflict, "Conflicting lightmap modes with existing LightmapCanister: " +
                                     std::string(NameOf(lighting.lightmapsMode)) + " vs " +
                                     std::string(NameOf(other.lighting.lightmapsMode)) + ".");
    }
}

void LightmapCanister::DeployLightmaps() {
    SceneLighting& scene = GetEngine().stage.lighting;
    if (!additive) scene.lightmaps.clear();
    // Must be taken before the insertion, as it shifts the canister's own indices: with 3
    // lightmaps already there, index 1 becomes 4.
    const auto offset = static_cast<int>(scene.lightmaps.size());
    if (additive) lightmapStartIndex_ = offset;
    scene.lightmaps.insert(scene.lightmaps.end(), lighting.lightmaps.begin(),
                           lighting.lightmaps.end());
    scene.lightmapsMode = lighting.lightmapsMode;
    // An additive canister without probes leaves those of the scene; one that is not additive
    // replaces them even with null.
    if (lighting.lightProbes || !additive) scene.lightProbes = lighting.lightProbes;

    for (const MeshLightmapData& data : meshLightmapData) {
        MeshDrawable* renderer = data.renderer;
        if (!renderer) {
            const SceneObject* object = Object().FindPath(data.rendererPath);
            renderer = object ? object->Get<MeshDrawable>() : nullptr;
        }
        if (!renderer) continue;
        renderer->lightmapIndex = offset + data.lightmapIndex;
        renderer->lightmapScaleOffset = data.lightmapScaleOffset;
    }
}

// Sets all of the scene's light but what belongs to the lightmaps.
void LightmapCanister::DeployAmbient() {
    SceneLighting& scene = GetEngine().stage.lighting;
    // Starts from the whole of the canister's lighting and puts back the three parts
    // DeployLightmaps has just set; otherwise the lightmaps of other canisters would be lost.
    SceneLighting lit = lighting;
    lit.lightmaps = std::move(scene.lightmaps);
    lit.lightmapsMode = scene.lightmapsMode;
    lit.lightProbes = scene.lightProbes;
    scene = std::move(lit);
}

void LightmapCanister::OnDisable() {
    // If another canister has deployed since, the list is no longer this one's to clear.
    if (additive || current_ != this) return;
    GetEngine().stage.lighting.lightmaps.clear();
    current_ = nullptr;
}

void LightmapCanister::OnDestroy() {
    if (!additive) return;
    // The lightmaps of others keep their places.
    std::vector<std::shared_ptr<Texture>>& all = GetEngine().stage.lighting.lightmaps;
    const auto start = static_cast<size_t>(lightmapStartIndex_);
    // The list may have become shorter, since a canister that is not additive clears it; the fill
    // must not run past its end.
    if (lightmapStartIndex_ >= 0 && all.size() >= start + lighting.lightmaps.size()) {
        std::fill_n(all.begin() + lightmapStartIndex_, lighting.lightmaps.size(), nullptr);
    }
    if (current_ == this) current_ = nullptr;
}

void LightmapCanister::Capture(std::vector<MeshLightmapData> renderers) {
    // Saved first, because the next assignment overwrites all of lighting.
    const AmbientMode mode = lighting.ambientMode;
    lighting = GetEngine().stage.lighting;
    // A sky does not travel with the scenery.
    if (lighting.ambientMode == AmbientMode::Skybox) lighting.ambientMode = mode;
    meshLightmapData = std::move(renderers);
}

}  // namespace grindle
