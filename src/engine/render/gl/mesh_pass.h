#pragma once

#include <initializer_list>
#include <map>
#include <span>
#include <vector>

#include "engine/render/gl/gl_name.h"
#include "engine/render/gl/gpu_copies.h"
#include "engine/render/gl/mesh_shaders.h"
#include "engine/render/renderer.h"

namespace grindle {

// Draws the meshes of a list: all neighbours that share mesh and shader in one call.
class MeshPass {
  public:
    // Takes over the camera and everything that is to be drawn with it.
    void Start(DrawList& list);
    void DrawSolid(Renderer::Counts& counts);
    void DrawTransparent(Renderer::Counts& counts);

  private:
    // What differs between the meshes of one call.
    struct Instance {
        glm::vec4 pose[3];
        Colour32 tint;
        Colour32 flash;
        Colour32 outline;
        Colour32 shape;
        glm::vec3 zone;
    };
    struct GpuMesh {
        GlVertexArray array;
        GlBuffer vertices;
        GlBuffer indices;
    };
    struct Program {
        GlProgram program;
        GLint bones;
    };

    GpuMesh Upload(const Mesh& mesh) const;
    const Program& Use(Shader shader, MeshPart part, bool skinned);
    void Draw(size_t first, size_t last, Renderer::Counts& counts);
    void DrawShapes(Renderer::Counts& counts);
    void DrawTogether(size_t first, size_t last, std::initializer_list<MeshPart> parts,
                      Renderer::Counts& counts);

    GlBuffer camera_;
    GlBuffer instanceBuffer_;
    std::map<std::tuple<Shader, MeshPart, bool>, Program> programs_;
    GpuCopies<Mesh, GpuMesh> meshes_;

    const std::vector<DrawList::Item>* items_ = nullptr;
    const std::vector<glm::mat4>* bones_ = nullptr;
    size_t solid_ = 0;
    std::vector<Instance> instances_;
    std::vector<glm::vec4> boneRows_;
};

}  // namespace grindle
