#include "engine/sample/sample_hud.h"

#include <cmath>
#include <glm/gtc/constants.hpp>
#include <span>
#include <string_view>
#include <utility>

#include "engine/objects/scene_object.h"
#include "engine/render/palette.h"
#include "engine/render/sprites/sprite_batch.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/stage.h"

namespace grindle {
namespace {

constexpr Ink kOutlined{.colour = palette::kPaper, .border = palette::kInk, .borderWidth = 2};

Colour SideOf(bool foe) {
    return foe ? palette::kFoe : palette::kFriend;
}

void DrawCentred(SpriteBatch& hud, std::string_view text, glm::vec2 centre, float size) {
    const float width = hud.Atlas().TextFont().Width(text) * size;
    hud.Text(text, centre - glm::vec2(width / 2, size * 0.36f), {.size = size, .ink = kOutlined});
}

void DrawNamePlate(SpriteBatch& hud, const View& view, const SampleHero& hero) {
    const glm::vec3 above =
        view.ToScreen(hero.object->transform.Position() + glm::vec3(0, 2.35f, 0));
    const glm::vec2 size(84, 13);
    const Rect bar = Rect::Around(glm::vec2(above), size);
    hud.Box(bar.Grown(2), 5, {.colour = palette::kInk});
    Rect filled = bar;
    filled.max.x = bar.min.x + size.x * hero.health;
    hud.Box(filled, 3, {.colour = SideOf(hero.foe)});
    for (int i = 1; i < 5; ++i) {  // one piece for each 200 points
        const float x = std::round(bar.min.x + size.x * i / 5);
        hud.Box({{x - 1, bar.min.y}, {x + 1, bar.max.y}}, 0, {.colour = palette::kInk});
    }
    DrawCentred(hud, hero.name, {above.x, bar.max.y + 12}, 17);
}

void DrawScores(SpriteBatch& hud, glm::vec2 screen, std::span<const SampleHero> heroes) {
    const float top = screen.y - 14;
    const float middle = screen.x / 2;
    for (size_t i = 0; i < heroes.size(); ++i) {
        const bool foe = heroes[i].foe;
        const float x = foe ? middle + 178 + (i - 3) * 62.0f : middle - 178 - i * 62.0f;
        const Rect frame = Rect::Around({x, top - 27}, {54, 54});
        hud.Box(frame.Grown(3), 8, {.colour = SideOf(foe)});
        // The last one is out: shown in grey.
        hud.Picture(*heroes[i].portrait, frame.Grown(-1), {}, i == 5 ? 1.0f : 0.0f);
    }
    hud.Box({{middle - 140, top - 54}, {middle + 140, top}}, 14, {.colour = palette::kNight});
    hud.Box({{middle - 140, top - 54}, {middle - 46, top}}, 14, {.colour = palette::kFriend});
    hud.Box({{middle + 46, top - 54}, {middle + 140, top}}, 14, {.colour = palette::kFoe});
    DrawCentred(hud, "12", {middle - 93, top - 27}, 36);
    DrawCentred(hud, "9", {middle + 93, top - 27}, 36);
    DrawCentred(hud, "2:45", {middle, top - 27}, 30);
}

void DrawButtons(SpriteBatch& hud, glm::vec2 screen) {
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
        hud.Disc(centres[i] - glm::vec2(0, 4), button.radius + 4,
                 {.colour = palette::kInk.WithAlpha(0.6f)});
        hud.Disc(centres[i], button.radius,
                 {.colour = button.colour, .border = palette::kPaper, .borderWidth = 4});
        if (button.waiting > 0) {
            hud.Pie(centres[i], button.radius - 4, 0, -button.waiting * glm::two_pi<float>(),
                    {.colour = palette::kInk.WithAlpha(0.7f)});
        }
        DrawCentred(hud, button.label, centres[i], button.radius * 0.62f);
    }
}

void DrawBlows(SpriteBatch& hud) {
    const Rect panel{{20, 20}, {330, 168}};
    hud.Box({panel.min - glm::vec2(0, 5), panel.max}, 18,
            {.colour = palette::kInk.WithAlpha(0.5f)});
    hud.Box(
        panel, 18,
        {.colour = palette::kNight, .border = palette::kPaper.WithAlpha(0.9f), .borderWidth = 3});
    hud.Text("Last blows", {38, 134}, {.size = 22, .ink = {.colour = palette::kGold}});

    // A list that is longer than its window, cut off at the edges.
    const struct {
        const char* winner;
        const char* loser;
        bool foe;
    } blows[] = {{"Brakk", "Otto", false},
                 {"Grumm", "Sable", true},
                 {"Juno", "Vesper", false},
                 {"Vesper", "Juno", true}};
    hud.PushClip({{24, 30}, {326, 126}});
    float y = 104;
    for (const auto& blow : blows) {
        glm::vec2 pen =
            hud.Text(blow.winner, {38, y}, {.size = 18, .ink = {.colour = SideOf(blow.foe)}});
        pen = hud.Text(
            "  beat  ", pen,
            {.size = 15, .ink = {.colour = palette::kPaper.WithAlpha(0.7f)}, .italic = true});
        hud.Text(blow.loser, pen, {.size = 18, .ink = {.colour = SideOf(!blow.foe)}, .bold = true});
        y -= 26;
    }
    hud.PopClip();
}

}  // namespace

SampleHud::SampleHud(Stage& stage, std::vector<SampleHero> heroes)
    : stage_(stage), heroes_(std::move(heroes)) {
    stage_.overlay.Add(Bind<&SampleHud::Draw>(this));
}

SampleHud::~SampleHud() {
    stage_.overlay.Remove(Bind<&SampleHud::Draw>(this));
}

void SampleHud::Draw(SpriteBatch& batch) {
    const View view = stage_.MainCamera()->GetView();
    for (const SampleHero& hero : heroes_) DrawNamePlate(batch, view, hero);
    DrawScores(batch, view.Screen(), heroes_);
    DrawButtons(batch, view.Screen());
    DrawBlows(batch);
}

}  // namespace grindle
