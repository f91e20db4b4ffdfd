#pragma once

#include "engine/objects/component.h"
#include "uikit/sequences/authored_event.h"

namespace grindle {

class Container;
class Device;
class GameConfigHandle;
class LogstashLogger;
class RootUI;
class StandardSessionStringReplacer;

// Lets the player write to the makers: sends the log of the game, and opens a mail that names it.
// Buttons of prototypes set it off.
class Feedback : public Component, public Triggerable {
  public:
    static constexpr const char* LogstashMessage = "User submitted feedback [feedbackId]";

    // Whether there is an address to write to.
    bool CanSendFeedback() const;
    void SubmitFeedback() { StartRoutine(Submit()); }
    void Trigger() override { SubmitFeedback(); }

    void Inject(Container& scope) override;

  private:
    Routine Submit();

    GameConfigHandle* gameConfig_ = nullptr;
    RootUI* ui_ = nullptr;
    Device* device_ = nullptr;
    LogstashLogger* collector_ = nullptr;  // where the deployment has one
    StandardSessionStringReplacer* standardReplacer_ = nullptr;
};

}  // namespace grindle
