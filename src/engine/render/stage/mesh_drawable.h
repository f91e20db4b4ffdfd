#pragma once

#include <memory>
#include <vector>

#include "engine/objects/fields.h"
#include "engine/render/material/material.h"
#include "engine/render/mesh/mesh.h"
#include "engine/render/stage/drawable.h"

namespace grindle {

// Shows a mesh. Copies share its material, until one asks for a material of its own.
class MeshDrawable : public Drawable {
  public:
    std::shared_ptr<const Mesh> mesh;
    std::shared_ptr<Material> material = std::make_shared<Material>();
    // The mesh's place in the scene's lightmaps: which one, and the scale and offset there.
    int lightmapIndex = -1;
    glm::vec4 lightmapScaleOffset{1, 1, 0, 0};

    // A material whose changes are seen on this object alone.
    Material& OwnMaterial();
    void SetColour(const Colour& colour) override { OwnMaterial().colour = colour; }

    static constexpr auto Fields() {
        return FieldsOf<&MeshDrawable::mesh, &MeshDrawable::material>();
    }

  private:
    const Material* own_ = nullptr;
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
    // Bones in the order of the mesh. Left empty, they are found by their names below the object
    // when it is created, and the mesh fits them as they stand then.
    struct Bone {
        SceneObject* object = nullptr;
        glm::mat4 fromMesh{1};  // from the space of the mesh into that of the bone

        static constexpr auto Fields() { return FieldsOf<&Bone::object>(); }
    };
    std::vector<Bone> bones;

    // The mesh moves with the bones of the same names below another object from now on.
    void Wear(const SceneObject& skeleton);
    // The mesh moves with its own bones again.
    void TakeOff();

    void OnCreate() override;
    void Draw(DrawList& list) override;

    static constexpr auto Fields() {
        return FieldsOf<&SkinnedMeshRenderer::bones>(MeshDrawable::Fields());
    }

  private:
    void Hold();

    std::vector<SceneObject*> own_;
    std::vector<Weak<SceneObject>> held_;  // the bones; one that is gone stays where it was
    std::vector<glm::mat4> poses_;
};

}  // namespace grindle
