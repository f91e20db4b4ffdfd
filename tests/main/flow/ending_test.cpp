// How a match goes on to the next thing.
#include <gtest/gtest.h>

#include "gameui/rewards/reward_cards_sequence.h"
#include "main/support/newcomer.h"
#include "match/runtime/world_sceno_hooks.h"
#include "menus/main/main_menu.h"
#include "meta/economy/rewards_system.h"

namespace grindle {
namespace {

// The ending leads to the menu by itself. Until then its button does what it says.
TEST(Ending, LeadsToTheNextMatchAlsoInTheLastMoment) {
    double left = 0;  // when the menu was on its way
    for (const bool plays : {false, true}) {
        Newcomer he("scrapyard");
        ASSERT_TRUE(he.RunUntil([&] { return he.Find<LevelScene>(); }, 20));
        he.Run(8);
        he.World().End();
        he.Run(8);
        const auto isLeaving = [&] { return he.Ui().InteractionLocked(); };
        if (!plays) {
            for (; left < 60 && !isLeaving(); left += he.frame) he.Frame();
            ASSERT_TRUE(he.RunUntil([&] { return he.Find<MainMenu>(); }, 5));
            continue;
        }
        he.Run(left - 0.2);
        ASSERT_FALSE(isLeaving());
        he.Hold(Key::Enter, true);
        he.Run(5);
        EXPECT_FALSE(he.Find<MainMenu>());
        ASSERT_TRUE(he.Find<LevelScene>());
        EXPECT_FALSE(he.World().HasEnded());
    }
}

// "Numbers have changed, why?"
TEST(Ending, WhoGoesOnAtOnceIsShownInTheMenuWhatHeHasWon) {
    Newcomer he("scrapyard");
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<LevelScene>(); }, 20));
    he.Run(8);
    he.World().End();
    PlayerProfile& profile = he.Get<UserProfile>().Profile;
    const auto rewards = std::make_shared<RewardingGroup>(profile);
    rewards->SetCategoryNameNewSteps("Daily rewards");
    Money cogs;
    cogs.SetCurrency(profile.Config().GetCurrencyById(1));
    cogs.amount = 25;
    RewardsSystem::RewardMoney(cogs, nullptr, *rewards);
    he.Find<LevelScene>()->Services().Get<WorldScenoHooks>().UserRewards = rewards;
    he.Run(6.5);
    he.Hold(Key::Enter, true);
    he.Run(5);
    ASSERT_TRUE(he.Find<LevelScene>());
    EXPECT_FALSE(he.World().HasEnded()) << "the next match";
    EXPECT_FALSE(he.Find<RewardCardsSequence>());
    he.Get<LoadMainMenuSignal>().Dispatch();
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<MainMenu>(); }, 10));
    EXPECT_TRUE(he.RunUntil([&] { return he.Find<RewardCardsSequence>(); }, 5));
}

}  // namespace
}  // namespace grindle
