#pragma once

#include <memory>

#include "foundation/signals/connection.h"

namespace grindle {

class Container;
class GameRootUI;
class QZUITransitionLock;
class WendleConsole;
class WendlePasswordEntry;
struct AppConfig;

// The console as this game has it. Developers can always open it; others where they are allowed to,
// with the password that the deployment has set. While it is open the game is covered, and goes on.
class GameConsole : public Live {
  public:
    void Inject(Container& app);

    // Starts the console once it may be opened. Without a password only developers ever may.
    void StartConsole();
    bool Started() const { return password_; }

    // Whether the password is known already, or none is needed; asks for it otherwise.
    bool AskForPassword();
    // Covers the game for as long as the lock is held.
    std::shared_ptr<QZUITransitionLock> CoverGame() const;

  private:
    void OnVisiblityChanged();

    Connection visibility_;
    Container* app_ = nullptr;
    const AppConfig* deployment_ = nullptr;
    WendleConsole* console_ = nullptr;
    WendlePasswordEntry* password_ = nullptr;
    std::shared_ptr<QZUITransitionLock> transitionLock_;
};

}  // namespace grindle
