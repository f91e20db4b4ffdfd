#pragma once

#include <memory>

#include "devtools/gui/dev_tool.h"
#include "foundation/logging/console_log.h"

namespace grindle {

class Container;
class WendleConsole;

// Tells of an error while the console is hidden, for some seconds.
class WendleCToast : public DevTool {
  public:
    void Inject(Container& app);

    // Tells of an error, unless another one is shown.
    void Tell(std::shared_ptr<const ConsoleLog> error);

    void DrawGui(DevGui& gui) override;

  private:
    DevGui* gui_ = nullptr;
    WendleConsole* console_ = nullptr;
    std::shared_ptr<const ConsoleLog> ToastLog_;
    double ToastExpiry_ = 0;
};

}  // namespace grindle
