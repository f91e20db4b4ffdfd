/*
 * Builds a hero's mesh from simple shapes, each bound to one bone, and moves it by turning those
 * bones. A bone and a colour are chosen before shapes are added, and hold until they are changed.
 * DressAsHero creates a scene object for each bone and hands them to the skin in HeroBone order,
 * the numbers that the mesh was built with. HeroWalk sets the pose anew in each update from the
 * game clock. All builds share the joints in kJoints, whatever their width.
 */
#include "engine/sample/hero_figure.h"

#include <cmath>
#include <utility>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/mesh/mesh_builder.h"
#include "engine/render/palette.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/render/stage/world_sprites.h"

namespace grindle {
namespace {

// The bones, and where they turn in the standing figure.
struct Joint {
    const char* name;
    HeroBone parent;
    glm::vec3 place;
};
// In the order of HeroBone, with each parent before its children, because DressAsHero looks the
// parent up among the bones already made. Places are measured from the figure's origin, not from
// the parent. The hips name themselves as parent and are treated apart.
constexpr Joint kJoints[kHeroBones] = {
    {"bn_hips", kHips, {0, 0.62f, 0}},       {"bn_upper", kHips, {0, 0.70f, 0}},
    {"bn_head", kUpper, {0, 1.22f, 0}},      {"bn_arm_l", kUpper, {-0.36f, 1.12f, 0}},
    {"bn_arm_r", kUpper, {0.36f, 1.12f, 0}}, {"bn_leg_l", kHips, {-0.16f, 0.62f, 0}},
    {"bn_leg_r", kHips, {0.16f, 0.62f, 0}},
};

struct Look {
    float width;   // of the body
    Colour cloth;  // beside the team's colour
    Colour hair;
};

Look LookOf(HeroBuild build) {
    switch (build) {
        case HeroBuild::Bruiser:
            return {1.3f, Colour::Hex(0x4B4560), Colour::Hex(0x3A2A2A)};
        case HeroBuild::Mage:
            return {0.95f, Colour::Hex(0x5C3F86), Colour::Hex(0xF4F0FF)};
        default:
            return {1, Colour::Hex(0x3F5560), Colour::Hex(0x8A4B2A)};
    }
}

void BuildLegs(MeshBuilder& b, const Look& look) {
    for (const int side : {-1, 1}) {
        b.Bone(side < 0 ? kLeftLeg : kRightLeg);
        const float x = 0.16f * side;
        b.Paint(look.cloth).Capsule({x, 0.60f, 0}, {x, 0.25f, 0}, 0.13f * look.width, 0.11f, 8);
        b.Paint(palette::kInk).Box({x, 0.09f, 0.05f}, {0.23f, 0.18f, 0.38f}, 0.06f);
    }
}

void BuildArms(MeshBuilder& b, const Look& look, Colour team) {
    for (const int side : {-1, 1}) {
        b.Bone(side < 0 ? kLeftArm : kRightArm);
        // A Bruiser's shoulders stand at 0.40 * 1.3 = 0.52; the hands stand a tenth farther out
        // and a little forward.
        const float x = 0.40f * side * look.width;
        b.Paint(team).Ball({x, 1.12f, 0}, glm::vec3(0.17f * look.width), 8);
        b.Paint(look.cloth).Capsule({x, 1.05f, 0}, {x * 1.1f, 0.80f, 0.10f}, 0.10f, 0.10f, 8);
        b.Paint(palette::kSkin).Ball({x * 1.1f, 0.72f, 0.16f}, glm::vec3(0.14f), 8);
    }
}

void BuildHead(MeshBuilder& b, HeroBuild build, const Look& look, Colour team) {
    b.Bone(kHead);
    b.Paint(palette::kSkin).Ball({0, 1.50f, 0.02f}, {0.31f, 0.30f, 0.30f}, 12);
    b.Paint(palette::kInk);
    for (const int side : {-1, 1}) {
        // Centred close to the face's surface, so that the eyes stick out of it.
        b.Ball({0.11f * side, 1.49f, 0.31f}, {0.045f, 0.065f, 0.03f}, 8);
    }
    if (build == HeroBuild::Mage) {
        b.Paint(team).Cylinder({0, 1.66f, -0.02f}, {0, 1.72f, -0.02f}, 0.52f, 0.50f, 0.02f, 14);
        b.Cylinder({0, 1.70f, -0.02f}, {0.05f, 2.25f, -0.16f}, 0.31f, 0.04f, 0, 12);
        b.Paint(palette::kGold)
            .Cylinder({0, 1.72f, -0.02f}, {0.01f, 1.80f, -0.03f}, 0.325f, 0.30f, 0, 12);
    } else if (build == HeroBuild::Bruiser) {
        b.Paint(team).Ball({0, 1.60f, -0.02f}, {0.36f, 0.27f, 0.35f}, 12);
        b.Paint(palette::kPaper);
        for (const int side : {-1, 1}) {
            b.Cylinder({0.30f * side, 1.68f, 0}, {0.55f * side, 1.95f, 0.06f}, 0.10f, 0.01f, 0, 8);
        }
    } else {
        b.Paint(look.hair).Ball({0, 1.58f, -0.06f}, {0.34f, 0.30f, 0.32f}, 12);
        b.Paint(team).Cylinder({0, 1.55f, -0.005f}, {0, 1.64f, -0.005f}, 0.335f, 0.335f, 0.02f, 14);
    }
}

void BuildWeapon(MeshBuilder& b, HeroBuild build, const Look& look, Colour team) {
    b.Bone(kRightArm);
    // The x of the right hand, 0.40 * 1.1 in BuildArms; a change there has to be made here too, or
    // the weapon leaves the hand.
    const float x = 0.44f * look.width;
    if (build == HeroBuild::Ranger) {
        b.Paint(palette::kSteel).Box({x, 0.78f, 0.42f}, {0.14f, 0.17f, 0.62f}, 0.04f);
        b.Paint(palette::kInk)
            .Cylinder({x, 0.80f, 0.70f}, {x, 0.80f, 0.92f}, 0.05f, 0.06f, 0.01f, 8);
        b.Paint(team).Box({x, 0.89f, 0.36f}, {0.09f, 0.08f, 0.24f}, 0.03f);
    } else if (build == HeroBuild::Bruiser) {
        b.Paint(palette::kWood).Capsule({x, 0.45f, 0.16f}, {x, 1.45f, 0.30f}, 0.05f, 0.05f, 8);
        b.Paint(palette::kSteel).Box({x, 1.52f, 0.32f}, {0.34f, 0.34f, 0.60f}, 0.07f);
    } else {
        b.Paint(palette::kWood).Capsule({x, 0.15f, 0.18f}, {x, 1.55f, 0.18f}, 0.04f, 0.04f, 6);
        b.Paint(team).Ball({x, 1.70f, 0.18f}, glm::vec3(0.14f), 8);
    }
}

}  // namespace

std::shared_ptr<const Mesh> BuildHeroMesh(HeroBuild build, Colour team, float detail) {
    const Look look = LookOf(build);
    MeshBuilder b(detail);
    if (build == HeroBuild::Mage) {
        // The robe hangs on the hips and replaces the legs, so a Mage's leg bones turn without
        // moving any vertex.
        b.Bone(kHips).Paint(look.cloth);
        b.Cylinder({0, 0.12f, 0}, {0, 0.72f, 0}, 0.40f, 0.24f, 0.04f, 12);
    } else {
        BuildLegs(b, look);
        // BuildLegs leaves the right leg chosen, so the hips have to be named here.
        b.Bone(kHips)
            .Paint(look.cloth)
            .Box({0, 0.66f, 0}, {0.46f * look.width, 0.22f, 0.34f}, 0.08f);
    }
    b.Bone(kUpper).Paint(team);
    b.Cylinder({0, 0.70f, 0}, {0, 1.24f, 0}, 0.25f * look.width, 0.33f * look.width, 0.09f, 12);
    b.Paint(palette::kGold).Box({0, 0.76f, 0.22f * look.width}, {0.16f, 0.12f, 0.10f}, 0.03f);
    BuildArms(b, look, team);
    BuildHead(b, build, look, team);
    BuildWeapon(b, build, look, team);
    return b.Build();
}

void DressAsHero(SceneObject& object, std::shared_ptr<const Mesh> mesh) {
    auto& walk = object.Add<HeroWalk>();
    for (int bone = 0; bone < kHeroBones; ++bone) {
        const Joint& joint = kJoints[bone];
        SceneObject* parent = bone == kHips ? &object : walk.bones[joint.parent];
        // Local places are differences: the head gets 1.22 - 0.70 = 0.52 above the upper body. The
        // hips hang on the object itself and keep their full 0.62.
        const glm::vec3 rest = bone == kHips ? glm::vec3(0) : kJoints[joint.parent].place;
        walk.bones[bone] = &object.GetEngine()->Create(joint.name, parent);
        walk.bones[bone]->transform.SetLocalPosition(joint.place - rest);
    }
    auto& skin = object.Add<SkinnedMeshRenderer>();
    skin.mesh = std::move(mesh);
    skin.SetMaterial(std::make_shared<Material>(Material{.shader = Shader::Character}));
    skin.SetBones({walk.bones.begin(), walk.bones.end()});
    object.Add<FloorShadow>();
}

void HeroWalk::OnUpdate() {
    const float seconds = static_cast<float>(GetEngine().time.game) + lead;
    // One full swing takes 2 pi / 10, about 0.63 seconds. At stride 0 the step is 0, and only the
    // breath is left.
    const float step = std::sin(seconds * 10) * stride;
    const float breath = std::sin(seconds * 2.5f);
    // The cosine is largest where the sine is 0, so the body is highest as the legs pass each
    // other and lowest when they are spread.
    const float bounce = 0.05f * stride * std::abs(std::cos(seconds * 10)) + 0.01f * breath;
    // Added to the resting place and not to the last one, so the bounce cannot pile up.
    bones[kHips]->transform.SetLocalPosition(kJoints[kHips].place + glm::vec3(0, bounce, 0));
    // In degrees: how far each bone nods and turns.
    const auto turn = [this](HeroBone bone, float nod, float aside = 0) {
        bones[bone]->transform.SetLocalRotation(FromEuler({nod, aside, 0}));
    };
    turn(kUpper, 7 * stride, 9 * step);
    // The head hangs on the upper body, so it takes back 5 of the 7 degrees that a full stride
    // leans it.
    turn(kHead, -5 * stride + 2 * breath);
    // Each arm swings against the leg on its own side. The right one swings only 14 degrees, which
    // keeps the weapon steadier.
    turn(kLeftArm, 40 * step);
    turn(kRightArm, -14 * step + 2 * breath);
    turn(kLeftLeg, -50 * step);
    turn(kRightLeg, 50 * step);
}

}  // namespace grindle
