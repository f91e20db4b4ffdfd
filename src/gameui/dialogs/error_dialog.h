#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/ui/events/key_handler.h"
#include "engine/ui/graphics/label.h"
#include "foundation/locks/qz_locker.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class Device;
class Prototypes;

// Tells of a failure after which the program begins anew. Nothing else may work any more, so it
// needs no services, no configuration and no root: it brings a canvas of its own, over every cover,
// and hears its own touches and keys.
class ErrorDialog : public Component, public KeyHandler {
  public:
    Label* messageTxt = nullptr;
    ButtonSymbol* closeBtn = nullptr;

    struct Message {
        std::string text;
        std::string btnText;         // empty: a text that fits
        std::string actionUrl;       // a link that the button opens; empty: none
        bool restartOnError = true;  // what failed is tried again
    };
    // Shows it; the button ends it and then restarts. Null when even its prototype is missing.
    static ErrorDialog* Show(Engine& engine, Prototypes& prototypes, Device& device,
                             const Message& message, std::function<void()> forceRestart);

    bool Owns(Key) const override { return true; }
    void OnStruck(Key key) override;
    void OnStart() override;

    static constexpr auto Fields() {
        return FieldsOf<&ErrorDialog::messageTxt, &ErrorDialog::closeBtn>();
    }

  private:
    void CloseClicked(ButtonSymbol& button);

    Device* device_ = nullptr;
    std::string actionUrl_;
    std::function<void()> forceRestart_;
    // The screens below take no touches meanwhile, whoever else locks or unlocks them.
    std::shared_ptr<QZLockToken> othersLock_;
};

}  // namespace grindle
