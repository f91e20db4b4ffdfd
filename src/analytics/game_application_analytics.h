#pragma once

#include <string>

#include "foundation/core/live.h"

namespace grindle {

class Container;
class Engine;
struct DeviceFacts;

// What all events tell about the program and the device that it runs on.
class GameApplicationAnalytics : public Live {
  public:
    void Inject(Container& app);

    bool Enabled = true;
    // Whether events may be sent; until then nothing leaves the device.
    bool ShouldSendAnalytics() const { return Enabled; }

    float GetScreenDpi() const;
    int GetScreenWidth() const;
    int GetScreenHeight() const;
    std::string GetLanguageID() const;  // "en"
    std::string GetRegion() const;      // "GB"
    const DeviceFacts& Device() const { return *device_; }

  private:
    const Engine* engine_ = nullptr;
    const DeviceFacts* device_ = nullptr;
};

}  // namespace grindle
