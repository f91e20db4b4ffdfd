#include "engine/render/gl/mesh_pass.h"

#include <algorithm>
#include <cstddef>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

namespace grindle {
namespace {

constexpr float kOutlinePixels = 3.2f;  // on a screen of 720 lines

glm::vec4 AsVector(Colour c) {
    return {c.r, c.g, c.b, c.a};
}

void* Offset(size_t bytes) {
    return reinterpret_cast<void*>(bytes);
}

void SetAttribute(GLuint index, GLint count, GLenum type, size_t stride, size_t offset) {
    glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE,
                          static_cast<GLsizei>(stride), Offset(offset));
}

// The three rows that matter of a matrix that moves points.
void AppendRows(const glm::mat4& matrix, glm::vec4* rows) {
    const glm::mat4 turned = glm::transpose(matrix);
    std::copy_n(&turned[0], 3, rows);
}

bool HasShape(const DrawList::Item& item) {
    return item.bones > 0 && item.material.shape.a > 0;
}

}  // namespace

void MeshPass::Start(DrawList& list) {
    meshes_.DropTheDead();
    items_ = &list.Sorted();
    bones_ = &list.Bones();
    solid_ = std::partition_point(
                 items_->begin(), items_->end(),
                 [](const DrawList::Item& item) { return !IsTransparent(item.material.shader); }) -
             items_->begin();

    const View& view = list.GetView();
    const Lighting& lighting = list.GetLighting();
    const float line = kOutlinePixels / 720;
    const CameraBlock block{
        view.ToClip(),
        glm::vec4(view.Eye(), 1),
        glm::vec4(glm::normalize(lighting.towardsSun), 0),
        AsVector(lighting.sun),
        AsVector(lighting.sky),
        AsVector(lighting.ground),
        AsVector(lighting.grade.low),
        AsVector(lighting.grade.mid),
        AsVector(lighting.grade.high),
        {line * view.Screen().y / view.Screen().x, line, list.Seconds(), 0},
    };
    glBindBuffer(GL_UNIFORM_BUFFER, camera_);
    glBufferData(GL_UNIFORM_BUFFER, sizeof block, &block, GL_STREAM_DRAW);

    instances_.clear();
    for (const DrawList::Item& item : *items_) {
        const Material& material = item.material;
        Instance& instance = instances_.emplace_back();
        AppendRows(item.pose, instance.pose);
        instance.tint = material.colour;
        instance.flash = material.flashColour;
        instance.outline = material.outline;
        instance.shape = material.shape;
        instance.zone = {material.timeFill, material.on, material.captured};
    }
    glBindBuffer(GL_ARRAY_BUFFER, instanceBuffer_);
    glBufferData(GL_ARRAY_BUFFER, instances_.size() * sizeof(Instance), instances_.data(),
                 GL_STREAM_DRAW);
}

// Figures come first, as they are small. Where one shows behind what hides it, they come last, or
// they would hide each other, and each its own arms.
void MeshPass::DrawSolid(Renderer::Counts& counts) {
    if (std::ranges::none_of(*items_, HasShape)) return Draw(0, solid_, counts);
    const auto first = items_->begin();
    const size_t figures =
        std::partition_point(first, first + static_cast<std::ptrdiff_t>(solid_),
                             [](const DrawList::Item& item) { return item.bones > 0; }) -
        first;
    Draw(figures, solid_, counts);
    DrawShapes(counts);
    Draw(0, figures, counts);
}

void MeshPass::DrawTransparent(Renderer::Counts& counts) {
    Draw(solid_, items_->size(), counts);
}

void MeshPass::Draw(size_t first, size_t last, Renderer::Counts& counts) {
    glBindBufferBase(GL_UNIFORM_BUFFER, kCameraBlock, camera_);
    while (first < last) {
        const DrawList::Item& item = (*items_)[first];
        size_t end = first + 1;
        while (end < last && item.bones == 0 && (*items_)[end].bones == 0 &&
               (*items_)[end].mesh == item.mesh &&
               (*items_)[end].material.shader == item.material.shader) {
            ++end;
        }
        if (item.material.shader == Shader::Character) {
            DrawTogether(first, end, {MeshPart::Surface, MeshPart::Outline}, counts);
        } else {
            DrawTogether(first, end, {MeshPart::Surface}, counts);
        }
        first = end;
    }
    glBindVertexArray(0);
}

void MeshPass::DrawShapes(Renderer::Counts& counts) {
    glDepthFunc(GL_GREATER);
    glDepthMask(GL_FALSE);
    for (size_t i = 0; i < items_->size(); ++i) {
        if (!HasShape((*items_)[i])) continue;
        DrawTogether(i, i + 1, {MeshPart::ShapeOutline, MeshPart::Shape}, counts);
    }
    glDepthMask(GL_TRUE);
    glDepthFunc(GL_LESS);
}

void MeshPass::DrawTogether(size_t first, size_t last, std::initializer_list<MeshPart> parts,
                            Renderer::Counts& counts) {
    const DrawList::Item& item = (*items_)[first];
    const Mesh& mesh = *item.mesh;
    const GpuMesh& gpu = meshes_.Of(mesh, [&] { return Upload(mesh); });
    glBindVertexArray(gpu.array);
    glBindBuffer(GL_ARRAY_BUFFER, instanceBuffer_);
    const size_t start = first * sizeof(Instance);
    const auto set = [&](GLuint index, GLint count, GLenum type, size_t offset) {
        SetAttribute(index, count, type, sizeof(Instance), start + offset);
    };
    for (int row = 0; row < 3; ++row) {
        set(kPose + row, 4, GL_FLOAT, offsetof(Instance, pose) + row * sizeof(glm::vec4));
    }
    set(kTint, 4, GL_UNSIGNED_BYTE, offsetof(Instance, tint));
    set(kFlash, 4, GL_UNSIGNED_BYTE, offsetof(Instance, flash));
    set(kOutline, 4, GL_UNSIGNED_BYTE, offsetof(Instance, outline));
    set(kShape, 4, GL_UNSIGNED_BYTE, offsetof(Instance, shape));
    set(kZone, 3, GL_FLOAT, offsetof(Instance, zone));

    boneRows_.resize(item.bones * 3);
    for (size_t i = 0; i < item.bones; ++i) {
        AppendRows((*bones_)[item.firstBone + i], &boneRows_[i * 3]);
    }
    for (const MeshPart part : parts) {
        const Program& program = Use(item.material.shader, part, item.bones > 0);
        if (item.bones > 0) {
            glUniform4fv(program.bones, static_cast<GLsizei>(boneRows_.size()), &boneRows_[0].x);
        }
        if (part == MeshPart::Outline) glCullFace(GL_FRONT);
        const auto indices = static_cast<GLsizei>(mesh.Indices().size());
        glDrawElementsInstanced(GL_TRIANGLES, indices, GL_UNSIGNED_SHORT, nullptr,
                                static_cast<GLsizei>(last - first));
        glCullFace(GL_BACK);
        ++counts.drawCalls;
        counts.triangles += indices / 3 * static_cast<int>(last - first);
    }
}

const MeshPass::Program& MeshPass::Use(Shader shader, MeshPart part, bool skinned) {
    if (part != MeshPart::Surface) shader = Shader::Character;  // these are alike for all
    const auto key = std::tuple(shader, part, skinned);
    auto found = programs_.find(key);
    if (found == programs_.end()) {
        GlProgram program = MakeMeshProgram(shader, part, skinned);
        const GLint bones = program.Uniform("bones");
        found = programs_.emplace(key, Program{std::move(program), bones}).first;
    }
    glUseProgram(found->second.program);
    return found->second;
}

MeshPass::GpuMesh MeshPass::Upload(const Mesh& mesh) const {
    GpuMesh gpu;
    glBindVertexArray(gpu.array);
    glBindBuffer(GL_ARRAY_BUFFER, gpu.vertices);
    glBufferData(GL_ARRAY_BUFFER, mesh.Vertices().size() * sizeof(MeshVertex),
                 mesh.Vertices().data(), GL_STATIC_DRAW);
    SetAttribute(kPosition, 3, GL_FLOAT, sizeof(MeshVertex), offsetof(MeshVertex, position));
    SetAttribute(kNormal, 3, GL_FLOAT, sizeof(MeshVertex), offsetof(MeshVertex, normal));
    SetAttribute(kColour, 4, GL_UNSIGNED_BYTE, sizeof(MeshVertex), offsetof(MeshVertex, colour));
    glVertexAttribIPointer(kBone, 1, GL_UNSIGNED_INT, sizeof(MeshVertex),
                           Offset(offsetof(MeshVertex, bone)));
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpu.indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, mesh.Indices().size() * sizeof(uint16_t),
                 mesh.Indices().data(), GL_STATIC_DRAW);
    for (GLuint index = kPosition; index <= kZone; ++index) {
        glEnableVertexAttribArray(index);
        if (index >= kPose) glVertexAttribDivisor(index, 1);
    }
    return gpu;
}

}  // namespace grindle
