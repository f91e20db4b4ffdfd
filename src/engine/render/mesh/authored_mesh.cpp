#include "engine/render/mesh/authored_mesh.h"

#include <glm/ext/matrix_transform.hpp>

#include "engine/render/mesh/mesh_builder.h"

namespace grindle {
namespace {

void Build(MeshBuilder& builder, const AuthoredShape& shape) {
    const auto sides = [&](int usual) { return shape.sides ? shape.sides : usual; };
    const glm::vec3 none(0);
    if (shape.box != none) builder.Box(none, shape.box, shape.bevel);
    if (shape.ball != none) builder.Ball(none, shape.ball, sides(10));
    if (shape.disc > 0) builder.Disc(none, shape.disc, sides(24));
    if (shape.cylinder != glm::vec2(0)) {
        builder.Cylinder(shape.from, shape.to, shape.cylinder.x, shape.cylinder.y, shape.bevel,
                         sides(10));
    }
    if (shape.capsule != glm::vec2(0)) {
        builder.Capsule(shape.from, shape.to, shape.capsule.x, shape.capsule.y, sides(8));
    }
    if (shape.tube != glm::vec2(0)) {
        builder.Tube(shape.from, shape.to, shape.tube.x, shape.tube.y, sides(8));
    }
    if (!shape.wall.empty()) builder.Wall(shape.wall, shape.from.y, shape.to.y, shape.bevel);
}

void BuildAll(MeshBuilder& builder, const AuthoredShape& shape, const glm::mat4& space) {
    const glm::mat4 turned = glm::mat4_cast(shape.turn);
    const glm::ivec3 count(shape.repeat);
    for (int i = 0; i < count.x * count.y * count.z; ++i) {
        const glm::vec3 step(i % count.x, i / count.x % count.y, i / count.x / count.y);
        const glm::vec3 place = shape.at + shape.step * step;
        Build(builder.At(space * glm::translate(glm::mat4(1), place) * turned), shape);
    }
}

std::string OtherSide(std::string bone) {
    if (bone.ends_with("_r")) bone.back() = 'l';
    return bone;
}

void BuildGroup(MeshBuilder& builder, const std::vector<AuthoredShape>& shapes) {
    const glm::mat4 mirrored = glm::scale(glm::mat4(1), glm::vec3(-1, 1, 1));
    std::string bone;
    builder.PaintAsMaterial();
    for (const AuthoredShape& shape : shapes) {
        if (shape.paint.a >= 0) builder.Paint(shape.paint);
        if (shape.shade >= 0) builder.PaintAsMaterial(shape.shade);
        if (!shape.bone.empty()) bone = shape.bone;
        builder.Bone(bone);
        BuildAll(builder, shape, glm::mat4(1));
        if (!shape.mirror) continue;
        builder.Bone(OtherSide(bone));
        BuildAll(builder, shape, mirrored);
    }
}

}  // namespace

void ReadValue(const AuthoredValue& from, std::shared_ptr<const Mesh>& to) {
    MeshBuilder builder;
    for (const AuthoredValue& group : from.Members()) {
        std::vector<AuthoredShape> shapes;
        ReadValue(group, shapes);
        BuildGroup(builder, shapes);
    }
    to = builder.Build();
}

}  // namespace grindle
