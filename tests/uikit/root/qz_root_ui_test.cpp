/*
 * Checks the root UI on a screen of 1000 by 500: the order of its layers, insets for covered
 * screen edges, locks on input, what a scene change removes, and elements that follow things in
 * the world. The fixture has already made the root with its layers. Screen configurations go to
 * the root or straight to a component, and the resulting rectangles are compared.
 */
#include "uikit/root/qz_root_ui.h"

#include "engine/render/stage/camera.h"
#include "uikit/root/markers.h"
#include "uikit/root/ordering.h"
#include "uikit/root/safe_region_components.h"
#include "uikit/root/safe_regions.h"
#include "uikit/root_fixture.h"
#include "uikit/tracking/qz_ui_world_tracker.h"

namespace grindle {
namespace {

TEST_F(RootUiTest, LayersLieInTheirOrderAroundEverythingElse) {
    engine.Create("own", &top);
    QZUIOrdering::ApplyOrdering(top);
    std::string names;
    for (const SceneObject* child : top.Children()) names += child->name + " ";
    // A child that is not a layer lands between the Huds and the Dialogs.
    EXPECT_EQ(names, "Bottom Huds own Dialogs Transition ");
}

TEST_F(RootUiTest, TheFirstConfigurationForTheScreenMovesWhatMustBeSeen) {
    const RectOffset notch{.left = 40, .top = 10};
    // The screen is wider than high, so the portrait entry is passed over and the first landscape
    // one is taken. The second landscape entry, with no insets, has no effect.
    root->SetScreenConfig({{{ScreenOrientation::Portrait}, {1, 1, 1, 1}},
                           {{ScreenOrientation::Landscape}, notch},
                           {{ScreenOrientation::Landscape}, {}}});
    // The notch takes 40 from the width and 10 from the height of the hud layer. The bottom layer
    // still fills the screen.
    EXPECT_EQ(root->HudLayer().Get<UiRect>()->Size(), glm::vec2(960, 490));
    EXPECT_EQ(root->BottomLayer().Get<UiRect>()->Size(), glm::vec2(1000, 500));

    SceneObject& bar = engine.Create("bar", &root->HudLayer());
    StretchToSafeRegion& stretch = (bar.Add<UiRect>(), bar.Add<StretchToSafeRegion>());
    stretch.StretchLeft = stretch.AutoApply = true;
    bar.Get<UiRect>()->SetAnchors({0, 0}, {1, 1});
    bar.Get<UiRect>()->SetOffsets({0, 0}, {0, 0});
    engine.RunFrame(0.02);
    // The bar grows by the inset of 40 and one more unit: 960 + 41 = 1001. Its height stays, since
    // only StretchLeft is set.
    EXPECT_EQ(bar.Get<UiRect>()->Size(), glm::vec2(1001, 490)) << "one unit over the left edge";

    root->SetScreenConfig({{{ScreenOrientation::Portrait}, {}}});
    EXPECT_EQ(root->CurrentScreenConfig()->Offset, notch) << "none serves: all stays";
}

TEST_F(RootUiTest, WhatIsCoveredMovesAnElementOnceHoweverOftenTheWindowChanges) {
    SceneObject& title = engine.Create("title", &root->BottomLayer());
    const UiRect& rect = title.Add<UiRect>();
    auto& relative = title.Add<UIRelativeToSafeRegion>();
    relative.TopOfssetToScreen = relative.TopOffsetInverse = true;
    const glm::vec2 place = rect.AnchoredPosition();
    // Each offset counts from the original place, not from the last one: the second 20 changes
    // nothing and 30 gives 30, not 70.
    for (const int top : {20, 20, 30}) {
        relative.ApplyScreenConfig({.Offset = {.top = top}});
        EXPECT_EQ(rect.AnchoredPosition(), place - glm::vec2(0, top));
    }
}

TEST_F(RootUiTest, SafeRegionsAreNothingUntilSomebodyTriesThem) {
    SafeRegions regions;
    EXPECT_EQ(regions.PixelInsets(engine.stage.screen), glm::vec4(0));
    // The override is given in parts of the screen: 0.1 of the width is 100 pixels, 0.05 of the
    // height is 25.
    regions.DebugModeSafeRegionInsetsOverride = glm::vec4(0.1f, 0, 0.1f, 0.05f);
    EXPECT_EQ(regions.PixelInsets(engine.stage.screen), glm::vec4(100, 0, 100, 25));
}

TEST_F(RootUiTest, InputIsOffWhileAnybodyWantsItSo) {
    const auto* events = top.Get<EventSystem>();
    auto one = root->LockInteraction();
    auto other = root->LockInteraction();
    // A lock ends by Release or when its handle is dropped. Input comes back with the last of
    // them.
    one->Release();
    EXPECT_FALSE(events->Enabled());
    other = nullptr;
    EXPECT_TRUE(events->Enabled());
}

TEST_F(RootUiTest, AChangeOfTheSceneClearsTheLayers) {
    engine.scenes.Add("menu", [] { return std::make_unique<SceneObject>("scene"); });
    engine.scenes.Load("menu");
    engine.RunFrame(0.02);
    const Weak<SceneObject> hud(&engine.Create("hud", &root->HudLayer()));
    // Weak handles tell afterwards which object is gone. The cover survives because of the
    // component added to it.
    const Weak<SceneObject> cover(&engine.Create("cover", &root->TransitionLayer()));
    cover->Add<QZUISceneLoadPersisted>();
    engine.scenes.Load("menu");
    Run(0.1);
    EXPECT_FALSE(hud);
    EXPECT_TRUE(cover);
}

TEST_F(RootUiTest, ATrackerStaysWithItsThingAndEndsWithIt) {
    // The tracker needs a camera to turn a place in the world into one on the screen.
    engine.Create("eye").Add<Camera>();
    SceneObject& thing = engine.Create("thing");
    thing.transform.SetPosition({0, 0, 10});
    SceneObject& plate = engine.Create("plate", &root->BottomLayer());
    plate.Add<UiRect>();
    plate.Add<QZUIWorldTracker>().Track(thing, {3, 4}, {0, 0, 0});
    const auto place = [&] { return glm::round(plate.Get<UiRect>()->AnchoredPosition()); };
    EXPECT_EQ(place(), glm::vec2(3, 4));
    thing.transform.SetPosition({10, 0, 10});
    engine.RunFrame(0.02);
    // Half the height of 500 divided by tan(30 degrees) is 433, the distance from the middle at 45
    // degrees. The offset of 3 makes it 436.
    EXPECT_EQ(place(), glm::vec2(436, 4)) << "45 degrees to the right of a view of 60";
    const Weak<SceneObject> shown(&plate);
    thing.Destroy();
    Run(0.1);
    EXPECT_FALSE(shown);
}

}  // namespace
}  // namespace grindle
