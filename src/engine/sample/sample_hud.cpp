/*
 * Instantiates the HUD, then gives each hero a name plate and a portrait below the HUD's named
 * places. It reads the object and the portrait of each hero, so BuildSampleScene has to fill these
 * in first. Children are looked up by name and used without a check: the prototypes must contain
 * them.
 */
#include "engine/sample/sample_hud.h"

#include "engine/frame/engine.h"
#include "engine/render/palette.h"
#include "engine/sample/sample_components.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"

namespace grindle {
namespace {

Colour SideOf(const SampleHero& hero) {
    return hero.foe ? palette::kFoe : palette::kFriend;
}

void AddPlate(SceneObject& plate, const SampleHero& hero) {
    plate.Get<Follow>()->target = hero.object;
    plate.Get<Slider>()->SetValue(hero.health);
    plate.FindInChildren("fill")->Get<UiImage>()->SetColour(SideOf(hero));
    plate.FindInChildren("label")->Get<Label>()->SetText(hero.name);
}

void AddPortrait(SceneObject& frame, const SampleHero& hero) {
    frame.Get<UiImage>()->SetColour(SideOf(hero));
    auto* picture = frame.FindInChildren("picture")->Get<UiImage>();
    // The sprite is made around the very texture that the hero's own camera has as its target.
    picture->SetSprite(std::make_shared<Sprite>(Sprite{hero.portrait}));
    picture->SetGreyness(hero.health > 0.9f && hero.foe ? 1 : 0);  // one who is out
}

}  // namespace

void BuildSampleHud(Engine& engine, SampleContent& content, const std::vector<SampleHero>& heroes) {
    const SceneObject& hud = engine.Instantiate(content.Find("sample/hud"));
    const auto add = [&](std::string_view prototype, std::string_view place) -> SceneObject& {
        return engine.Instantiate(content.Find(prototype), hud.FindInChildren(place));
    };
    for (const SampleHero& hero : heroes) {
        AddPlate(add("sample/name_plate", "plates"), hero);
        AddPortrait(add("sample/portrait", hero.foe ? "foes" : "friends"), hero);
    }
    // The ring goes to the second hero, so the list needs at least two. With the list of
    // BuildSampleScene that is Brakk.
    engine.Instantiate(content.Find("sample/ring"), heroes[1].object);
}

}  // namespace grindle
