#include "gameui/dialogs/game_meta_ui.h"

#include "config/meta/levelling.h"
#include "config/rules/money.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/rewards/reward_cards_sequence.h"
#include "gameui/root/root_ui.h"
#include "gameui/root/ui_common.h"
#include "gameui/screens/front_end_post_match_display.h"

namespace grindle {
namespace {

// An answer that somebody waits for. He gets it exactly once: a no, if all who could give it are
// gone.
class Answer {
  public:
    using Tell = std::function<void(bool yes)>;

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
        if (const Tell tell = std::exchange(tell_, nullptr)) tell(yes);
    }
    Tell tell_;
};

Routine Present(RewardCardsSequence& cards, std::shared_ptr<RewardingGroup> rewards,
                std::function<void(bool)> answer) {
    co_await cards.StartStandAloneSequence(std::move(rewards));
    answer(true);
}

}  // namespace

void GameMetaUi::Inject(Container& scope) {
    scope.Get(ui_, gameConfig_, postMatchDisplay_);
}

void GameMetaUi::Tell(const Message& message, Done closed) {
    const auto answer = Answer::Once([closed = std::move(closed)](bool) {
        if (closed) closed();
    });
    ui_->ShowDialog(message.Title, message.Body, message.Button, [answer] { answer(true); });
}

void GameMetaUi::Ask(const Question& question, std::function<void(bool yes)> answered) {
    const auto answer = Answer::Once(std::move(answered));
    BasicDialog* dialog = ui_->ShowDialog(question.Title, question.Body, question.YesButton,
                                          [answer] { answer(true); });
    if (!dialog) return;
    dialog->AddButton(question.NoButton, [answer] { answer(false); });
    dialog->SetCloseOnBackgroundClick();
}

void GameMetaUi::ShowReward(std::shared_ptr<RewardingGroup> rewards, Done closed) {
    const auto& config = OrDefault(OrDefault(gameConfig_->Data().uiFrontEnd).rewarding);
    const auto answer = Answer::Once([closed = std::move(closed)](bool) {
        if (closed) closed();
    });
    // As a dialog, so that nothing else starts in front of it.
    auto* cards =
        ui_->AddDialogPrototypeFromAsset<RewardCardsSequence>(config.rewardCardsSequence());
    if (cards) cards->StartRoutine(Present(*cards, std::move(rewards), answer));
}

std::shared_ptr<void> GameMetaUi::Cover() {
    return ui_->Transitions().Show(RootUI::TRANSITION_QUICK);
}

void GameMetaUi::ShowShortage(const Shortage& shortage, std::function<void(bool bought)> answered) {
    const std::string title = QZLang::Tran("not-enough", {{"currency", shortage.Currency->name}});
    const std::string missing = ToString(*shortage.Currency, shortage.Missing);
    if (shortage.PremiumPrice == 0) {
        return Tell({title, QZLang::Tran("not-enough-missing", {{"money", missing}}),
                     QZLang::Tran("button-continue")},
                    [answered = std::move(answered)] { answered(false); });
    }
    const std::string price = AddCommasToInt(shortage.PremiumPrice);
    Ask({title, QZLang::Tran("not-enough-buy", {{"money", missing}, {"price", price}}),
         QZLang::Tran("button-buy"), QZLang::Tran("button-cancel")},
        std::move(answered));
}

void GameMetaUi::ShowTrophies(int from, int to, Done closed) {
    const std::string change = (to > from ? "+" : "") + AddCommasToInt(to - from);
    Tell({QZLang::Tran("trophies-changed"),
          QZLang::Tran("trophies-changed-to",
                       {{"change", change}, {"trophies", AddCommasToInt(to)}}),
          QZLang::Tran("button-continue")},
         std::move(closed));
}

void GameMetaUi::WhenMenuOpens(std::function<void(Done done)> show) {
    const auto present = [](std::function<void(Done)> showIt) -> Routine {
        const auto done = std::make_shared<bool>(false);
        showIt([done] { *done = true; });
        while (!*done) co_await NextFrame{};
    };
    postMatchDisplay_->Queue([present, show = std::move(show)] { return present(show); });
}

}  // namespace grindle
