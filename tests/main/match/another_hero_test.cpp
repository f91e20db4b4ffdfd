// Somebody asks for another hero, at any moment around his fall and in each arena: by a key, or
// with what he can press. The hero comes as soon as he may, or it is said when he will.
#include <gtest/gtest.h>

#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/rules/cards.h"
#include "engine/ui/graphics/graphic.h"
#include "gameui/texts/full_text_ui.h"
#include "main/support/game.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/hud/level/level_hud.h"
#include "match/runtime/hero_numbers.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/io/world_cheats.h"
#include "simulation/io/world_io.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "uikit/dialogs/qz_ui_dialogs.h"
#include "worldview/replay/respawn_huds.h"

namespace grindle {
namespace {

enum class Hand { Key, Mouse, Thumb };
constexpr const char* kHands[] = {"key", "mouse", "thumb"};

// Plays alone, or bots would kill him while he waits at home.
struct Wisher : Game {
    Wisher(const char* arena, Hand with) : hand(with) {
        if (hand == Hand::Thumb) {
            engine.stage.screen = {{1334, 750}, 326};
            pointer = WindowEvent::kFirstFinger;
        }
        auto& level = const_cast<LevelTemplate&>(*config.Game.Data().GetLevelById(arena));
        level.fillAiPercent2dp = 0;
        auto& rules = const_cast<LevelRuleTemplate&>(*level.ruleset());
        rules.endTimeSeconds = rules.winningScore = 10'000;
        replaysInThread = false;
        match = Start(arena);
        Run(8);
        if (hand == Hand::Thumb) Tap({1, 300});
    }

    const WorldPlayer& User() { return *match->World().Players->User(); }
    FixedNumber Now() { return match->World().Time(); }
    bool Plays(int number) {
        const auto heroes = HeroesByNumber(match->World(), config.Game);
        return User().HasActiveEntity() &&
               &User().GetEntity()->Template == heroes[static_cast<size_t>(number)];
    }
    bool Reads(std::string_view words) {
        std::vector<FullTextOverlay*> texts;
        Ui().Object().FindAll(texts);
        return std::ranges::any_of(texts, [&](const FullTextOverlay* text) {
            return text->textTxt->Text().find(words) != std::string::npos;
        });
    }
    void Die() {
        match->World().IO->UserUseCheat(WorldCheats::CMD_PlayerDie);
        ASSERT_TRUE(RunUntil([&] { return !User().HasActiveEntity(); }, 2));
    }

    // As long as people do, so that sometimes a replay begins or ends meanwhile.
    void Click(glm::vec2 pixel) {
        Point(WindowEvent::Kind::PointerDown, pixel);
        Run(0.1);
        Point(WindowEvent::Kind::PointerUp, pixel);
        Frame();
    }

    // Presses what he sees, once each, until he has chosen. Answers what he has missed, or nothing.
    const char* Choose(int number) {
        if (hand == Hand::Key) {
            Strike(static_cast<Key>(static_cast<int>(Key::Digit1) + number));
            return "";
        }
        if (!RunUntil([&] { return PressIfSeen(Opener()); }, 2)) return "the way to the heroes";
        Run(0.4);
        if (!RunUntil([&] { return PressIfSeen(HeroButton(number)); }, 1)) return "the hero";
        Run(0.4);
        return RunUntil([&] { return PressIfSeen(SelectButton()); }, 1) ? "" : "the last button";
    }

    const Hand hand;
    LevelScene* match = nullptr;

  private:
    Component* Opener() {
        if (auto* replay = Find<LevelHudInstantReplay>()) return replay->changeBtnButton;
        return Find<LevelHud>()->changeClassButton;
    }
    Component* HeroButton(int number) {
        auto* menu = Find<InGameChooseClassMenu>();
        std::vector<InGameChooseClassMenuItem*> items;
        if (menu) menu->buttonsContainer->FindAll(items);
        std::erase_if(items, [](const auto* item) { return !item->Object().Active(); });
        const auto index = static_cast<size_t>(number);
        return index < items.size() ? items[index] : nullptr;
    }
    Component* SelectButton() {
        auto* menu = Find<InGameChooseClassMenu>();
        return menu ? menu->selectButton : nullptr;
    }
    bool PressIfSeen(const Component* button) {
        if (!button || !button->Object().Active()) return false;
        const Graphic* met = engine.ui.Find(MiddleOf(*button), hand == Hand::Thumb);
        if (!met || !met->Object().IsWithin(button->Object())) return false;
        Click(MiddleOf(*button));
        return true;
    }
};

class AnotherHero : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(InEachArena, AnotherHero,
                         testing::Values("scrapyard", "clockworks", "long-rail", "millpond",
                                         "ring"),
                         [](const auto& arena) { return std::to_string(arena.index); });

TEST_P(AnotherHero, ComesAsSoonAsHeMay) {
    for (const Hand hand : {Hand::Key, Hand::Mouse, Hand::Thumb}) {
        Wisher game(GetParam(), hand);
        for (int tenths = 0; tenths < 80; ++tenths) {
            SCOPED_TRACE(std::to_string(tenths) + " tenths after his fall, by " +
                         kHands[static_cast<int>(hand)]);
            const int number = game.Plays(0) ? 1 : 0;
            game.Die();
            const FixedNumber moment = game.Now() + FixedNumber::FromInt(tenths) / 10;
            game.RunUntil([&] { return game.Now() >= moment; });
            EXPECT_STREQ(game.Choose(number), "") << "is not to be seen";
            const auto comes = [&] { return game.Plays(number); };
            EXPECT_TRUE(game.RunUntil([&] { return game.User().HasActiveEntity(); }, 12));
            if (game.RunUntil(comes, 1)) continue;  // the menu takes as long to go
            EXPECT_TRUE(game.Reads(" comes in a moment."));
            EXPECT_TRUE(game.RunUntil(comes, 5));
        }
    }
}

// The cover under which a replay gets ready hides nothing, so what is seen through it works.
TEST(AnotherHeroMenu, OpensWhileTheReplayGetsReady) {
    for (int twentieths = 0; twentieths < 40; ++twentieths) {
        Wisher game("scrapyard", Hand::Mouse);
        const glm::vec2 button = game.MiddleOf(*game.Find<LevelHud>()->changeClassButton);
        game.Die();
        game.Run(twentieths / 20.0);
        game.Click(button);
        EXPECT_TRUE(game.RunUntil([&] { return game.Find<InGameChooseClassMenu>(); }, 1))
            << twentieths / 20.0 << " s after his fall";
    }
}

TEST(Escape, AsksWhetherToLeaveAlsoWhileTheReplayGetsReady) {
    for (int twentieths = 0; twentieths < 40; ++twentieths) {
        Wisher game("scrapyard", Hand::Key);
        game.Die();
        game.Run(twentieths / 20.0);
        game.Strike(Key::Escape);
        EXPECT_TRUE(game.Ui().Dialogs().HasDialog()) << twentieths / 20.0 << " s after his fall";
    }
}

// Who changes his mind does not wait until the menu has gone.
TEST(AnotherHeroMenu, LetsHimChangeHisMindWhileItGoes) {
    for (int twentieths = 0; twentieths < 20; ++twentieths) {
        Wisher game("scrapyard", Hand::Key);
        game.Die();
        game.match->World().Players->UserWantsToChangeClass = true;
        ASSERT_TRUE(game.RunUntil([&] { return game.Find<InGameChooseClassMenu>(); }, 2));
        game.Run(0.5);
        game.Choose(1);
        game.Run(twentieths / 20.0);
        game.Choose(2);
        ASSERT_TRUE(game.RunUntil([&] { return game.User().HasActiveEntity(); }, 12));
        game.Run(1);
        EXPECT_TRUE(game.Plays(2)) << twentieths;
    }
}

// Somebody in the middle of the arena is told what his wish waits for.
TEST_P(AnotherHero, IsPromisedToWhoHasLeftHisHome) {
    Wisher game(GetParam(), Hand::Key);
    const bool hasHome = !game.match->World().Layout->TeamAreas.empty();
    const int number = game.Plays(0) ? 1 : 0;
    const auto mayChange = [&] { return game.User().CanChangeClassNow(); };
    for (const Key way : {Key::D, Key::W}) {  // out of any circle
        game.Hold(way, true);
        game.RunUntil([&] { return !mayChange(); }, 2);
        game.Run(0.3);  // he is not back by a step
        game.Hold(way, false);
    }
    ASSERT_FALSE(mayChange());
    game.Choose(number);
    game.Run(0.5);
    EXPECT_FALSE(game.Find<InGameChooseClassMenu>());
    EXPECT_TRUE(
        game.Reads(hasHome ? " comes when you are at home." : " comes after your next fall."));
    game.Die();
    EXPECT_TRUE(game.RunUntil([&] { return game.Plays(number); }, 12));
}

// The menu goes when the hero is pushed away from home behind it.
TEST(AnotherHeroMenu, SaysWhyItGoes) {
    for (const auto& [arena, words] :
         {std::pair("scrapyard", "You can change your hero at home."),
          {"ring", "You can change your hero after your next fall."}}) {
        Game game;
        LevelScene* match = game.Start(arena, false);
        game.Run(3);
        WorldPlayers& players = *match->World().Players;
        players.UserWantsToChangeClass = true;
        game.Run(1);
        ASSERT_TRUE(game.Find<InGameChooseClassMenu>());
        players.UserEntity()->SetPosition(FVector::FromWhole(5, 0));
        game.Run(0.3);
        EXPECT_FALSE(game.Find<InGameChooseClassMenu>());
        const auto* text = game.Find<FullTextOverlay>();
        ASSERT_TRUE(text);
        EXPECT_EQ(text->textTxt->Text(), words);
    }
}

}  // namespace
}  // namespace grindle
