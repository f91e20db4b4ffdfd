#include "engine/render/stage/mesh_drawable.h"

#include <glm/matrix.hpp>
#include <utility>

namespace grindle {

void MeshDrawable::SetMaterial(std::shared_ptr<Material> material) {
    material_ = std::move(material);
    own_ = false;
}

Material& MeshDrawable::OwnMaterial() {
    if (!own_) material_ = std::make_shared<Material>(*material_);
    own_ = true;
    return *material_;
}

void MeshRenderer::Draw(DrawList& list) {
    if (mesh) list.Add(*mesh, *SharedMaterial(), Object().transform.Matrix());
}

void SkinnedMeshRenderer::SetBones(std::vector<SceneObject*> bones) {
    bones_.clear();
    for (SceneObject* bone : bones) {
        bones_.push_back(
            {bone, glm::inverse(bone->transform.Matrix()) * Object().transform.Matrix()});
    }
    poses_.assign(bones.size(), Object().transform.Matrix());
}

void SkinnedMeshRenderer::Draw(DrawList& list) {
    if (!mesh || bones_.empty()) return;
    for (size_t i = 0; i < bones_.size(); ++i) {
        if (const SceneObject* bone = bones_[i].object.Get()) {
            poses_[i] = bone->transform.Matrix() * bones_[i].fromMesh;
        }
    }
    list.Add(*mesh, *SharedMaterial(), poses_);
}

}  // namespace grindle
