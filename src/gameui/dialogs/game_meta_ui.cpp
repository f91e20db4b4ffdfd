/*
 * Turns requests from the progress and economy rules into dialogs, and makes sure that whoever
 * asked hears back. Requests that wait for a dialog wrap their callback in an Answer, whose copies
 * go into button callbacks or routines; when the last copy goes without an answer, that counts as
 * a no. So the early returns below need no call of their own. Notices for the menu, and things to
 * show when it opens, are handed on to queues instead.
 */
#include "gameui/dialogs/game_meta_ui.h"

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "foundation/logging/logger.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/dialogs/notices.h"
#include "gameui/money/convert_from_premium_dialog.h"
#include "gameui/money/currency_reward_dialog.h"
#include "gameui/money/not_enough_premium_dialog.h"
#include "gameui/rewards/reward_cards_sequence.h"
#include "gameui/root/root_ui.h"
#include "gameui/screens/front_end_post_match_display.h"
#include "gameui/trophies/divisions_dialog.h"
#include "meta/economy/rewarding_steps.h"

namespace grindle {
namespace {

// An answer that somebody waits for. He gets it exactly once: a no, if all who could give it are
// gone.
class Answer {
  public:
    using Tell = std::function<void(bool yes)>;

    // A std::function has to be copyable and Answer is not, so the copies share one Answer. Its
    // destructor runs with the last copy.
    static std::function<void(bool)> Once(Tell tell) {
        return
            [answer = std::make_shared<Answer>(std::move(tell))](bool yes) { answer->Give(yes); };
    }
    explicit Answer(Tell tell) : tell_(std::move(tell)) {}
    Answer(const Answer&) = delete;
    Answer& operator=(const Answer&) = delete;
    ~Answer() { Give(false); }

  private:
    void Give(bool yes) {
        // tell_ is emptied before the call, so a second answer finds nothing, even one given from
        // within the call. After a yes, the no from the destructor is lost.
        if (const Tell tell = std::exchange(tell_, nullptr)) tell(yes);
    }
    Tell tell_;
};

// An answer for who only wants to know when it is over.
std::function<void(bool)> AnswerOnce(MetaUi::Done done) {
    return Answer::Once([done = std::move(done)](bool) {
        if (done) done();
    });
}

// Rewards that are dealt out over everything else.
class RewardsDialog : public BaseDialog {
  public:
    RewardsDialog() { UseDefaultIntro = UseDefaultOutro = false; }
    bool PlaysByItself() const override { return true; }
};

// Parameters taken by value live in the routine's frame, so the rewards and the answer last while
// it waits.
Routine Present(RewardCardsSequence& cards, std::shared_ptr<RewardingGroup> rewards,
                std::function<void(bool)> answer) {
    co_await cards.StartStandAloneSequence(std::move(rewards));
    answer(true);
}

Routine Present(CurrencyRewardDialog& dialog, Money money, std::function<void(bool)> answer) {
    co_await dialog.Populate(money);
    answer(true);
}

Routine Present(DivisionsDialog& road, int from, int to, std::function<void(bool)> answer) {
    co_await road.PopulateAnimated(from, to);
    road.Close();
    answer(true);
}

// Money that needs no card of its own; null when there is more to tell.
const RewardingMoneyStep* FindOnlyMoney(RewardingGroup& rewards) {
    // Wants exactly one collated step, without a category name, that is money but not trophies.
    // Two steps, or one with a name, go to the cards.
    const RewardingGroup::Steps& steps = rewards.GetCollatedSteps();
    if (steps.size() != 1 || !steps[0]->CategoryName.empty()) return nullptr;
    const auto* money = dynamic_cast<const RewardingMoneyStep*>(steps[0].get());
    return money && !money->IsTrophies() ? money : nullptr;
}

}  // namespace

void GameMetaUi::Inject(Container& scope) {
    scope.Get(ui_, gameConfig_, postMatchDisplay_, notices_);
}

void GameMetaUi::Tell(const Message& message, Done closed) {
    const auto answer = AnswerOnce(std::move(closed));
    BasicDialog* dialog =
        ui_->ShowDialog(message.Title, message.Body, message.Button, [answer] { answer(true); });
    // A click beside the dialog counts as closed, too: the button's callback goes away with the
    // dialog, and the answer with it.
    if (dialog) dialog->SetCloseOnBackgroundClick();
}

void GameMetaUi::TellInMenu(const Message& message, Done read) {
    notices_->Add(message, std::move(read));
}

void GameMetaUi::Ask(const Question& question, std::function<void(bool yes)> answered) {
    const auto answer = Answer::Once(std::move(answered));
    BasicDialog* dialog = ui_->ShowDialog(question.Title, question.Body, question.YesButton,
                                          [answer] { answer(true); });
    // Returning drops the last copy, which answers no. A click beside the dialog ends the same
    // way.
    if (!dialog) return;
    dialog->AddButton(
        question.NoButton, [answer] { answer(false); }, BasicDialog::ButtonRole::Refusal);
    dialog->SetCloseOnBackgroundClick();
}

void GameMetaUi::ShowReward(std::shared_ptr<RewardingGroup> rewards, Done closed) {
    const auto answer = AnswerOnce(std::move(closed));
    if (const RewardingMoneyStep* money = FindOnlyMoney(*rewards)) {
        const auto& config = EndingUiOf(gameConfig_->Data());
        auto* dialog =
            ui_->AddDialogPrototypeFromAsset<CurrencyRewardDialog>(config.currencyRewardDialog());
        // If this dialog cannot be made, the money is shown on cards after all.
        if (dialog) {
            dialog->StartRoutine(Present(*dialog, money->Money, answer));
            return;
        }
    }
    const auto& config = RewardingUiOf(gameConfig_->Data());
    auto* cards = ui_->AddPrototypeToLayerFromAsset<RewardCardsSequence>(
        config.rewardCardsSequence(), ui_->GameUi().DialogLayer());
    if (!cards) return Logger::Warn("There is nothing to show rewards with.");
    // The cards are a dialog, so that nothing else starts in front of it.
    cards->Object().Add<RewardsDialog>();
    ui_->Dialogs().AddDialog(cards->Object());
    cards->StartRoutine(Present(*cards, std::move(rewards), answer));
}

std::shared_ptr<void> GameMetaUi::Cover() {
    return ui_->Transitions().Show(RootUI::TRANSITION_QUICK);
}

void GameMetaUi::ShowShortage(const Shortage& shortage, std::function<void(bool bought)> answered) {
    const auto& config = MenuDialogsOf(gameConfig_->Data());
    const auto answer = Answer::Once(std::move(answered));
    if (shortage.PremiumPrice > 0) {
        auto* dialog = ui_->AddDialogPrototypeFromAsset<ConvertFromPremiumDialog>(
            config.convertFromPremiumDialog());
        if (!dialog) return;
        dialog->Populate(*shortage.Currency, shortage.Missing, shortage.PremiumPrice, answer);
    } else {
        auto* dialog = ui_->AddDialogPrototypeFromAsset<NotEnoughPremiumDialog>(
            config.notEnoughPremiumDialog());
        // Gets no answer to pass on: the last copy goes when this method returns, so the caller
        // hears no at once, while the dialog is still up.
        if (dialog) dialog->Populate(*shortage.Currency);
    }
}

void GameMetaUi::ShowTrophies(int from, int to, Done closed) {
    const auto answer = AnswerOnce(std::move(closed));
    // Nothing to show, for example from 400 to 400; leaving drops the answer, and closed runs.
    if (from == to) return;
    const auto& config = MenuDialogsOf(gameConfig_->Data());
    auto* road = ui_->AddDialogPrototypeFromAsset<DivisionsDialog>(config.divisionsDialog());
    if (road) road->StartRoutine(Present(*road, from, to, answer));
}

void GameMetaUi::WhenMenuOpens(std::function<void(Done done)> show) {
    // Takes showIt as a parameter and captures nothing: a routine keeps its parameters in its
    // frame, but captures stay in the lambda, which may be gone when the routine goes on.
    const auto present = [](std::function<void(Done)> showIt) -> Routine {
        // Shared, because the callback may outlive this routine, or the other way round.
        const auto isDone = std::make_shared<bool>(false);
        // A callback that was dropped counts as an answer, too.
        showIt([answer = AnswerOnce([isDone] { *isDone = true; })] { answer(true); });
        while (!*isDone) co_await NextFrame{};
    };
    postMatchDisplay_->Queue([present, show = std::move(show)] { return present(show); });
}

}  // namespace grindle
