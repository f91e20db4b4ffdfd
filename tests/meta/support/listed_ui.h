/*
 * Answers the rules in place of a screen, so that a test can run them without a window and then
 * compare what the player would have seen. What is told, asked or shown goes into one list in the
 * order of the calls. Messages, questions, rewards and shortages are answered before the call
 * returns, while menu notices and whatever waits for the menu stay open until the test closes or
 * opens them.
 */
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "config/meta/levelling.h"
#include "meta/meta_ui.h"

namespace grindle {

// Answers the rules at once, and lists what they said.
class ListedUi : public MetaUi {
  public:
    bool saysYes = true;
    std::vector<std::string> TakeList() { return std::exchange(list_, {}); }

    void Tell(const Message& message, Done closed) override {
        list_.push_back(message.Body);
        if (closed) closed();
    }
    void TellInMenu(const Message& message, Done read) override {
        list_.push_back(message.Body);
        // Kept and not called, unlike in Tell: the rules stay in the state before reading until
        // CloseNotice. A second notice replaces the first one's callback.
        read_ = std::move(read);
    }
    // Closes what was told in the menu last.
    void CloseNotice() { std::exchange(read_, nullptr)(); }
    void Ask(const Question& question, std::function<void(bool yes)> answered) override {
        list_.push_back(question.Body);
        answered(saysYes);
    }
    std::shared_ptr<RewardingGroup> lastRewards;
    void ShowReward(std::shared_ptr<RewardingGroup> rewards, Done closed) override {
        lastRewards = std::move(rewards);
        list_.push_back("rewards");
        if (closed) closed();
    }
    std::shared_ptr<void> Cover() override {
        const auto cover = std::make_shared<int>();
        // Held weakly, so the screen counts as covered just as long as a caller keeps the returned
        // pointer.
        cover_ = cover;
        return cover;
    }
    bool IsCovered() const { return !cover_.expired(); }
    void ShowShortage(const Shortage& shortage,
                      std::function<void(bool accepted)> answered) override {
        list_.push_back(std::to_string(shortage.Missing) + " " + shortage.Currency->name +
                        " missing, for " + std::to_string(shortage.PremiumPrice));
        answered(saysYes);
    }
    void ShowTrophies(int from, int to, Done closed) override {
        list_.push_back(std::to_string(from) + " to " + std::to_string(to) + " trophies");
        if (closed) closed();
    }
    void WhenMenuOpens(std::function<void(Done done)> show) override { waiting_.push_back(show); }
    void OpenMenu() {
        // The queue is emptied before the calls, so a callback that waits for the menu again is
        // kept for the next opening and does not disturb this loop.
        for (const auto& show : std::exchange(waiting_, {})) show([] {});
    }

  private:
    std::weak_ptr<int> cover_;
    std::vector<std::string> list_;
    Done read_;
    std::vector<std::function<void(Done done)>> waiting_;
};

}  // namespace grindle
