#pragma once

#include <functional>
#include <memory>
#include <string>

namespace grindle {

class RewardingGroup;
struct CurrencyTemplate;

// What the rules tell the player and ask of him. They open no dialogs of their own: the screens
// answer this, and tests answer it with a list.
//
// Texts arrive translated. Every function that is handed over is called exactly once, later or at
// once, also when the dialog is closed in another way, cannot be shown, or ends with its session.
// Whoever waits must therefore check again whatever may have changed meanwhile.
class MetaUi {
  public:
    using Done = std::function<void()>;

    virtual ~MetaUi() = default;

    struct Message {
        std::string Title;  // may be empty
        std::string Body;
        std::string Button;
    };
    virtual void Tell(const Message& message, Done closed = {}) = 0;
    // What the player must read: it waits for the menu, and comes again until he has closed it.
    // Only then `read` is called: he may end the program before.
    virtual void TellInMenu(const Message& message, Done read = {}) = 0;

    struct Question {
        std::string Title;  // may be empty
        std::string Body;
        std::string YesButton;
        std::string NoButton;
    };
    virtual void Ask(const Question& question, std::function<void(bool yes)> answered) = 0;

    // Shows rewards that were given already; whatever is shown has been saved before.
    virtual void ShowReward(std::shared_ptr<RewardingGroup> rewards, Done closed = {}) = 0;

    // Hides the screen behind a loading picture for as long as somebody holds the answer.
    [[nodiscard]] virtual std::shared_ptr<void> Cover() = 0;

    // Money that the player lacks. For the premium currency the dialog offers what else brings
    // some; for another one it offers the missing amount for the price, and answers whether he
    // wants that. The rules do the buying.
    struct Shortage {
        const CurrencyTemplate* Currency = nullptr;
        int Missing = 0;
        int PremiumPrice = 0;  // of the missing amount; 0 when it is not for sale
    };
    virtual void ShowShortage(const Shortage& shortage,
                              std::function<void(bool accepted)> answered) = 0;

    // Moves the trophies on their road from one number to the other.
    virtual void ShowTrophies(int from, int to, Done closed = {}) = 0;

    // Calls `show` when the main menu opens the next time, after whatever waits there already, and
    // goes on once that has called `done`.
    virtual void WhenMenuOpens(std::function<void(Done done)> show) = 0;
};

}  // namespace grindle
