#pragma once

#include <string>

#include "devtools/gui/dev_tool.h"
#include "foundation/signals/connection.h"

namespace grindle {

class Container;
class DeviceSettings;
class WendleConsole;

// Keeps the console closed until its password has been typed once on this device. Only digests are
// compared and remembered.
class WendlePasswordEntry : public DevTool {
  public:
    std::string Question;
    std::string Password;  // its digest; none: no lock
    std::string Salt;

    void Inject(Container& app);

    bool Accepted() const;
    std::string Hash(const std::string& text) const;

    void DrawGui(DevGui& gui) override;

  private:
    void OnVisiblityChanged();

    Connection visibility_;
    DevGui* gui_ = nullptr;
    DeviceSettings* settings_ = nullptr;
    WendleConsole* console_ = nullptr;
    bool accepted_ = false;
    std::string textEntered_;
};

}  // namespace grindle
