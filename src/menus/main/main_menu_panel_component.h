#pragma once

#include "engine/objects/component.h"

namespace grindle {

// A part of the menu that hears signals: from the moment when it has its services, and later
// whenever it can be seen.
class MainMenuPanelComponent : public Component {
  public:
    void OnInjected() override {
        hasBeenInjected_ = true;
        WantToAddEvents();
    }
    void OnEnable() override { WantToAddEvents(); }
    void OnDisable() override {
        if (std::exchange(addedEvents_, false)) RemoveEvents();
    }

  protected:
    virtual void AddEvents() {}
    virtual void RemoveEvents() {}
    void WantToAddEvents() {
        if (hasBeenInjected_ && !std::exchange(addedEvents_, true)) AddEvents();
    }

  private:
    bool hasBeenInjected_ = false;
    bool addedEvents_ = false;
};

}  // namespace grindle
