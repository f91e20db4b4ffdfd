#pragma once

#include <filesystem>

namespace grindle {

// Where this program keeps what it must not forget. Empty: nowhere.
struct DataFolder {
    std::filesystem::path path;
};

}  // namespace grindle
