#include <gtest/gtest.h>

#include <algorithm>

#include "app/signals/scene_signals.h"
#include "config/gameplay/effects.h"
#include "config/meta/gear_levels.h"
#include "config/root/game_config.h"
#include "main/support/home.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/level_scene.h"
#include "menus/boosters/boosts_list.h"
#include "meta/economy/player_boosters.h"
#include "simulation/core/world.h"
#include "simulation/effects/effect_group.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/players/world_players.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

TEST(Boosters, TheFirstFreeSlotIsMarkedWhileThereIsOneToStart) {
    const CapturedLog log;
    Home player;
    player.Wait<MainMenu>();
    auto* list = player.Find<BoostsList>();
    const auto marks = [&] {
        std::vector<BoosterUi*> slots;
        list->Object().FindAll(slots);
        std::string text;
        for (const BoosterUi* slot : slots) text += slot->rooster->Active() ? '!' : '-';
        return text;
    };
    EXPECT_EQ(marks(), "--");
    const auto& boosters = player.Profile().Config().boosters;
    player.Profile().Boosters.Add(*boosters[0]);
    player.Profile().Boosters.Add(*boosters[1]);
    list->Repopulate();
    player.Run(0.1);
    EXPECT_EQ(marks(), "!-");
    player.Profile().Boosters.StartBooster(*boosters[0]);
    list->Repopulate();
    player.Run(0.1);
    EXPECT_EQ(marks(), "-!");
}

TEST(Boosters, ComeAlongIntoTheMatch) {
    Home player;
    ASSERT_TRUE(player.Wait<MainMenu>());
    const GameConfig& game = player.Profile().Config();
    player.Profile().Boosters.Add(*game.GetBoosterById("snowfall"));
    player.Profile().Boosters.StartBooster(*game.GetBoosterById("snowfall"));
    const GameTypePackage match{.levelTemplate = game.GetLevelById("scrapyard")};
    player.Get<LoadLevelSignal>().Dispatch(LoginMode::Offline, match, nullptr);
    ASSERT_TRUE(player.Wait<InGameChooseClassMenu>());
    player.Hold(Key::Digit1, true);
    const WorldPlayers& players = *player.Find<LevelScene>()->World().Players;
    ASSERT_TRUE(player.RunUntil([&] { return players.UserEntity() != nullptr; }));
    const auto& effects = players.UserEntity()->Effects->Groups();
    EXPECT_TRUE(std::ranges::any_of(
        effects, [](const auto& effect) { return effect->Effect.id == "snowfall"; }));
}

}  // namespace
}  // namespace grindle
