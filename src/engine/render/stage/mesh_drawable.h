#pragma once

#include <memory>
#include <vector>

#include "engine/objects/scene_object.h"
#include "engine/render/material/material.h"
#include "engine/render/mesh/mesh.h"
#include "engine/render/stage/drawable.h"

namespace grindle {

// Shows a mesh. Its material may be shared with others until it is asked for one of its own.
class MeshDrawable : public Drawable {
  public:
    std::shared_ptr<const Mesh> mesh;

    const std::shared_ptr<Material>& SharedMaterial() const { return material_; }
    void SetMaterial(std::shared_ptr<Material> material);
    // Changes to it are seen on this object alone.
    Material& OwnMaterial();

  private:
    std::shared_ptr<Material> material_ = std::make_shared<Material>();
    bool own_ = false;
};

// Moves the mesh with its object.
class MeshRenderer : public MeshDrawable {
  public:
    void Draw(DrawList& list) override;
};

// Moves each vertex with its bone. What flashes, fades into a hologram or wears a disguise is
// skinned, so the bodies of all heroes are.
class SkinnedMeshRenderer : public MeshDrawable {
  public:
    // The objects that the mesh's bones stand for, as they stand now: the mesh fits them in this
    // pose. A bone that is gone stays where it was.
    void SetBones(std::vector<SceneObject*> bones);

    void Draw(DrawList& list) override;

  private:
    struct Bone {
        Weak<SceneObject> object;
        glm::mat4 fromMesh;  // from the space of the mesh into that of the bone
    };
    std::vector<Bone> bones_;
    std::vector<glm::mat4> poses_;
};

}  // namespace grindle
