#pragma once

#include <cstdint>

namespace grindle {

// Every object has a layer from 0 to 31. Cameras and lights know the layers that concern them, one
// bit each. The upper ones are for light rooms, small studios beside the scene: its own cameras
// don't see them, and its sun doesn't shine there.
constexpr uint32_t kRoomLayers = 0xFF000000;
constexpr uint32_t kSceneLayers = ~kRoomLayers;

}  // namespace grindle
