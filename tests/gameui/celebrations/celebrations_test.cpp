/*
 * Plays rewards through the meta UI and checks which dialogs come to the front, and in what order.
 * A test fills the shared reward group from the session's profile, then Watch shows it and runs
 * frames until the callback says that all is over. Two tests go without Watch: one triggers a
 * dialog directly, the other walks the gear config for its sockets.
 */
#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "config/meta/gear_levels.h"
#include "config/ui/common.h"
#include "config/ui/menu.h"
#include "engine/render/stage/stage_components.h"
#include "gameui/celebrations/hero_dialogs.h"
#include "gameui/celebrations/player_leveled_up_dialog.h"
#include "gameui/celebrations/unlock_dialogs.h"
#include "gameui/dialogs/game_meta_ui.h"
#include "gameui/support/game_ui_test.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/rewards_system.h"
#include "meta/profile/player_heroes.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

// Rewards as the running game shows them: in a row whose cards open the dialogs.
class CelebrationsTest : public GameUiTest {
  protected:
    CelebrationsTest() : session(data.Game.Data()) {
        RegisterStageComponents(prototypes);
        session.Start();
        // The ads helper is the session's own, while MetaUi, which Watch asks for, comes from
        // InstallSessionUi.
        scope->Install([&] {
            scope->BindInstance(session.User());
            scope->BindInstance<VideoAdsHelper>(session.Scope().Get<VideoAdsHelper>());
            InstallSessionUi(*scope);
        });
        rewards = std::make_shared<RewardingGroup>(session.Profile());
    }
    // The dialogs that come to the front, in their order, until all has been told.
    std::string Watch() {
        bool isOver = false;
        scope->Get<MetaUi>().ShowReward(rewards, [&] { isOver = true; });
        std::string seen;
        const QZBaseDialog* front = nullptr;
        // At most 1200 frames of 0.05 s, a minute of engine time, so a sequence that hangs fails
        // the test instead of blocking it.
        for (int i = 0; i < 60 * 20 && !isOver; ++i) {
            engine.RunFrame(0.05);
            const QZBaseDialog* now = ui->Dialogs().CurrentDialog();
            // A name is added whenever the front changes, so a dialog that comes back is named
            // again: reward_cards, hero_won, reward_cards.
            if (now && now != front) seen += now->Object().name + " ";
            front = now;
        }
        return isOver ? seen : "it never ends";
    }
    const EntityTemplate& FirstHero() { return *data.Game.Cache().AllCharacterCards[0]->entity(); }

    TestSession session;
    std::shared_ptr<RewardingGroup> rewards;
};

TEST_F(CelebrationsTest, ANewHeroIsCelebrated) {
    const auto& cards = data.Game.Cache().AllCharacterCards;
    const auto fresh = std::ranges::find_if(cards, [&](const auto* card) {
        return !session.Profile().Heroes.OwnsHero(*card->entity());
    });
    // The hero must not be owned yet, and find_if gives end when the profile owns all of them.
    ASSERT_NE(fresh, cards.end());
    RewardsSystem::RewardCharacterCard(*fresh, 1, *rewards);
    EXPECT_EQ(Watch(), "reward_cards hero_won reward_cards ");
}

TEST_F(CelebrationsTest, ALevelOfAHeroIsCelebratedWithWhatItBrings) {
    PlayerHeroTO& owned = session.Profile().Heroes.GetOrCreateHeroTO(FirstHero());
    owned.heroLevelCap = 5;
    const auto* levels = dynamic_cast<const CharacterEntityTemplate&>(FirstHero()).leveling();
    // Exactly the XP listed for levels[1], enough for a level-up, as the step confirms below.
    const int xp = levels->levels[1]->xpRequired;
    rewards->Add(session.Profile().Heroes.RewardHeroXp(FirstHero(), xp, *rewards));
    const auto* step = dynamic_cast<const RewardingHeroXpStep*>(rewards->RawSteps()[0].get());
    ASSERT_TRUE(step->HeroLevelUpRewards);
    // Only the start is compared, since the rewards of the level may open more dialogs.
    EXPECT_TRUE(Watch().starts_with("reward_cards hero_leveled reward_cards "));
}

TEST_F(CelebrationsTest, ABoughtHeroCanExplainHeroes) {
    const auto& config = *data.Game.Data().uiFrontEnd->rewarding;
    ui->AddDialogPrototypeFromAsset<BuyHeroDialog>(config.buyHeroDialog())->Trigger();
    EXPECT_EQ(ui->Dialogs().CurrentDialog()->Object().name, "tryptic");
}

// Gear brings sockets from the second level on, where the level before it had fewer slots.
TEST_F(CelebrationsTest, GearBringsItsSocketsInTheirOrder) {
    for (const auto& gear : data.Game.Data().gears) {
        const auto& sockets = gear->leveling()->gemSockets();
        size_t found = 0;
        for (int level = 0; level < 40; ++level) {
            const GemSocketTemplate* socket = FindUnlockedSocket(*gear, level);
            if (!socket) continue;
            // Keeps the index below in range if more sockets unlock than the gear lists.
            ASSERT_LT(found, sockets.size());
            EXPECT_EQ(socket, sockets[found++]) << gear->name << " " << level;
        }
    }
}

}  // namespace
}  // namespace grindle
