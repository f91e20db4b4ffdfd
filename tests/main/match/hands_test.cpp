// What keys and mouse do in a match, and when they rest.
#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "engine/render/stage/camera.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/texts/full_text_ui.h"
#include "main/support/game.h"
#include "match/hud/abilities/user_target_detonation_highlight_view.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/hud/emotes/emote_selection_hud.h"
#include "match/runtime/hero_numbers.h"
#include "match/runtime/match_signals.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_position.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

struct Counter : Live {
    int count = 0;
    void Hear() { ++count; }
    void OnShot(CastData& cast) { count += cast.Ability != nullptr; }
};

class HandsTest : public ::testing::Test {
  protected:
    // Starts a match in the yard, where nobody else does anything.
    void Play(const char* weapon = "Crossbow") {
        match = game.Enter("practice-yard", false);
        for (const auto& character : match->Player().Characters()) {
            if (character->card->template_()->name == weapon) match->Player().Want(*character);
        }
        game.Run(8);
        match->Services().Get<UserTriedWeaponOnCooldown>().Add(Bind<&Counter::Hear>(&refusals));
        Hero().Abilities->ProducedAbility.Add(Bind<&Counter::OnShot>(&shots));
    }
    Entity& Hero() { return *match->World().Players->UserEntity(); }
    void ChargeUltimate() { Hero().UltimateCharge->SetCharge(Hero().UltimateCharge->MaxCharge()); }
    template <class T>
    T* Find() {
        return game.engine.scenes.FindFirst<T>();
    }
    glm::vec2 PixelOf(FVector place) {
        return glm::vec2(
            game.engine.stage.MainCamera()->GetView().ToScreen(WorldViewUtils::ToVector3XZ(place)));
    }
    void Click(int button, glm::vec2 pixel, double seconds) {
        game.Point(WindowEvent::Kind::PointerMove, pixel);
        game.Point(WindowEvent::Kind::PointerDown, pixel, button);
        game.Run(seconds);
        game.Point(WindowEvent::Kind::PointerUp, pixel, button);
        game.Run(0.05);
    }

    Game game;
    LevelScene* match = nullptr;
    Counter refusals, shots;
};

TEST_F(HandsTest, RestBehindAMenuAndAQuestion) {
    Play();
    const Ref<Entity> hero = Hero();
    ChargeUltimate();
    const auto useAll = [&] {
        game.Strike(Key::Space);
        Click(1, {700, 400}, 0.3);
        const FVector before = hero->Position();
        game.Run(1);
        EXPECT_EQ(hero->Position(), before);
        EXPECT_TRUE(hero->UltimateCharge->CanActivate());
        EXPECT_EQ(shots.count, 0);
    };
    game.Hold(Key::W, true);
    match->World().Players->UserWantsToChangeClass = true;
    game.Run(2);
    ASSERT_TRUE(Find<InGameChooseClassMenu>());
    useAll();
    game.Strike(Key::Escape);
    game.Run(1);
    game.Hold(Key::W, false);
    game.Run(0.5);

    game.Strike(Key::Escape);
    game.Run(0.5);
    ASSERT_TRUE(Find<BasicDialog>()) << "whether to leave";
    useAll();
    game.Strike(Key::Digit2);
    game.Run(1);
    EXPECT_FALSE(match->World().Players->UserWantsToChangeClass);
    EXPECT_EQ(&Hero(), hero.Get());
}

// A weapon that charges while it is held shoots at a click like any other.
TEST_F(HandsTest, AreToldOnceThatAWeaponIsNotReady) {
    const glm::vec2 aim(900, 400);
    for (const char* weapon : {"Crossbow", "Light crossbow"}) {
        SCOPED_TRACE(weapon);
        Play(weapon);
        shots.count = refusals.count = 0;
        game.Strike(Key::Space);
        EXPECT_EQ(refusals.count, 1) << "an ultimate without its charge";
        Click(0, aim, 0.1);
        game.Run(0.2);
        EXPECT_EQ(shots.count, 1) << "which holds up no other weapon";

        game.Run(0.15);
        Click(0, aim, 0.05);  // a little too early
        game.Run(0.4);
        EXPECT_EQ(shots.count, 2);
        EXPECT_EQ(refusals.count, 1);

        game.Run(1);
        Click(1, aim, 1.5);
        EXPECT_EQ(shots.count, 3);
        EXPECT_EQ(refusals.count, 1) << "who keeps the button down has what he wanted";
        Click(1, aim, 1);
        EXPECT_EQ(shots.count, 3);
        EXPECT_EQ(refusals.count, 2);
    }
}

TEST_F(HandsTest, FireAtAClickThatBeginsAndEndsWithinAPicture) {
    Play();
    game.frame = 0.1;
    for (int clicks = 1; clicks <= 3; ++clicks) {
        Click(0, {900, 400}, 0);
        game.Run(1);
        EXPECT_EQ(shots.count, clicks);
    }
}

// A charged shot is called off by a thumb that is back where it came down, or by what comes in
// between. One that only held the button shoots ahead.
TEST_F(HandsTest, CallOffAShotThatCharges) {
    using enum WindowEvent::Kind;
    Play("Light crossbow");
    const glm::vec2 start(1100, 450);
    const glm::vec2 aim = start + glm::vec2(45, 0);
    struct Case {
        glm::vec2 furthest;
        glm::vec2 end;
        int shots;
    };
    for (const auto& [furthest, end, count] :
         {Case{aim, aim, 1}, {aim, start, 0}, {start, start, 1}}) {
        shots.count = 0;
        game.Point(PointerDown, start, WindowEvent::kFirstFinger);
        game.Run(0.1);
        game.Point(PointerMove, furthest, WindowEvent::kFirstFinger);
        game.Run(1.5);
        game.Point(PointerMove, end, WindowEvent::kFirstFinger);
        game.Run(0.3);
        EXPECT_EQ(shots.count, 0);
        game.Point(PointerUp, end, WindowEvent::kFirstFinger);
        game.Run(2);
        EXPECT_EQ(shots.count, count);
    }
    shots.count = 0;
    game.Point(PointerMove, {900, 400});
    game.Point(PointerDown, {900, 400});
    game.Run(1.5);
    game.Strike(Key::Escape);
    game.Run(1);
    ASSERT_TRUE(Find<BasicDialog>());
    EXPECT_EQ(shots.count, 0);
}

// An ultimate starts also right after a shot, when no other weapon may be used yet.
TEST_F(HandsTest, StartAnUltimateInTheMiddleOfAFight) {
    Play();
    game.Point(WindowEvent::Kind::PointerMove, {900, 400});
    game.Point(WindowEvent::Kind::PointerDown, {900, 400});
    for (int shot = 0; shot < 8; ++shot) {
        game.Run(1 + 0.1 * shot);
        ChargeUltimate();
        game.Strike(Key::Space);
        game.Run(0.4);
        EXPECT_TRUE(Hero().UltimateCharge->Active()) << shot;
        while (Hero().UltimateCharge->Active()) game.Run(0.1);
    }
    EXPECT_EQ(refusals.count, 0);
}

// An emote is said by holding, sliding and letting go, which nobody can know.
TEST_F(HandsTest, AreToldHowAnEmoteIsSaidWhenTheyJustClickIt) {
    for (const int pointer : {0, 16}) {
        SCOPED_TRACE(pointer);
        match = game.Start("clockworks", false);
        game.Run(8);
        auto* hud = Find<EmoteSelectionHud>();
        ASSERT_TRUE(hud);
        auto* emote = hud->btnsGrid->FindFirst<EmoteSelectionItem>();
        ASSERT_TRUE(emote);
        ASSERT_TRUE(emote->Object().Active());
        const auto corners = emote->Object().Get<UiRect>()->WorldCorners();
        EXPECT_FALSE(Find<FullTextOverlay>());
        Click(pointer, glm::vec2(corners[0] + corners[2]) * 0.5f, 0.1);
        EXPECT_TRUE(Find<FullTextOverlay>());
    }
}

// The pointer tells what a started ultimate would set off. Nobody else sees that.
TEST_F(HandsTest, ShowWhatAnUltimateWouldSetOff) {
    Play("Seed sling");
    const FVector place = Hero().Position() + FVector::FromWhole(3, 0);
    Click(1, PixelOf(place), 0.2);
    game.Run(1);
    const auto* mark = Find<UserTargetDetonationHighlightView>();
    ASSERT_TRUE(mark);
    EXPECT_FALSE(mark->inRange->ActiveSelf());
    ChargeUltimate();
    game.Strike(Key::Space);
    game.Run(0.3);
    ASSERT_TRUE(Hero().UltimateCharge->Active());
    const FVector facing = Hero().Facing();
    for (const auto& [x, isNear] : {std::pair(4, true), {-5, false}}) {
        const FVector aim = Hero().Position() + FVector::FromWhole(x, 0);
        game.Point(WindowEvent::Kind::PointerMove, PixelOf(aim));
        game.Run(0.2);
        EXPECT_EQ(mark->inRange->ActiveSelf(), isNear) << x;
        EXPECT_EQ(Hero().Facing(), facing);
    }
}

// A player who lays his hero's weapon down still hears the arena.
TEST_F(HandsTest, EarsAreOnTheFloorWithoutAHero) {
    match = game.Enter("scrapyard", false);
    game.Run(4);
    const SceneObject* ears = game.engine.audio.listener.Get();
    ASSERT_TRUE(ears);
    EXPECT_NEAR(ears->transform.Position().y, 0, 0.1);
}

TEST(HeroMenu, ShowsTheWholeTeamAndStaysWhereItWasTurned) {
    Game game;
    game.engine.stage.screen.size = {600, 1000};
    game.Enter("clockworks", false);
    game.Run(5);
    auto* menu = game.engine.scenes.FindFirst<InGameChooseClassMenu>();
    const auto* stage = game.engine.scenes.FindFirst<InGameChooseClassPoses>();
    ASSERT_TRUE(menu && stage);
    for (const SceneObject* place : stage->CharacterPositions) {
        const float x = stage->cam->GetView().ToScreen(place->transform.Position()).x;
        EXPECT_GT(x, 40);
        EXPECT_LT(x, 560);
    }
    const auto eye = [&] { return stage->cam->Object().transform.Position().x; };
    const float start = eye();
    menu->OnDrag({.position = {400, 500}, .pressed = {300, 500}, .moved = {100, 0}});
    const float turned = eye() - start;
    menu->OnDrag({.position = {301, 500}, .pressed = {300, 500}, .moved = {1, 0}});
    EXPECT_GT(std::abs(eye() - start), std::abs(turned)) << "the next drag goes on from there";
}

TEST(HeroMenu, NamesTheKeysOnlyWherePlayersHaveSome) {
    for (const bool usesFingers : {false, true}) {
        Game game;
        game.engine.input.usesFingers = usesFingers;
        game.Enter("clockworks", false);
        game.Run(1);
        std::vector<InGameChooseClassMenuItem*> items;  // heroes, and the weapons of one of them
        game.Ui().Object().FindAll(items);
        const std::string name = usesFingers ? "Pip" : "1  Pip";
        EXPECT_TRUE(std::ranges::any_of(
            items, [&](const auto* item) { return item->nameTxt->Text() == name; }));
    }
}

}  // namespace
}  // namespace grindle
