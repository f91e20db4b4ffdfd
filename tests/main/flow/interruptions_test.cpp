// What plays by itself can be ended at each of its steps, also by somebody who hurries it.
#include <gtest/gtest.h>

#include "config/meta/gacha.h"
#include "gameui/boxes/open_box.h"
#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "menus/heroes/hero_dialog_cards.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewards_system.h"
#include "meta/meta_ui.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// Starts one of three shows that play by themselves, ends it after zero to fifteen steps in one of
// three ways, and then checks that time, input and layers are free again. The Show functions set a
// show going, the functions after them break it off, and the test pairs each of the former with
// each of the latter. A single Home serves all 144 rounds, so whatever one round leaves behind is
// met by the next.
std::shared_ptr<RewardingGroup> GiveSomeOfAll(PlayerProfile& profile) {
    auto rewards = std::make_shared<RewardingGroup>(profile);
    for (const uint32_t currency : {1u, 2u}) {
        Money money;
        money.SetCurrency(profile.Config().GetCurrencyById(currency));
        money.amount = 10;
        RewardsSystem::RewardMoney(money, nullptr, *rewards);
    }
    const auto& cards = profile.ConfigCache().AllCharacterCards;
    RewardsSystem::RewardCharacterCard(cards.back(), 3, *rewards);  // and with it its hero
    return rewards;
}

void ShowRow(Home& home) {
    home.Get<MetaUi>().ShowReward(GiveSomeOfAll(home.Profile()));
}
void ShowBox(Home& home) {
    Container& session = *home.scopes.Session();
    OpenBox(session.Get<RootUI>(), session.Get<GameConfigHandle>(),
            *home.Profile().Config().GetGachaBoxeById("steel-box"), GiveSomeOfAll(home.Profile()));
}
// Copies and money are given anew on each call, since this show runs 48 times in the same profile
// and an upgrade spends some of both.
void ShowUpgrade(Home& home) {
    PlayerCharacterCards& cards = home.Profile().CharacterCards;
    const CharacterCardTemplate* card = cards.CardTOs()[0]->template_();
    cards.Add(card, 500);
    home.Profile().Monies.Set(1u, 100'000);
    home.Find<MainMenu>()->Goto(MenuPlace::Hero, card->entity());
    home.Run(1);
    std::vector<CharacterCardUi*> views;
    home.Find<HeroDialogCards>()->Object().FindAll(views);
    for (const CharacterCardUi* view : views) {
        if (view->External_UpgradeBtn) home.Press(*view->External_UpgradeBtn);
    }
}

void Close(Home& home) {
    home.Get<RootUI>().Dialogs().CloseAllDialogs();
    home.Find<MainMenu>()->Goto(MenuPlace::Arenas, {});
}
void ChangeScene(Home& home) {
    home.Get<MenuLoader>().Load();
}
void Restart(Home& home) {
    home.scopes.App()->Get<StartUp>().ForceRestart();
}

TEST(Interruptions, LeaveTheClockAndTheInputFree) {
    const CapturedLog log;
    Home home;
    ASSERT_TRUE(home.Wait<MainMenu>());
    // One step is 0.4 seconds with the pointer either down or up.
    const auto hold = [&](bool holds) {
        const auto kind = holds ? WindowEvent::Kind::PointerDown : WindowEvent::Kind::PointerUp;
        home.Point(kind, {5, 300});
        home.Run(0.4);
    };
    int hurried = 0;
    for (const auto& show : {ShowRow, ShowBox, ShowUpgrade}) {
        for (const auto& end : {Close, ChangeScene, Restart}) {
            for (int steps = 0; steps < 16; ++steps) {
                show(home);
                // Begins with a press and alternates. Three steps are down, up, down, so after an
                // odd count the show is ended while the pointer is still held.
                for (int i = 0; i < steps; ++i) hold(i % 2 == 0);
                // A scale above 1 means that the show runs faster just now.
                hurried += home.engine.time.Scale() > 1;
                end(home);
                home.Run(0.2);
                // Lets go of what an odd count of steps has left pressed, so that the next round
                // starts with a real press.
                hold(false);
                ASSERT_TRUE(home.Wait<MainMenu>());
                home.Run(1);
                const GameRootUI& ui = home.Get<RootUI>().GameUi();
                EXPECT_EQ(home.engine.time.Scale(), 1) << steps;
                EXPECT_FALSE(ui.InteractionLocked()) << steps;
                EXPECT_TRUE(ui.TransitionLayer().Children().empty()) << steps;
                EXPECT_TRUE(ui.DialogLayer().Children().empty()) << steps;
            }
        }
    }
    // Without this the test would also pass if holding the pointer never hurried anything.
    EXPECT_GT(hurried, 10);
}

}  // namespace
}  // namespace grindle
