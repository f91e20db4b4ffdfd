#include "engine/sample/sample_scene.h"

#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/trigonometric.hpp>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/mesh/mesh_builder.h"
#include "engine/render/palette.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/light.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/render/stage/particle_system.h"
#include "engine/render/stage/world_sprites.h"
#include "engine/sample/arena.h"

namespace grindle {
namespace {

constexpr PropPlace kProps[] = {
    {PropKind::Brazier, {-6.2f, 1.8f}},   {PropKind::Tree, {-9.2f, 4.4f}},
    {PropKind::Tree, {-7.6f, 6.2f}, 60},  {PropKind::Rock, {-8.4f, 5.0f}, 115},
    {PropKind::Crate, {-4.2f, 6.4f}, 17}, {PropKind::Crate, {-3.2f, 6.7f}, 70},
    {PropKind::Barrel, {-2.3f, 6.2f}},    {PropKind::Crate, {8.6f, 3.6f}, 11},
    {PropKind::Crate, {8.9f, 2.5f}, 52},  {PropKind::Barrel, {7.9f, 4.5f}},
    {PropKind::Tree, {9.6f, 6.4f}},       {PropKind::Rock, {3.4f, 6.3f}, 30},
    {PropKind::Tree, {4.6f, 6.8f}, 115},  {PropKind::Barrel, {0.4f, -5.2f}},
    {PropKind::Barrel, {1.2f, -5.6f}},    {PropKind::Rock, {-7.4f, -4.9f}, 60},
    {PropKind::Crate, {1.6f, 4.4f}, 30},  {PropKind::Rock, {6.2f, -4.2f}, 145},
};
constexpr int kPortraitLayer = 1;

// Turns its object steadily.
class Spin : public Component {
  public:
    void OnUpdate() override {
        const auto degrees = static_cast<float>(60 * GetEngine().time.game);
        Object().transform.SetLocalRotation(FromEuler({0, degrees, 0}));
    }
};

// A plain ring for friends; foes have four teeth as well, so that the marks differ without colour.
class SideMark : public Drawable {
  public:
    bool foe = false;

    void Draw(DrawList& list) override {
        constexpr float kRadius = 0.78f;
        const Colour side = foe ? palette::kFoe : palette::kFriend;
        list.MarkFloor(Object().transform.Position());
        list.marks.Disc({0, 0}, kRadius,
                        {.colour = side.WithAlpha(0.18f), .border = side, .borderWidth = 0.09f});
        for (int i = 0; foe && i < 4; ++i) {
            const float angle = glm::half_pi<float>() * (i + 0.5f);
            const glm::vec2 out(std::sin(angle), std::cos(angle));
            const glm::vec2 aside = glm::vec2(out.y, -out.x) * 0.16f;
            const glm::vec2 foot = out * (kRadius - 0.05f);
            list.marks.Quad({foot - aside, out * (kRadius + 0.24f), foot + aside, foot}, side);
        }
    }
};

// Where a hero aims, and how far it reaches.
class AimCone : public Drawable {
  public:
    void Draw(DrawList& list) override {
        list.MarkFloor(Object().transform.Position());
        list.marks.Pie({0, 0}, 3.2f, glm::radians(15.0f), glm::radians(50.0f),
                       {.colour = palette::kPaper.WithAlpha(0.25f),
                        .border = palette::kPaper.WithAlpha(0.8f),
                        .borderWidth = 0.07f});
    }
};

SceneObject& CreateAt(Engine& engine, const char* name, glm::vec3 place) {
    SceneObject& object = engine.Create(name);
    object.transform.SetPosition(place);
    return object;
}

// A hero apart from the others, with a camera that draws nothing but them into a texture.
std::shared_ptr<Texture> TakePortrait(Engine& engine, const SampleHero& hero, float place) {
    const Colour side = hero.foe ? palette::kFoe : palette::kFriend;
    SceneObject& stand = CreateAt(engine, "portrait", {place, 0, -100});
    stand.transform.SetLocalRotation(FromEuler({0, 180, 0}));
    DressAsHero(stand, BuildHeroMesh(hero.build, side, 1.5f));
    stand.layer = kPortraitLayer;

    SceneObject& eye = engine.Create("camera", &stand);
    eye.transform.SetLocalPosition({0.5f, 1.7f, 2.6f});
    eye.transform.SetLocalRotation(FromEuler({6, 191, 0}));
    auto& camera = eye.Add<Camera>();
    camera.layers = 1u << kPortraitLayer;
    camera.lens.fieldOfView = 30;
    camera.background = side.Shaded(0.55f);
    camera.target = std::make_shared<Texture>(160, 160);
    return camera.target;
}

void CreateHeroes(Engine& engine, std::vector<SampleHero>& heroes) {
    for (size_t i = 0; i < heroes.size(); ++i) {
        SampleHero& hero = heroes[i];
        SceneObject& object = CreateAt(engine, hero.name, {hero.place.x, 0, hero.place.y});
        object.transform.SetLocalRotation(FromEuler({0, hero.heading, 0}));
        DressAsHero(object, BuildHeroMesh(hero.build, hero.foe ? palette::kFoe : palette::kFriend));
        auto* walk = object.Get<HeroWalk>();
        walk->stride = hero.stride;
        walk->lead = 0.3f * static_cast<float>(i);
        object.Add<SideMark>().foe = hero.foe;
        hero.object = &object;
        hero.portrait = TakePortrait(engine, hero, 10 * static_cast<float>(i));
    }
    heroes[1].object->Add<AimCone>();
    heroes[2].object->Get<SkinnedMeshRenderer>()->OwnMaterial().shader = Shader::Hologram;
    heroes[4].object->Get<SkinnedMeshRenderer>()->OwnMaterial().flashColour =
        palette::kPaper.WithAlpha(0.6f);
}

void CreateBeam(Engine& engine, glm::vec3 from, glm::vec3 to) {
    const struct {
        float width;
        Ink ink;
    } lines[] = {
        {0.34f, {.colour = palette::kFriend.WithAlpha(0.7f), .blur = 0.17f, .glow = true}},
        {0.07f, {.colour = palette::kPaper}},
    };
    SceneObject& beam = engine.Create("beam");
    for (const auto& style : lines) {
        auto& line = beam.Add<LineRenderer>();
        line.from = from;
        line.to = to;
        line.width = style.width;
        line.ink = style.ink;
    }
}

void CreateObjectives(Engine& engine) {
    MeshBuilder builder;
    builder.Cylinder({0, 0, 0}, {0, 0.12f, 0}, 1, 0.97f, 0.02f, 40);
    const auto plate = builder.Build();
    builder.Cylinder({0, 0.25f, 0}, {0, 0.9f, 0}, 0.01f, 0.36f, 0, 6);
    builder.Cylinder({0, 0.9f, 0}, {0, 1.2f, 0}, 0.36f, 0.2f, 0, 6);
    const auto crystal = builder.Build();

    const auto create = [&](glm::vec3 place, std::shared_ptr<const Mesh> mesh, Material material) {
        SceneObject& object = CreateAt(engine, "objective", place);
        auto& renderer = object.Add<MeshRenderer>();
        renderer.mesh = std::move(mesh);
        renderer.OwnMaterial() = material;
        return &object;
    };
    constexpr glm::vec3 kZone(-6.2f, 0, -2.2f);
    create(kZone, plate,
           {.shader = Shader::ControlZone, .colour = palette::kFriend, .timeFill = 0.4f, .on = 1})
        ->transform.SetLocalScale({1.9f, 1, 1.9f});
    create(kZone, crystal, {.shader = Shader::Glow, .colour = palette::kFriend})->Add<Spin>();
    SceneObject* gem =
        create({7, 0, -0.5f}, crystal, {.shader = Shader::Character, .colour = palette::kGold});
    gem->Add<Spin>();
    gem->Add<FloorShadow>().radius = 0.5f;
    auto& label = CreateAt(engine, "label", {7, 1.45f, -0.5f}).Add<WorldText>();
    label.text = "+50";
    label.style = {
        .size = 0.6f,
        .ink = {.colour = palette::kGold, .border = palette::kInk, .borderWidth = 0.06f}};
}

void CreateEffects(Engine& engine) {
    const ParticleStyle fire{.looping = true,
                             .rate = 60,
                             .lifetime = 0.9f,
                             .speed = 1.6f,
                             .spread = 0.12f,
                             .radius = 0.25f,
                             .startSize = 0.55f,
                             .endSize = 0.1f,
                             .startColour = Colour::Hex(0xFFB030, 0.6f),
                             .endColour = Colour::Hex(0xFF3A10, 0)};
    const ParticleStyle sparks{.duration = 0.6f,
                               .looping = true,
                               .burst = 40,
                               .lifetime = 0.6f,
                               .speed = 5,
                               .spread = 0.7f,
                               .gravity = 9,
                               .startSize = 0.16f,
                               .endSize = 0.05f,
                               .startColour = palette::kGold,
                               .endColour = Colour::Hex(0xFF7A1A, 0.3f),
                               .softness = 0.3f};
    const ParticleStyle smoke{.looping = true,
                              .rate = 7,
                              .lifetime = 2.2f,
                              .speed = 0.9f,
                              .spread = 0.05f,
                              .radius = 0.15f,
                              .startSize = 0.4f,
                              .endSize = 1.3f,
                              .startColour = Colour::Hex(0x4A4560, 0.55f),
                              .endColour = Colour::Hex(0x8C86A8, 0),
                              .glow = false,
                              .softness = 0.6f};
    CreateAt(engine, "smoke", {-6.2f, 1.3f, 1.8f}).Add<ParticleSystem>().Style() = smoke;
    CreateAt(engine, "fire", {-6.2f, 1, 1.8f}).Add<ParticleSystem>().Style() = fire;
    CreateAt(engine, "sparks", {1.2f, 1.1f, 0.6f}).Add<ParticleSystem>().Style() = sparks;
}

}  // namespace

std::vector<SampleHero> BuildSampleScene(Engine& engine) {
    using enum HeroBuild;
    std::vector<SampleHero> heroes = {
        {"Juno", Ranger, false, {-3.4f, -2.6f}, 38, 0, 0.85f},
        {"Brakk", Bruiser, false, {-0.4f, -1.9f}, 15, 1, 0.5f},
        {"Sable", Mage, false, {3.2f, -3.4f}, -30, 0, 1},
        {"Otto", Ranger, true, {-1.5f, 3.4f}, 190, 0.6f, 0.7f},
        {"Grumm", Bruiser, true, {1.9f, 1.5f}, 215, 1, 0.3f},
        {"Vesper", Mage, true, {5.0f, 3.2f}, 220, 0, 0.95f},
    };
    BuildArena(engine, kProps);
    CreateHeroes(engine, heroes);
    CreateBeam(engine, {-2.65f, 0.85f, -2.05f}, {-1.5f, 0.9f, 3.1f});
    CreateObjectives(engine);
    CreateEffects(engine);

    engine.Create("sun").Add<Light>().Object().transform.SetLocalRotation(FromEuler({53, 48, 0}));
    SceneObject& eye = CreateAt(engine, "camera", {0, 13, -13.5f});
    eye.transform.SetLocalRotation(FromEuler({44.6f, 0, 0}));
    auto& camera = eye.Add<Camera>();
    camera.layers = ~(1u << kPortraitLayer);
    camera.lens.fieldOfView = 36;
    camera.background = palette::kNight;
    return heroes;
}

}  // namespace grindle
