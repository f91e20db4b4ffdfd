#include "engine/sample/sample_scene.h"

#include <cmath>
#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "engine/render/mesh/mesh_builder.h"
#include "engine/render/palette.h"

namespace grindle {
namespace {

constexpr glm::vec3 kUp(0, 1, 0);
constexpr Colour kClear{0, 0, 0, 0};
constexpr Ink kOutlined{.colour = palette::kPaper, .border = palette::kInk, .borderWidth = 2};

constexpr PropPlace kProps[] = {
    {PropKind::Brazier, {-6.2f, 1.8f}},     {PropKind::Tree, {-9.2f, 4.4f}},
    {PropKind::Tree, {-7.6f, 6.2f}, 1},     {PropKind::Rock, {-8.4f, 5.0f}, 2},
    {PropKind::Crate, {-4.2f, 6.4f}, 0.3f}, {PropKind::Crate, {-3.2f, 6.7f}, 1.2f},
    {PropKind::Barrel, {-2.3f, 6.2f}},      {PropKind::Crate, {8.6f, 3.6f}, 0.2f},
    {PropKind::Crate, {8.9f, 2.5f}, 0.9f},  {PropKind::Barrel, {7.9f, 4.5f}},
    {PropKind::Tree, {9.6f, 6.4f}},         {PropKind::Rock, {3.4f, 6.3f}, 0.5f},
    {PropKind::Tree, {4.6f, 6.8f}, 2},      {PropKind::Barrel, {0.4f, -5.2f}},
    {PropKind::Barrel, {1.2f, -5.6f}},      {PropKind::Rock, {-7.4f, -4.9f}, 1},
    {PropKind::Crate, {1.6f, 4.4f}, 0.5f},  {PropKind::Rock, {6.2f, -4.2f}, 2.5f},
};

glm::mat4 LookingFrom(glm::vec3 eye, glm::vec3 at) {
    return glm::inverse(glm::lookAtLH(eye, at, kUp));
}

Colour SideOf(bool foe) {
    return foe ? palette::kFoe : palette::kFriend;
}

// A plain ring for friends; foes have four teeth as well, so that the marks differ without colour.
void DrawSideMark(DrawList& list, glm::vec3 place, bool foe) {
    constexpr float kRadius = 0.78f;
    SpriteBatch& marks = list.marks;
    list.MarkFloor(place);
    marks.Disc(
        {0, 0}, kRadius,
        {.colour = SideOf(foe).WithAlpha(0.18f), .border = SideOf(foe), .borderWidth = 0.09f});
    for (int i = 0; foe && i < 4; ++i) {
        const float angle = glm::half_pi<float>() * (i + 0.5f);
        const glm::vec2 out(std::sin(angle), std::cos(angle));
        const glm::vec2 aside = glm::vec2(out.y, -out.x) * 0.16f;
        const glm::vec2 foot = out * (kRadius - 0.05f);
        marks.Quad({foot - aside, out * (kRadius + 0.24f), foot + aside, foot}, SideOf(foe));
    }
}

}  // namespace

SampleScene::SampleScene(const Font& font) : atlas_(font), arena_(kProps) {
    using enum HeroBuild;
    heroes_ = {
        {"Juno", Ranger, false, {-3.4f, 0, -2.6f}, 38, 0, 0.85f, nullptr},
        {"Brakk", Bruiser, false, {-0.4f, 0, -1.9f}, 15, 1, 0.5f, nullptr},
        {"Sable", Mage, false, {3.2f, 0, -3.4f}, -30, 0, 1, nullptr},
        {"Otto", Ranger, true, {-1.5f, 0, 3.4f}, 190, 0.6f, 0.7f, nullptr},
        {"Grumm", Bruiser, true, {1.9f, 0, 1.5f}, 215, 1, 0.3f, nullptr},
        {"Vesper", Mage, true, {5.0f, 0, 3.2f}, 220, 0, 0.95f, nullptr},
    };
    for (Hero& hero : heroes_) {
        hero.mesh = BuildHeroMesh(hero.build, SideOf(hero.foe));
        portraits_.push_back(std::make_unique<Texture>(160, 160));
    }

    MeshBuilder builder;
    builder.Paint(palette::kPaper).Cylinder({0, 0, 0}, {0, 0.12f, 0}, 1, 0.97f, 0.02f, 40);
    zone_ = builder.Build();
    builder.Cylinder({0, 0.25f, 0}, {0, 0.9f, 0}, 0.01f, 0.36f, 0, 6);
    builder.Cylinder({0, 0.9f, 0}, {0, 1.2f, 0}, 0.36f, 0.2f, 0, 6);
    crystal_ = builder.Build();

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
    effects_.emplace_back(glm::vec3(-6.2f, 1.3f, 1.8f), smoke);
    effects_.emplace_back(glm::vec3(-6.2f, 1, 1.8f), fire);
    effects_.emplace_back(glm::vec3(1.2f, 1.1f, 0.6f), sparks);
    for (auto& [place, particles] : effects_) particles.Play();
}

void SampleScene::Update(float seconds) {
    seconds_ += seconds;
    for (auto& [place, particles] : effects_) particles.Update(seconds, place);
}

void SampleScene::Draw(Renderer& renderer, glm::vec2 screen) {
    DrawPortraits(renderer);

    view_ = View(LookingFrom({0, 13, -13.5f}, {0, 0, -0.3f}), {.fieldOfView = 36}, screen);
    world_.Start(view_, {}, seconds_);
    hud_.Clear();
    arena_.Draw(world_);
    DrawHeroes();
    DrawEffects();
    DrawHud(screen);

    renderer.Begin(glm::ivec2(screen), palette::kNight);
    renderer.Draw(world_);
    renderer.Draw(hud_);
}

// Each hero has a camera of their own that draws into a texture.
void SampleScene::DrawPortraits(Renderer& renderer) {
    const View camera(LookingFrom({0.5f, 1.7f, 2.6f}, {0, 1.42f, 0}), {.fieldOfView = 30}, {1, 1});
    for (size_t i = 0; i < heroes_.size(); ++i) {
        portrait_.Start(camera, {.towardsSun = {0.4f, 0.7f, 0.6f}}, seconds_);
        portrait_.Add(*heroes_[i].mesh, {.shader = Shader::Character},
                      PoseHero(glm::mat4(1), seconds_, 0));
        renderer.BeginTexture(*portraits_[i], SideOf(heroes_[i].foe).Shaded(0.55f));
        renderer.Draw(portrait_);
    }
}

void SampleScene::DrawHeroes() {
    for (size_t i = 0; i < heroes_.size(); ++i) {
        const Hero& hero = heroes_[i];
        const glm::mat4 place =
            glm::rotate(glm::translate(glm::mat4(1), hero.place), glm::radians(hero.heading), kUp);
        Material look{.shader = Shader::Character};
        if (i == 2) look.shader = Shader::Hologram;
        if (i == 4) look.flashColour = palette::kPaper.WithAlpha(0.6f);
        world_.Add(*hero.mesh, look, PoseHero(place, seconds_ + 0.3f * i, hero.stride));
        DrawShadow(world_, hero.place, 0.75f);
        DrawSideMark(world_, hero.place, hero.foe);
        DrawNamePlate(hero);
    }
}

void SampleScene::DrawEffects() {
    for (const auto& [place, particles] : effects_) particles.Draw(world_);

    const glm::vec3 zone(-6.2f, 0, -2.2f);
    const float turn = std::fmod(seconds_ * 0.25f, 1.0f);
    world_.Add(
        *zone_,
        {.shader = Shader::ControlZone, .colour = palette::kFriend, .timeFill = turn, .on = 1},
        glm::scale(glm::translate(glm::mat4(1), zone), glm::vec3(1.9f, 1, 1.9f)));
    world_.Add(*crystal_, {.shader = Shader::Glow, .colour = palette::kFriend},
               glm::rotate(glm::translate(glm::mat4(1), zone), seconds_, kUp));
    world_.Add(*crystal_, {.shader = Shader::Character, .colour = palette::kGold},
               glm::rotate(glm::translate(glm::mat4(1), {7, 0, -0.5f}), seconds_, kUp));
    DrawShadow(world_, {7, 0, -0.5f}, 0.5f);

    // A beam between two heroes: a wide soft line and a bright core.
    const glm::vec3 from = heroes_[0].place + glm::vec3(0.75f, 0.85f, 0.55f);
    const glm::vec3 to = heroes_[3].place + glm::vec3(0, 0.9f, -0.3f);
    const float length = glm::length(to - from);
    world_.sprites.SetSpace(view_.FacingAlong(from, to - from), view_.PixelsPerUnit(from));
    world_.sprites.Line({0, 0}, {length, 0}, 0.34f,
                        {.colour = palette::kFriend.WithAlpha(0.7f), .blur = 0.17f, .glow = true});
    world_.sprites.Line({0, 0}, {length, 0}, 0.07f, {.colour = palette::kPaper});

    // Where the second hero aims: a cone and its range.
    const glm::vec3 place = heroes_[1].place;
    world_.MarkFloor(place);
    world_.marks.Pie({0, 0}, 3.2f, glm::radians(15.0f), glm::radians(50.0f),
                     {.colour = palette::kPaper.WithAlpha(0.25f),
                      .border = palette::kPaper.WithAlpha(0.8f),
                      .borderWidth = 0.07f});
}

void SampleScene::DrawNamePlate(const Hero& hero) {
    const glm::vec3 above = view_.ToScreen(hero.place + glm::vec3(0, 2.35f, 0));
    const glm::vec2 size(84, 13);
    const Rect bar = Rect::Around(glm::vec2(above), size);
    hud_.Box(bar.Grown(2), 5, {.colour = palette::kInk});
    Rect filled = bar;
    filled.max.x = bar.min.x + size.x * hero.health;
    hud_.Box(filled, 3, {.colour = SideOf(hero.foe)});
    for (int i = 1; i < 5; ++i) {  // one piece for each 200 points
        const float x = std::round(bar.min.x + size.x * i / 5);
        hud_.Box({{x - 1, bar.min.y}, {x + 1, bar.max.y}}, 0, {.colour = palette::kInk});
    }
    const float width = atlas_.TextFont().Width(hero.name) * 17;
    hud_.Text(hero.name, {above.x - width / 2, bar.max.y + 6}, {.size = 17, .ink = kOutlined});
}

void SampleScene::DrawHud(glm::vec2 screen) {
    DrawScores(screen);
    DrawAbilities(screen);
    DrawSamplesOfText(screen);
}

void SampleScene::DrawScores(glm::vec2 screen) {
    const float top = screen.y - 14;
    const float middle = screen.x / 2;
    for (size_t i = 0; i < heroes_.size(); ++i) {
        const bool foe = heroes_[i].foe;
        const float x = foe ? middle + 178 + (i - 3) * 62.0f : middle - 178 - i * 62.0f;
        const Rect frame = Rect::Around({x, top - 27}, {54, 54});
        hud_.Box(frame.Grown(3), 8, {.colour = SideOf(foe)});
        // The last one is out: shown in grey.
        hud_.Picture(*portraits_[i], frame.Grown(-1), {}, i == 5 ? 1.0f : 0.0f);
    }
    hud_.Box({{middle - 140, top - 54}, {middle + 140, top}}, 14, {.colour = palette::kNight});
    hud_.Box({{middle - 140, top - 54}, {middle - 46, top}}, 14, {.colour = palette::kFriend});
    hud_.Box({{middle + 46, top - 54}, {middle + 140, top}}, 14, {.colour = palette::kFoe});
    const auto centred = [&](std::string_view text, float x, float size) {
        const float width = atlas_.TextFont().Width(text) * size;
        hud_.Text(text, {x - width / 2, top - 27 - size * 0.36f}, {.size = size, .ink = kOutlined});
    };
    centred("12", middle - 93, 36);
    centred("9", middle + 93, 36);
    centred("2:45", middle, 30);
}

void SampleScene::DrawAbilities(glm::vec2 screen) {
    const struct {
        float radius;
        Colour colour;
        float waiting;  // of a full turn
        const char* label;
    } buttons[] = {{52, palette::kGold, 0, "MAX"},
                   {38, palette::kFriend, 0.35f, "4"},
                   {38, palette::kHeal, 0, "Q"}};
    const glm::vec2 centres[] = {{screen.x - 80, 80}, {screen.x - 188, 62}, {screen.x - 66, 192}};
    for (int i = 0; i < 3; ++i) {
        const auto& button = buttons[i];
        hud_.Disc(centres[i] - glm::vec2(0, 4), button.radius + 4,
                  {.colour = palette::kInk.WithAlpha(0.6f)});
        hud_.Disc(centres[i], button.radius,
                  {.colour = button.colour, .border = palette::kPaper, .borderWidth = 4});
        if (button.waiting > 0) {
            hud_.Pie(centres[i], button.radius - 4, 0, -button.waiting * glm::two_pi<float>(),
                     {.colour = palette::kInk.WithAlpha(0.7f)});
        }
        const float size = button.radius * 0.62f;
        const float width = atlas_.TextFont().Width(button.label) * size;
        hud_.Text(button.label, centres[i] - glm::vec2(width / 2, size * 0.36f),
                  {.size = size, .ink = kOutlined});
    }
}

void SampleScene::DrawSamplesOfText(glm::vec2) {
    const Rect panel{{20, 20}, {330, 168}};
    hud_.Box({panel.min - glm::vec2(0, 5), panel.max}, 18,
             {.colour = palette::kInk.WithAlpha(0.5f)});
    hud_.Box(
        panel, 18,
        {.colour = palette::kNight, .border = palette::kPaper.WithAlpha(0.9f), .borderWidth = 3});
    hud_.Text("Last blows", {38, 134}, {.size = 22, .ink = {.colour = palette::kGold}});

    // A list that is longer than its window, cut off at the edges.
    const struct {
        const char* winner;
        const char* loser;
        bool foe;
    } blows[] = {{"Brakk", "Otto", false},
                 {"Grumm", "Sable", true},
                 {"Juno", "Vesper", false},
                 {"Vesper", "Juno", true}};
    hud_.PushClip({{24, 30}, {326, 126}});
    float y = 104;
    for (const auto& blow : blows) {
        glm::vec2 pen =
            hud_.Text(blow.winner, {38, y}, {.size = 18, .ink = {.colour = SideOf(blow.foe)}});
        pen = hud_.Text(
            "  beat  ", pen,
            {.size = 15, .ink = {.colour = palette::kPaper.WithAlpha(0.7f)}, .italic = true});
        hud_.Text(blow.loser, pen,
                  {.size = 18, .ink = {.colour = SideOf(!blow.foe)}, .bold = true});
        y -= 26;
    }
    hud_.PopClip();
}

}  // namespace grindle
