#pragma once

#include <string>

#include "app/features/feature_flags.h"

namespace grindle {

class Container;
class DeviceSettings;

// The current set of switches. Whoever needs one looks it up at that moment. The device keeps sets
// by name; each start begins with that called "DEFAULT".
struct GameFeatures {
    static constexpr const char* kFirst = "DEFAULT";

    GameFeatureConfig Instance;

    void Inject(Container& app);

    // Takes over a stored set; false when there is none of that name, and then all stays as it is.
    bool Load(const std::string& preset);
    void Save(const std::string& preset) const;
    void Delete(const std::string& preset);
    // Goes back to the switches that a start begins with.
    void Reset();

  private:
    DeviceSettings* device_ = nullptr;  // without one nothing is kept
};

}  // namespace grindle
