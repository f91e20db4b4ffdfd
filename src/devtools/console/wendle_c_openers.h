#pragma once

#include <cstdint>

#include "devtools/console/held_corner.h"
#include "foundation/signals/connection.h"

namespace grindle {

class Container;
class DevGui;
class Engine;
class WendleCToast;
class WendleConsole;

// The ways to the console: a held corner, and for developers a key and the first error. Later
// errors show as a toast.
class WendleCOpeners : public Live {
  public:
    bool ShowConsoleOnError = false;  // works once
    bool ShowToastOnError = false;

    void Inject(Container& app);

  private:
    void Check();
    void CheckErrors();

    Connection frames_;
    Engine* engine_ = nullptr;
    DevGui* gui_ = nullptr;
    WendleConsole* console_ = nullptr;
    HeldCorner corner_{100};
    WendleCToast* toast_ = nullptr;
    int64_t errors_ = 0;
};

}  // namespace grindle
