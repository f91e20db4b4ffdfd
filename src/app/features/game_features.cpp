/*
 * Moves the switches between memory and the device's settings, as JSON under the name of a set.
 * Inject looks for the device before it loads the first set; without a device, loading fails and
 * saving or deleting does nothing.
 */
#include "app/features/game_features.h"

#include "app/settings/device_settings.h"
#include "engine/container/container.h"
#include "foundation/logging/logger.h"
#include "protostore/json/tessel_json.h"

namespace grindle {

void GameFeatures::Inject(Container& app) {
    app.Find(device_);
    Load(kFirst);
}

bool GameFeatures::Load(const std::string& preset) {
    const std::string json = device_ ? device_->FeatureFlags(preset) : "";
    // Delete stores an empty text, so a deleted set looks like one that was never saved.
    if (json.empty()) return false;
    try {
        const auto loaded = TesselJson::Deserialize<GameFeatureConfig>(json);
        if (loaded) Instance = *loaded;
        return loaded.Get();
    } catch (const Error& error) {
        Logger::Error(Logger::CreateErrorHash(error.what()),
                      "Error deserializing feature config:", error);
        return false;
    }
}

void GameFeatures::Save(const std::string& preset) const {
    if (device_) device_->SetFeatureFlags(preset, TesselJson::Serialize(&Instance));
}

void GameFeatures::Delete(const std::string& preset) {
    if (device_) device_->SetFeatureFlags(preset, "");
}

void GameFeatures::Reset() {
    // Cleared first, because Load leaves the switches alone when no first set is stored.
    Instance = {};
    Load(kFirst);
}

}  // namespace grindle
