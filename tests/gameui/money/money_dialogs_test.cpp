/*
 * Checks the dialogs that come up when a price cannot be paid: one that changes premium money into
 * what is missing, and one that offers a video for premium money. BuyingHelper asks, the test ends
 * the dialog in some way, and the answers and balances show what came of it. The UI is bound to
 * the session's own user, so a purchase is read back from the session's profile.
 */
#include "gameui/dialogs/game_meta_ui.h"
#include "gameui/money/convert_from_premium_dialog.h"
#include "gameui/money/currency_reward_dialog.h"
#include "gameui/money/not_enough_premium_dialog.h"
#include "gameui/support/game_ui_test.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewards_system.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

// What the rules have to say about money, in the dialogs of the game.
class MoneyDialogsTest : public GameUiTest {
  protected:
    MoneyDialogsTest() : session(data.Game.Data()) {
        session.videos = std::make_unique<Videos>();
        session.Start();
        scope->Install([&] {
            scope->BindInstance(session.User());
            scope->BindInstance<ITaskletRunner>(session.tasklets);
            scope->BindInstance<IVideoAds>(*session.videos);
            scope->BindSingle<VideoAdsHelper>();
            scope->BindSingle<BuyingHelper>();
            InstallSessionUi(*scope);
        });
    }

    // Stands in for the ads: it keeps the callback instead of showing anything, so the test
    // chooses when the video ends.
    struct Videos : IVideoAds {
        Ended ended;
        bool IsRewardedVideoReady() const override { return true; }
        void ShowRewardedVideo(const std::string&, const std::string&, Ended done) override {
            ended = std::move(done);
        }
    };
    PlayerMonies& Monies() { return session.Profile().Monies; }
    void Pay(uint32_t currency, int amount) {
        Money price;
        price.SetCurrency(&session.Currency(currency));
        price.amount = amount;
        // Each callback adds a word, so a second answer to one question would show up in the
        // string.
        scope->Get<BuyingHelper>().CanAffordOrShowDialog(price, [this](PurchaseResult result) {
            answers += result == PurchaseResult::Success ? "yes " : "no ";
        });
        Run(0.3);
    }
    template <class T>
    T* Current() {
        return dynamic_cast<T*>(ui->Dialogs().CurrentDialog());
    }

    TestSession session;
    std::string answers;
};

TEST_F(MoneyDialogsTest, WhatIsMissingCanBeBoughtOnce) {
    Monies().Set(1u, 0);
    Monies().Set(2u, 100);
    const struct {
        const char* how;
        void (*end)(ConvertFromPremiumDialog& dialog);
        const char* answer;
    } kCases[] = {
        {"cancelled", [](auto& dialog) { dialog.cancelBtnArea->OnClick({}); }, "no "},
        {"a click beside it", [](auto& dialog) { dialog.CloseFromBackground(); }, "no "},
        {"gone with its scene", [](auto& dialog) { dialog.Object().DestroyNow(); }, "no "},
        {"bought",
         [](auto& dialog) {
             // Only the first click may count: a second answer would make "yes yes " or "yes no ",
             // and a second purchase would spoil the balances checked at the end.
             dialog.buySym->OnClick({});
             dialog.buySym->OnClick({});
             dialog.Close();
         },
         "yes "},
    };
    int price = 0;
    // The balances are not reset between cases. The first three must buy nothing, or the next
    // would find the 50 already there and get no dialog.
    for (const auto& [how, end, answer] : kCases) {
        answers.clear();
        Pay(1, 50);
        auto* dialog = Current<ConvertFromPremiumDialog>();
        ASSERT_TRUE(dialog) << how;
        // Read first, because the end may destroy the dialog.
        price = dialog->toCurrencySym->Amount();
        end(*dialog);
        Run(0.3);
        EXPECT_EQ(answers, answer) << how;
    }
    EXPECT_EQ(Monies().Get(&session.Currency(1u)), 50);
    EXPECT_EQ(Monies().Get(&session.Currency(2u)), 100 - price);
}

TEST_F(MoneyDialogsTest, AVideoPaysWhateverBecomesOfTheDialog) {
    auto& videos = static_cast<Videos&>(*session.videos);
    for (const bool survives : {true, false}) {
        // The video of the round before has paid, so the purse is emptied to get the dialog again.
        Monies().Set(2u, 0);
        Pay(2, 10);
        auto* dialog = Current<NotEnoughPremiumDialog>();
        ASSERT_TRUE(dialog);
        dialog->videoAdsUi->watchBtn->OnClick({});
        Run(0.5);
        EXPECT_TRUE(ui->GameUi().InteractionLocked());
        engine.input.incoming = {{.kind = WindowEvent::Kind::KeyDown, .key = Key::Escape}};
        Run(0.1);
        ASSERT_TRUE(Current<NotEnoughPremiumDialog>()) << "the key did nothing under the cover";
        if (!survives) ui->Dialogs().CloseAllDialogs();
        // Taking the callback out leaves the slot empty, so each round runs its own callback once.
        std::exchange(videos.ended, nullptr)(VideoAdCompleteStatus::Finished);
        EXPECT_GT(Monies().Get(&session.Currency(2u)), 0);
        EXPECT_TRUE(Current<CurrencyRewardDialog>());
        Run(4);
        EXPECT_FALSE(ui->Dialogs().HasDialog());
        EXPECT_FALSE(ui->GameUi().InteractionLocked());
    }
}

}  // namespace
}  // namespace grindle
