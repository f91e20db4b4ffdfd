#include "engine/render/stage/screen_changes.h"

#include <algorithm>
#include <glm/common.hpp>
#include <span>

namespace grindle {
namespace {

void Grow(Rect& area, const Rect& part) {
    if (part.Empty()) return;
    area = area.Empty() ? part : Rect{glm::min(area.min, part.min), glm::max(area.max, part.max)};
}

// Adds the place of a mesh on the screen; false where it reaches behind the camera.
bool Grow(Rect& area, const DrawList::Item& item, const View& view) {
    const Mesh& mesh = *item.mesh;
    // Bones move a skin around its body.
    const glm::vec3 half =
        item.bones > 0 ? glm::vec3(1.5f * mesh.Radius()) : (mesh.Max() - mesh.Min()) * 0.5f;
    std::optional<Rect> bounds;
    for (int corner = 0; corner < 8; ++corner) {
        const glm::vec3 side(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
        const glm::vec3 point =
            view.ToScreen(item.pose * glm::vec4(mesh.Centre() + side * half, 1));
        if (point.z <= 0) return false;
        if (!bounds) bounds = Rect{point, point};
        bounds =
            Rect{glm::min(bounds->min, glm::vec2(point)), glm::max(bounds->max, glm::vec2(point))};
    }
    const float outline = view.Screen().y * 0.01f;
    Grow(area, bounds->Grown(outline));
    return true;
}

bool Moves(const Material& material) {
    const bool isEager = material.shader == Shader::Crowd && material.timeFill > 0;
    return isEager || MovesByItself(material.shader);
}

std::span<const glm::mat4> BonesOf(const DrawList::Item& item, const std::vector<glm::mat4>& all) {
    return std::span(all).subspan(item.firstBone, item.bones);
}

}  // namespace

std::optional<Rect> ScreenChanges::Find(Colour background, const DrawList& world,
                                        const SpriteBatch& overlay) {
    // A camera that moves, as in most matches, changes everything: no need to look any further.
    const bool isSameView =
        background_ == background && view_ == world.GetView() && lighting_ == world.GetLighting();
    std::optional<Rect> area;
    if (isSameView && isKnown_) {
        area.emplace();
        const bool isAlike = FindIn(world, *area) && FindIn(marks_, world.marks, nullptr) &&
                             FindIn(sprites_, world.sprites, nullptr) &&
                             FindIn(overlay_, overlay, &*area);
        if (!isAlike) area.reset();
    }
    drawn_.clear();
    background_ = background;
    view_ = world.GetView();
    lighting_ = world.GetLighting();
    isKnown_ = isSameView;
    if (!isKnown_) return std::nullopt;
    items_ = world.Items();
    bones_ = world.Bones();
    meshes_.clear();
    for (const DrawList::Item& item : items_) meshes_.push_back(item.mesh->Life());
    Keep(world.marks, marks_);
    Keep(world.sprites, sprites_);
    Keep(overlay, overlay_);
    return area;
}

void ScreenChanges::Forget() {
    isKnown_ = false;
    drawn_.clear();
}

// Adds to the area what looks different in the world; false where that is too much.
bool ScreenChanges::FindIn(const DrawList& world, Rect& area) const {
    if (world.Items().size() != items_.size()) return false;
    for (size_t i = 0; i < items_.size(); ++i) {
        const DrawList::Item& before = items_[i];
        const DrawList::Item& now = world.Items()[i];
        if (!meshes_[i].Alive()) return false;
        if (before == now && !Moves(now.material) &&
            std::ranges::equal(BonesOf(before, bones_), BonesOf(now, world.Bones()))) {
            continue;
        }
        if (!Grow(area, before, view_) || !Grow(area, now, view_)) return false;
    }
    return true;
}

// Without an area, any change is too much: what is flat in the world has its corners there, and not
// on the screen.
bool ScreenChanges::FindIn(const Flat& before, const SpriteBatch& now, Rect* area) const {
    if (before.runs != now.Runs() || before.vertices.size() != now.Vertices().size()) return false;
    for (size_t r = 0; r < before.runs.size(); ++r) {
        const SpriteBatch::Run& run = before.runs[r];
        const auto& [life, version] = before.textures[r];
        const bool isSamePicture =
            !run.texture || (life.Alive() && version == run.texture->Version() &&
                             std::ranges::find(drawn_, run.texture) == drawn_.end());
        for (size_t i = run.firstQuad * 4; i < (run.firstQuad + run.quads) * 4; i += 4) {
            const std::span<const SpriteVertex, 4> old(&before.vertices[i], 4);
            const std::span<const SpriteVertex, 4> fresh(&now.Vertices()[i], 4);
            if (isSamePicture && std::ranges::equal(old, fresh)) continue;
            if (!area) return false;
            Grow(*area, SeenPart(old, run.clip));
            Grow(*area, SeenPart(fresh, run.clip));
        }
    }
    return true;
}

void ScreenChanges::Keep(const SpriteBatch& shown, Flat& as) {
    as.vertices = shown.Vertices();
    as.runs = shown.Runs();
    as.textures.clear();
    for (const SpriteBatch::Run& run : as.runs) {
        as.textures.emplace_back(run.texture ? run.texture->Life() : LifeFlag(),
                                 run.texture ? run.texture->Version() : 0);
    }
}

}  // namespace grindle
