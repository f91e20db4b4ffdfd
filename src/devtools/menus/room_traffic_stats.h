#pragma once

#include <optional>
#include <string>

#include "devtools/gui/dev_tool.h"
#include "net/match/transport/sync_transport.h"

namespace grindle {

class Container;
class Scopes;

// What the room service has sent and received since the overlay was opened.
class RoomTrafficStats : public DevTool {
  public:
    void Inject(Container& app);

    // Shows or hides the figures; true when they are shown then.
    bool Toggle();
    static std::string Describe(const NetworkStats& total, const NetworkStats& before, double secs,
                                int pingMs);

    void DrawGui(DevGui& gui) override;

  private:
    std::string Text();

    DevGui* gui_ = nullptr;
    Scopes* scopes_ = nullptr;
    std::optional<NetworkStats> before_;  // when the counting began
    double start_ = 0;
};

}  // namespace grindle
