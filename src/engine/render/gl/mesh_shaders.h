#pragma once

#include <glm/mat4x4.hpp>

#include "engine/render/gl/program.h"
#include "engine/render/material/shader.h"

namespace grindle {

// The numbers that all mesh shaders share for one camera, laid out as they read them.
struct CameraBlock {
    glm::mat4 toClip;
    glm::vec4 eye;
    glm::vec4 towardsSun;
    glm::vec4 sun;
    glm::vec4 sky;
    glm::vec4 ground;
    glm::vec4 gradeLow;
    glm::vec4 gradeMid;
    glm::vec4 gradeHigh;
    glm::vec4
        lineAndTime;  // half the width of outlines in the two directions of clip space; seconds
};
constexpr GLuint kCameraBlock = 0;  // where it is bound

enum MeshAttribute : GLuint {
    kPosition,
    kNormal,
    kColour,
    kBone,
    kPose,  // three rows of the matrix
    kTint = kPose + 3,
    kFlash,
    kOutline,
    kShape,
    kZone,
};

// The shape is a figure in one colour, where something hides it; it has an outline, too.
enum class MeshPart { Surface, Outline, Shape, ShapeOutline };

GlProgram MakeMeshProgram(Shader shader, MeshPart part, bool skinned);

}  // namespace grindle
