#pragma once

#include <string>

namespace grindle {

// A name that nothing else has: 36 characters, "0b0e4c2a-93f1-4d7e-a5c8-6f2d1e3b4a59".
std::string NewGuid();

}  // namespace grindle
