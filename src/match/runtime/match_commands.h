#pragma once

#include <string>

#include "scenekit/commands/signal_command.h"

namespace grindle {

class GameWorld;
class LoadMainMenuSignal;
class NextMatchHandler;
class RootUI;
class UserProfile;
struct EmoteTemplate;

// Leaving a match is asked for twice, with what it costs.
class ExitLevelConfirmationCommand : public SignalCommand<> {
  public:
    void Inject(Container& scope);
    void Execute() override;

  private:
    std::string CostOfLeaving() const;

    const GameWorld* world_ = nullptr;
    RootUI* ui_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    NextMatchHandler* nextMatch_ = nullptr;
    const UserProfile* user_ = nullptr;  // none where nobody is signed in
};

class SendEmoteCommand : public SignalCommand<const EmoteTemplate&> {
  public:
    void Inject(Container& scope);
    void Execute(const EmoteTemplate& emote) override;

  private:
    GameWorld* world_ = nullptr;
};

}  // namespace grindle
