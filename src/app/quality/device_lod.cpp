/*
 * Sorts the device into a LodLevel by its memory and screen height, unless the ForcedLod setting
 * names one, and turns that level into a PictureQuality for the engine's stage. A change of the
 * setting or of the configuration, or a display that alters the level, leads to Update, which
 * stores the result in generalLod_. ScreenRatio builds on that stored level, so OnInjected has to
 * run first: following ForcedLod calls Update at once.
 */
#include "app/quality/device_lod.h"

#include "app/config/game_config_handle.h"
#include "app/settings/device_settings.h"
#include "config/root/settings.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/services/device_facts.h"
#include "foundation/logging/logger.h"

namespace grindle {

LodLevel GetLodFromDevice(const DeviceFacts& device, int screenHeight) {
    const int memory = device.memoryMegabytes;
    // Graphics without memory of their own use that of the system.
    const int graphics =
        device.graphicsMemoryMegabytes > 0 ? device.graphicsMemoryMegabytes : memory;
    // Both limits have to be passed: 3000 of graphics memory with 3500 of system memory misses
    // Ultra here and becomes High below.
    if (graphics > 2000 && memory > 4000) return LodLevel::Ultra;
    if (graphics > 1000 && memory > 3000) return LodLevel::High;
    // The screen's height counts only for devices that the two upper levels have not taken
    // already.
    if (graphics <= 500 || memory <= 2000 || screenHeight >= 2560) return LodLevel::Low;
    return LodLevel::Medium;
}

void DeviceLod::Inject(Container& scope) {
    scope.Get(engine_, facts_, device_, gameConfig_);
}

void DeviceLod::OnInjected() {
    device_->ForcedLod.Follow(Bind<&DeviceLod::Update>(this));
    gameConfig_->ConfigChanged.Add(Bind<&DeviceLod::Update>(this));
}

void DeviceLod::SetDisplay(const Screen& display) {
    display_ = display;
    if (Determine() != generalLod_) Update();
}

LodLevel DeviceLod::Determine() const {
    const auto forced = static_cast<LodLevel>(device_->ForcedLod.Get());
    return forced != LodLevel::Unknown ? forced : GetLodFromDevice(*facts_, display_.size.y);
}

float DeviceLod::ScreenRatio() const {
    constexpr float kWorthIt = 0.8f;  // enlarging costs, too
    if (!OrDefault(gameConfig_->Data().Settings).lodScreenPixels) return 1;
    if (IsGeneralLodMin(LodLevel::Ultra)) return 1;
    const float enough = IsGeneralLodMin(LodLevel::High)     ? 360
                         : IsGeneralLodMin(LodLevel::Medium) ? 320
                                                             : 250;
    // At High, a display of 500 dpi gives 360 / 500 = 0.72, since 360 is below 500 * 0.8 = 400. At
    // 440 dpi the limit is 352, and the ratio stays 1.
    return enough < display_.dpi * kWorthIt ? enough / display_.dpi : 1;
}

void DeviceLod::Update() {
    generalLod_ = Determine();
    const Settings& settings = OrDefault(gameConfig_->Data().Settings);
    PictureQuality quality;
    if (settings.lodQualitySettings && !IsGeneralLodMin(LodLevel::High)) {
        const bool isLow = generalLod_ == LodLevel::Low;
        quality.samples = isLow ? 0 : 2;
        quality.particles = isLow ? 0.4f : 0.7f;
    }
    // The setting is compared with the numbers of the levels: at 300, Low and Medium are held to
    // 30 frames and High is not.
    if (static_cast<int>(generalLod_) < settings.lodUncapFps) quality.framesPerSecond = 30;
    engine_->stage.quality = quality;
    Logger::Info("UPDATE LOD:", static_cast<int>(generalLod_),
                 "targetFrameRate:", quality.framesPerSecond);
}

}  // namespace grindle
