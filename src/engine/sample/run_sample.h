#pragma once

#include <glm/vec2.hpp>
#include <string>

namespace grindle {

struct SampleRun {
    std::string screenshot;  // where to write a picture instead of opening a window
    double after = 1;        // seconds that the scene runs before
    glm::ivec2 size{1280, 720};
};

// Shows everything that the engine can draw, until the window is closed.
void RunSample(const SampleRun& run);

}  // namespace grindle
