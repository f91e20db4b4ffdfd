/*
 * Opens a reward box in a running test engine and checks its taps, its end, its music and its
 * light. The fixture prepares a session, a group of rewards and playing music; Open then hands the
 * group to OpenBox and listens for the end of the sequence. The tests press, let engine time pass
 * and count the reward screens, so the seconds between the steps are part of what they check.
 */
#include "gameui/boxes/gacha_box_open_dialog.h"
#include "config/root/settings.h"
#include "config/ui/common.h"
#include "config/ui/menu.h"

#include "app/sound/game_sounds.h"
#include "config/meta/cards.h"
#include "config/meta/gacha.h"
#include "engine/audio/audio_components.h"
#include "engine/render/stage/stage_components.h"
#include "gameui/boxes/open_box.h"
#include "gameui/rewards/screens/abstract_reward_screen.h"
#include "gameui/support/game_ui_test.h"
#include "meta/economy/rewards_system.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

class GachaBoxOpenDialogTest : public GameUiTest {
  protected:
    GachaBoxOpenDialogTest() : session(data.Game.Data()) {
        RegisterStageComponents(prototypes);
        RegisterAudioComponents(prototypes);
        session.Start();
        // GameSounds is bound here because the constructor fetches it from the scope below.
        scope->Install([&] {
            scope->BindInstance(session.User());
            scope->BindInstance(session.device);
            scope->BindSingle<GameSounds>();
        });
        contents = std::make_shared<RewardingGroup>(session.Profile());
        Money money;
        money.SetCurrency(&session.Currency(1u));
        money.amount = 20;
        RewardsSystem::RewardMoney(money, nullptr, *contents);
        const auto sounds = *resources.Read("sounds/sounds");
        engine.audio.SetBook(SoundBook(std::string(sounds.begin(), sounds.end())));
        // Music has to be running before a box opens, or its pause could not be seen.
        scope->Get<GameSounds>().SwitchMusic("match");
    }
    GachaBoxOpenDialog& Open() {
        OpenBox(*ui, data.Game, *data.Game.Data().gachaBoxes.front(), contents);
        // The cast is to a reference, so another dialog at the front throws instead of giving
        // null.
        auto& dialog = dynamic_cast<GachaBoxOpenDialog&>(*ui->Dialogs().CurrentDialog());
        dialog.SequenceComplete.Add(Bind<&GachaBoxOpenDialogTest::OnComplete>(this));
        return dialog;
    }
    void OnComplete() { isComplete = true; }
    size_t RewardScreens() const {
        std::vector<AbstractRewardScreen*> screens;
        ui->GameUi().DialogLayer().FindAll(screens);
        return screens.size();
    }

    TestSession session;
    std::shared_ptr<RewardingGroup> contents;
    bool isComplete = false;
};

TEST_F(GachaBoxOpenDialogTest, ItAnswersEachTapAndThenOpens) {
    GachaBoxOpenDialog& dialog = Open();
    // With both bounds at 2 the number of taps is fixed.
    dialog.minTapCount = dialog.maxTapCount = 2;
    dialog.OnPress({});  // while it still falls
    Run(1);
    dialog.OnPress({});
    Run(0.1);
    dialog.OnPress({});  // while it answers
    Run(2);
    // Three presses, but only the second counted, so one of two taps is still due.
    EXPECT_EQ(RewardScreens(), 0u);
    dialog.CloseFromBackground();
    dialog.OnPress({});
    Run(1.7);
    EXPECT_EQ(RewardScreens(), 1u) << "once, though animation and dialog both ask for them";
    EXPECT_FALSE(isComplete);
}

TEST_F(GachaBoxOpenDialogTest, ItEndsAlsoWithoutAnythingToShow) {
    // The config is changed in place, which must happen before Open.
    auto& game = const_cast<GameConfig&>(data.Game.Data());
    game.uiFrontEnd->rewarding->rewardsScreenSequence_id = "nowhere";
    game.featuresConfig->gachaBoxFlyIn = false;
    Open();
    EXPECT_FALSE(engine.audio.IsActive("Music"));
    Run(1.5);
    EXPECT_TRUE(isComplete);
    EXPECT_TRUE(engine.audio.IsActive("Music"));
    EXPECT_FALSE(ui->Dialogs().HasDialog());
}

// The light has a ray for each rank, for whoever cannot tell colours.
TEST_F(GachaBoxOpenDialogTest, ItsLightTellsHowRareItsRarestCardIs) {
    EXPECT_EQ(GetBoxLight(*contents).rays, 0);
    const GameConfigCache& config = session.Profile().ConfigCache();
    const auto& rarities = config.SortedRarityCardsDescending;
    for (size_t i = 0; i < rarities.size(); ++i) {
        const auto& cards = config.AllCharacterCards;
        const auto card = std::ranges::find_if(
            cards, [&](const auto* each) { return each->leveling()->rarity() == rarities[i]; });
        ASSERT_NE(card, cards.end());
        // A fresh group for each rarity, as a rarer card from an earlier round would decide the
        // light.
        const auto group = std::make_shared<RewardingGroup>(session.Profile());
        RewardsSystem::RewardCharacterCard(*card, 1, *group);
        // The list runs from the rarest down: with four rarities the rays are 4, 3, 2 and 1.
        EXPECT_EQ(GetBoxLight(*group).rays, static_cast<int>(rarities.size() - i));
    }
}

}  // namespace
}  // namespace grindle
