#pragma once

#include "engine/window/screen.h"
#include "foundation/core/live.h"

namespace grindle {

class Container;
class DeviceSettings;
class Engine;
class GameConfigHandle;
struct DeviceFacts;

// How much a device can show.
enum class LodLevel { Unknown = 0, Low = 100, Medium = 200, High = 300, Ultra = 400 };

LodLevel GetLodFromDevice(const DeviceFacts& device, int screenHeight);

// Gives the picture the quality that fits the device, or that was chosen for it. What each level
// means is for the game's configuration to say, so a new one is obeyed at once.
class DeviceLod : public Live {
  public:
    void Inject(Container& scope);
    void OnInjected();

    LodLevel GeneralLod() const { return generalLod_; }
    bool IsGeneralLodMin(LodLevel level) const { return generalLod_ >= level; }

    // What the window has to draw on, whenever that changes.
    void SetDisplay(const Screen& display);
    // The share of the window's pixels, in each direction, that the picture needs to look sharp.
    float ScreenRatio() const;

  private:
    LodLevel Determine() const;
    void Update();

    Engine* engine_ = nullptr;
    const DeviceFacts* facts_ = nullptr;
    DeviceSettings* device_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    LodLevel generalLod_ = LodLevel::Unknown;
    Screen display_;
};

}  // namespace grindle
