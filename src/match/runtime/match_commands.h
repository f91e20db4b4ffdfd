#pragma once

#include "scenekit/commands/signal_command.h"

namespace grindle {

class GameWorld;
class LoadMainMenuSignal;
class NextMatchHandler;
class RootUI;
struct EmoteTemplate;

// Leaving a match is asked for twice.
class ExitLevelConfirmationCommand : public SignalCommand<> {
  public:
    void Inject(Container& scope);
    void Execute() override;

  private:
    RootUI* ui_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    NextMatchHandler* nextMatch_ = nullptr;
};

class SendEmoteCommand : public SignalCommand<const EmoteTemplate&> {
  public:
    void Inject(Container& scope);
    void Execute(const EmoteTemplate& emote) override;

  private:
    GameWorld* world_ = nullptr;
};

}  // namespace grindle
