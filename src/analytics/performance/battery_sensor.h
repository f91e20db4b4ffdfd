#pragma once

#include <optional>

namespace grindle {

// The battery tells how a device that people carry copes. Desktops have none.
class BatterySensor {
  public:
    struct Reading {
        float level = 0;        // in percent
        float temperature = 0;  // in degrees Celsius
    };
    virtual ~BatterySensor() = default;
    virtual Reading Read() = 0;
};

}  // namespace grindle
