#include <gtest/gtest.h>

#include "config/meta/gear_levels.h"
#include "config/root/game_config.h"
#include "main/support/home.h"
#include "menus/boosters/boosts_list.h"
#include "meta/economy/player_boosters.h"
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

}  // namespace
}  // namespace grindle
