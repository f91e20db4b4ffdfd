#include "engine/render/gl/mesh_shaders.h"

#include <string>

#include "engine/render/view/draw_list.h"

namespace grindle {
namespace {

constexpr const char* kMeshVertex = R"(
layout(std140) uniform Camera {
    mat4 toClip; vec4 eye; vec4 towardsSun; vec4 sun; vec4 sky; vec4 ground;
    vec4 gradeLow; vec4 gradeMid; vec4 gradeHigh; vec4 lineAndTime;
};
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 colour;
layout(location = 3) in uint bone;
layout(location = 4) in mat3x4 pose;  // rows, as far as this is concerned
layout(location = 7) in vec4 tint;
layout(location = 8) in vec4 flash;
layout(location = 9) in vec4 outline;
layout(location = 10) in vec4 shape;
layout(location = 11) in vec3 zone;
#ifdef SKINNED
uniform vec4 bones[3 * SKINNED];
#endif

#ifdef FLAT
flat out vec4 vColour;
#else
out vec4 vColour;
out vec3 vNormal;
out vec3 vToEye;
flat out vec4 vFlash;
#endif
#ifdef CONTROL_ZONE
out vec2 vPlate;
flat out vec3 vZone;
#endif

#ifndef FLAT
// Two tones with a soft border between them, over the light of sky and ground.
vec3 Lit(vec3 surface, vec3 normal) {
    float sunlit = smoothstep(-0.15, 0.4, dot(normal, towardsSun.xyz));
    return surface * (mix(ground.rgb, sky.rgb, normal.y * 0.5 + 0.5) + sun.rgb * sunlit);
}
#endif

vec3 Graded(vec3 surface) {
    float bright = dot(surface, vec3(0.6, 1.18, 0.22));  // from 0 to 2
    vec3 grade = bright < 1.0 ? mix(gradeLow.rgb, gradeMid.rgb, bright)
                              : mix(gradeMid.rgb, gradeHigh.rgb, bright - 1.0);
    return surface * grade * 2.0;
}

void main() {
#ifdef SKINNED
    int first = int(bone) * 3;
    vec4 x = bones[first], y = bones[first + 1], z = bones[first + 2];
#else
    vec4 x = pose[0], y = pose[1], z = pose[2];
#endif
    vec4 at = vec4(position, 1);
#ifdef CROWD
    // The more there is to see, the more of them hop, and the higher. The first bone stands still.
    float own = fract(float(bone) * 0.618 + dot(vec2(x.w, z.w), vec2(0.37, 0.53)));
    float eager = bone == 0u ? 0.0 : smoothstep(own, own + 0.2, 1.2 * zone.x);
    float hop = abs(sin(lineAndTime.z * (4.0 + 2.0 * own) + own * 40.0));
    at.y += eager * 0.35 * zone.x * hop;
#endif
    vec3 world = vec3(dot(x, at), dot(y, at), dot(z, at));
    vec3 out3 = vec3(dot(x.xyz, normal), dot(y.xyz, normal), dot(z.xyz, normal));
#ifdef SHAPE
    world += normalize(eye.xyz - world) * 0.2;  // or soles would be seen through the floor
#endif
    gl_Position = toClip * vec4(world, 1);
#ifdef OUTLINE
    // The mesh's back, grown by the width of the line.
    vec2 aside = (toClip * vec4(out3, 0)).xy / lineAndTime.xy;
    gl_Position.xy += aside / max(length(aside), 1e-5) * lineAndTime.xy * gl_Position.w;
    vColour = outline;
#elif defined(SHAPE)
    vColour = shape;
#else
    vColour = vec4(Graded(colour.rgb * mix(tint.rgb, vec3(1), colour.a)), tint.a);
#ifdef PROP
    vColour = vec4(mix(Lit(vColour.rgb, normalize(out3)), flash.rgb, flash.a), 1);
#endif
    vNormal = out3;
    vToEye = eye.xyz - world;
    vFlash = flash;
#endif
#ifdef CONTROL_ZONE
    vPlate = position.xz;
    vZone = zone;
#endif
}
)";

constexpr const char* kMeshFragment = R"(
layout(std140) uniform Camera {
    mat4 toClip; vec4 eye; vec4 towardsSun; vec4 sun; vec4 sky; vec4 ground;
    vec4 gradeLow; vec4 gradeMid; vec4 gradeHigh; vec4 lineAndTime;
};
#ifdef FLAT
flat in vec4 vColour;
#else
in vec4 vColour;
in vec3 vNormal;
in vec3 vToEye;
flat in vec4 vFlash;
#endif
#ifdef CONTROL_ZONE
in vec2 vPlate;
flat in vec3 vZone;
#endif
out vec4 result;

#ifndef FLAT
// Two tones with a soft border between them, over the light of sky and ground.
vec3 Lit(vec3 surface, vec3 normal) {
    float sunlit = smoothstep(-0.15, 0.4, dot(normal, towardsSun.xyz));
    return surface * (mix(ground.rgb, sky.rgb, normal.y * 0.5 + 0.5) + sun.rgb * sunlit);
}
#endif

void main() {
#ifdef FLAT
    result = vColour;
#endif
#if defined(PROP) || defined(SKY)
    result = vec4(vColour.rgb, 1);  // nobody reads how opaque it is
#endif
#ifdef CHARACTER
    vec3 normal = normalize(vNormal);
    float edge = 1.0 - max(dot(normal, vToEye) * inversesqrt(dot(vToEye, vToEye)), 0.0);
    vec3 lit = Lit(vColour.rgb, normal) + sky.rgb * (edge * edge * edge * (normal.y * 0.5 + 0.5));
    result = vec4(mix(lit, vFlash.rgb, vFlash.a), 1);
#endif
#ifdef HOLOGRAM
    float edge = 1.0 - abs(dot(normalize(vNormal), normalize(vToEye)));
    float lines = smoothstep(0.3, 0.5, abs(fract((eye.y - vToEye.y) * 9.0 - lineAndTime.z) - 0.5));
    float strength = (0.25 + 0.75 * edge * edge) * (0.55 + 0.45 * lines);
    vec3 light = mix(vec3(0.35, 0.85, 1.0) * vColour.a, vFlash.rgb, vFlash.a);
    result = vec4(light * strength, strength * 0.45 * vColour.a);
#endif
#ifdef CONTROL_ZONE
    // Fills clockwise from the far side, inside a bright rim.
    float turn = atan(vPlate.x, vPlate.y) / 6.2831853;
    float filled = step(turn < 0.0 ? turn + 1.0 : turn, vZone.x - 0.0001);
    float light = max(filled * 0.75, vZone.z * 0.6);
    float rim = smoothstep(0.86, 0.88, length(vPlate)) * (0.4 + 0.6 * vZone.y);
    vec3 lit = Lit(mix(vec3(0.36, 0.38, 0.46), vColour.rgb, 0.2 * vZone.y), normalize(vNormal));
    result = vec4(mix(lit, vColour.rgb, max(light, rim)), 1);
#endif
#ifdef GLOW
    result = vec4(vColour.rgb * vColour.a, 0);
#endif
}
)";

// What sets the shaders apart, in the order of their enumeration.
constexpr const char* kDefines[] = {
    "#define PROP\n",         "#define CHARACTER\n", "#define HOLOGRAM\n",
    "#define CONTROL_ZONE\n", "#define GLOW\n",      "#define PROP\n#define CROWD\n",
    "#define SKY\n",
};

}  // namespace

GlProgram MakeMeshProgram(Shader shader, MeshPart part, bool skinned) {
    std::string defines = kDefines[static_cast<int>(shader)];
    if (part != MeshPart::Surface) defines = "#define FLAT\n";
    if (part == MeshPart::Outline || part == MeshPart::ShapeOutline) defines += "#define OUTLINE\n";
    if (part == MeshPart::Shape || part == MeshPart::ShapeOutline) defines += "#define SHAPE\n";
    if (skinned) defines += "#define SKINNED " + std::to_string(DrawList::kMaxBones) + "\n";
    GlProgram program(defines, kMeshVertex, kMeshFragment);
    glUniformBlockBinding(program, glGetUniformBlockIndex(program, "Camera"), kCameraBlock);
    return program;
}

}  // namespace grindle
