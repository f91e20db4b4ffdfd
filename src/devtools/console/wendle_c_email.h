#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "devtools/gui/dev_tool.h"
#include "foundation/logging/console_log.h"

namespace grindle {

class Container;
class Device;
class DeviceSettings;
class WendleConsole;

// A form of one line over the game, in which the receiver of logs is typed. He is remembered.
class WendleEmailEntry : public DevTool {
  public:
    void Inject(Container& app);
    void Open();

    void DrawGui(DevGui& gui) override;

  private:
    DevGui* gui_ = nullptr;
    DeviceSettings* settings_ = nullptr;
    std::string textEntered_;
};

// Sends the log by mail, from the device that it comes from.
class WendleCEmail : public Live {
  public:
    using Logs = std::vector<std::shared_ptr<const ConsoleLog>>;

    std::string To;  // unless the user has typed somebody else
    std::string Subject = "Console Log";
    std::function<std::string(const std::string& body)> PostFormatter;
    bool Inverted = false;  // the newest first

    void Inject(Container& app);
    void SendEmail() const;

    // A link with all of the log that fits into it, which is the newest.
    std::string LinkFor(const Logs& logs, const std::string& recipient) const;
    static std::string DefaultFormatter(const ConsoleLog& log);

  private:
    Device* device_ = nullptr;
    DeviceSettings* settings_ = nullptr;
};

}  // namespace grindle
