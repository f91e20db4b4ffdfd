/*
 * Implements the interface through which progress and economy talk to the player, by passing calls
 * on to the root UI, the notices or the display after a match. Inject has to run first, since the
 * methods use these pointers without a check.
 */
#pragma once

#include "foundation/core/live.h"
#include "meta/meta_ui.h"

namespace grindle {

class Container;
class GameConfigHandle;
class FrontEndPostMatchDisplay;
class Notices;
class RootUI;

// Shows what the rules of progress and economy have to say.
class GameMetaUi : public MetaUi, public Live {
  public:
    void Inject(Container& scope);

    void Tell(const Message& message, Done closed) override;
    void TellInMenu(const Message& message, Done read) override;
    void Ask(const Question& question, std::function<void(bool yes)> answered) override;
    void ShowReward(std::shared_ptr<RewardingGroup> rewards, Done closed) override;
    std::shared_ptr<void> Cover() override;
    void ShowShortage(const Shortage& shortage, std::function<void(bool bought)> answered) override;
    // Runs closed without a dialog when from equals to.
    void ShowTrophies(int from, int to, Done closed) override;
    void WhenMenuOpens(std::function<void(Done done)> show) override;

  private:
    RootUI* ui_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    FrontEndPostMatchDisplay* postMatchDisplay_ = nullptr;
    Notices* notices_ = nullptr;
};

}  // namespace grindle
