// Thumbs rest where buttons come and go, and press only what they mean.
#include <gtest/gtest.h>

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/graphic.h"
#include "main/support/game.h"
#include "main/support/weapon_button.h"
#include "match/hud/cannon/cannon_overlay.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/hud/emotes/emote_selection_hud.h"
#include "match/hud/level/level_hud.h"
#include "simulation/core/world.h"
#include "simulation/players/world_players.h"
#include "worldview/replay/instant_replay_manager.h"
#include "worldview/replay/respawn_huds.h"

namespace grindle {
namespace {

using Kind = WindowEvent::Kind;

// The pointer is set to the first finger, the number from which further fingers are counted up, so
// the tests press as a touch does. The 290 is the dpi of the screen, against which a distance is
// measured below.
struct Phone : Game {
    explicit Phone(glm::ivec2 size) {
        engine.stage.screen = {size, 290};
        pointer = WindowEvent::kFirstFinger;
    }
    // Frames run while the finger is down and again after it is up, so the game sees both states;
    // both events within one frame would leave nothing held in between.
    void Tap(glm::vec2 pixel) {
        Point(Kind::PointerDown, pixel);
        Run(0.1);
        Point(Kind::PointerUp, pixel);
        Run(0.1);
    }
};

// The parameter is the size of the screen, so each test runs twice, held wide and held upright,
// with a new game each time.
class Thumbs : public ::testing::TestWithParam<glm::ivec2> {
  protected:
    Phone phone{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(BothWaysOfHolding, Thumbs,
                         ::testing::Values(glm::ivec2(1280, 720), glm::ivec2(720, 1280)));

TEST_P(Thumbs, WalkWhereTheyBeginOnAButton) {
    LevelScene* match = phone.Start("scrapyard", false);
    phone.Run(8);
    const Ref<Entity> hero = match->World().Players->UserEntity();
    const FVector start = hero->Position();
    const glm::vec2 button = Phone::MiddleOf(*phone.Find<LevelHud>()->changeClassButton);
    phone.Point(Kind::PointerDown, button);
    phone.Run(0.1);
    phone.Point(Kind::PointerMove, button + glm::vec2(60, 0));
    phone.Run(1);
    EXPECT_NE(hero->Position(), start);
    // The thumb returns to the button before it is lifted, so press and release lie on the same
    // spot. Just the way in between tells this from a tap, and the menu must stay closed.
    phone.Point(Kind::PointerMove, button);
    phone.Point(Kind::PointerUp, button);
    phone.Run(1);
    EXPECT_FALSE(phone.Find<InGameChooseClassMenu>());
    const FVector end = hero->Position();
    phone.Run(0.5);
    EXPECT_EQ(hero->Position(), end);
}

// A thumb stops what it did when it is lifted, though another finger slips off a button meanwhile.
TEST_P(Thumbs, StopWhenTheyAreLiftedWhateverTheOthersDo) {
    LevelScene* match = phone.Start("scrapyard", false);
    phone.Run(8);
    const Ref<Entity> hero = match->World().Players->UserEntity();
    const auto* hud = phone.Find<LevelHud>();
    // Puts a finger down on a button, drags it 60 pixels aside and leaves it there. The returned
    // function lifts it. It captures by value, because the start and the pointer number are gone
    // once drag has returned.
    const auto drag = [&](const Component& button, int finger) {
        const glm::vec2 from = Phone::MiddleOf(button);
        const int64_t pointer = WindowEvent::kFirstFinger + finger;
        phone.Point(Kind::PointerDown, from, pointer);
        phone.Run(0.1);
        phone.Point(Kind::PointerMove, from + glm::vec2(60, 0), pointer);
        phone.Run(0.3);
        return [=, this] {
            phone.Point(Kind::PointerUp, from + glm::vec2(60, 0), pointer);
            phone.Run(0.3);
        };
    };
    const auto liftThumb = drag(*hud->changeClassButton, 0);
    // The second pair of parentheses lifts finger 1 at once, while finger 0 is still down. Lifting
    // finger 0 afterwards must still end the walk.
    drag(*hud->exitButton, 1)();
    liftThumb();
    const FVector end = hero->Position();
    phone.Run(0.5);
    EXPECT_EQ(hero->Position(), end);
}

TEST_P(Thumbs, PressAButtonByATap) {
    phone.Start("scrapyard", false);
    phone.Run(8);
    phone.Tap(Phone::MiddleOf(*phone.Find<LevelHud>()->changeClassButton));
    phone.Run(1);
    EXPECT_TRUE(phone.Find<InGameChooseClassMenu>());
}

TEST_P(Thumbs, SkipTheReplayWhenTheyStillFire) {
    LevelScene* match = phone.Start("scrapyard", false);
    phone.Run(8);
    phone.Tap({1, 300});
    // The place of the weapon button is taken before the replay begins, since the same pixel is
    // tapped again when the button to skip lies there.
    const glm::vec2 fire =
        MiddleOfButton(*phone.Find<ButtonsControlUI>(), WeaponTypeAssignment::Primary);
    const auto& replays = match->Services().Get<InstantReplayManager>();
    ASSERT_TRUE(phone.RunUntil([&] { return replays.ReplayingVictimEntityView(); }, 180));
    // The button to skip the replay is there once a cover has come and gone.
    const auto isOnSkip = [&] {
        // Asks what a finger would meet at that pixel, not merely whether the button exists. The
        // HUD of the replay may not be there yet, hence the checks for null.
        const Graphic* met = phone.engine.ui.Find(fire, true);
        const auto* hud = phone.Find<LevelHudInstantReplay>();
        return met && hud && met->Object().IsWithin(hud->skinButton->Object());
    };
    ASSERT_TRUE(phone.RunUntil(isOnSkip, 1.5));
    phone.Tap(fire);
    phone.Run(1);
    EXPECT_FALSE(replays.CurrentReplay());
    EXPECT_FALSE(phone.Find<InGameChooseClassMenu>());
}

TEST_P(Thumbs, SeeTheEmoteAboveThemThatTheyWillSay) {
    LevelScene* match = phone.Start("clockworks", false);
    phone.Run(8);
    const auto* hud = phone.Find<EmoteSelectionHud>();
    const auto shown = [](const SceneObject* grid) {
        std::vector<EmoteSelectionItem*> items;
        grid->FindAll(items);
        return items;
    };
    // The finger goes down on the first emote and stays down. The second grid is read after that,
    // and its last item is the one to slide to.
    phone.Point(Kind::PointerDown, Phone::MiddleOf(*shown(hud->btnsGrid).front()));
    phone.Run(0.3);
    const EmoteSelectionItem* last = shown(hud->subBtnsGrid).back();
    EXPECT_FALSE(last->aboveThumb->Object().Active());
    const glm::vec2 place = Phone::MiddleOf(*last);
    phone.Point(Kind::PointerMove, place);
    phone.Run(0.3);
    EXPECT_TRUE(last->aboveThumb->Object().Active());
    // At 290 dpi this is 0.3 * 290 = 87 pixels from the middle of the item to the middle of the
    // picture, so the thumb does not hide it.
    EXPECT_GT(Phone::MiddleOf(*last->aboveThumb).y - place.y, 0.3f * phone.engine.stage.screen.dpi);
    phone.Point(Kind::PointerUp, place);
    phone.Run(0.3);
    EXPECT_GT(match->Services().Get<EmoteCooldown>().TimeLeft(), 0) << "he has said it";
}

// The weapons are gone behind the cannon, while everything else on the HUD goes on to work.
TEST_P(Thumbs, SeeNoWeaponsBehindTheCannon) {
    phone.Start("practice-yard", false);
    phone.Run(8);
    const auto areSeen = [&] {
        // The weapons are judged by their alpha, not by whether they are found: this line
        // dereferences the HUD and its group also while they are hidden.
        return phone.Find<ButtonsControlUI>()->Object().Get<CanvasGroup>()->alpha > 0;
    };
    EXPECT_TRUE(areSeen());
    phone.Tap(Phone::MiddleOf(*phone.Find<CannonButton>()->button));
    phone.Run(0.5);
    ASSERT_TRUE(phone.Find<CannonOverlay>());
    EXPECT_FALSE(areSeen());
    phone.Tap(Phone::MiddleOf(*phone.Find<CannonOverlay>()->QuitButton));
    phone.Run(0.5);
    EXPECT_FALSE(phone.Find<CannonOverlay>());
    EXPECT_TRUE(areSeen());
}

}  // namespace
}  // namespace grindle
