/*
 * Hands meshes to the draw list, placed by their object's matrix or by one matrix per bone. For a
 * skinned mesh, OnCreate collects the bones, and Hold must follow each change of them, since Draw
 * reads its handles.
 */
#include "engine/render/stage/mesh_drawable.h"

#include <glm/matrix.hpp>

namespace grindle {
// A second call finds own_ equal to material and copies nothing; another material assigned in
// between is copied first.
Material& MeshDrawable::OwnMaterial() {
    if (own_ != material.get()) material = std::make_shared<Material>(*material);
    own_ = material.get();
    return *material;
}

void MeshRenderer::Draw(DrawList& list) {
    if (mesh) list.Add(*mesh, *material, Object().transform.Matrix());
}

void SkinnedMeshRenderer::OnCreate() {
    if (mesh && bones.empty()) {
        for (const std::string& name : mesh->Bones()) {
            SceneObject* bone = name.empty() ? nullptr : Object().FindInChildren(name);
            if (!bone) bone = &Object();
            // Draw multiplies this by the bone's matrix: while the bone has not moved, the two
            // cancel and leave the object's matrix.
            bones.push_back(
                {bone, glm::inverse(bone->transform.Matrix()) * Object().transform.Matrix()});
        }
    }
    for (const Bone& bone : bones) own_.push_back(bone.object);
    Hold();
}

void SkinnedMeshRenderer::TakeOff() {
    for (size_t i = 0; i < own_.size(); ++i) bones[i].object = own_[i];
    Hold();
}

void SkinnedMeshRenderer::Wear(const SceneObject& skeleton) {
    for (size_t i = 0; i < bones.size(); ++i) {
        // A bone without a namesake there keeps the object it has.
        if (SceneObject* bone = skeleton.FindInChildren(mesh->Bones()[i])) bones[i].object = bone;
    }
    Hold();
}

void SkinnedMeshRenderer::Hold() {
    held_.clear();
    for (const Bone& bone : bones) held_.emplace_back(bone.object);
    poses_.assign(bones.size(), Object().transform.Matrix());
}

void SkinnedMeshRenderer::Draw(DrawList& list) {
    if (bones.empty()) return;
    for (size_t i = 0; i < bones.size(); ++i) {
        if (const SceneObject* bone = held_[i].Get()) {
            poses_[i] = bone->transform.Matrix() * bones[i].fromMesh;
        }
    }
    list.Add(*mesh, *material, poses_);
}

}  // namespace grindle
