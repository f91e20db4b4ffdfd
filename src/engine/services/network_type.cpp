#include "engine/services/network_type.h"

#include <filesystem>
#include <fstream>

namespace grindle {

std::string ReadNetworkType() {
    std::error_code none;
    for (const auto& interface : std::filesystem::directory_iterator("/sys/class/net", none)) {
        std::string state;
        std::ifstream(interface.path() / "operstate") >> state;
        if (state == "up") return "WIFI";  // the one that only leads back here is "unknown"
    }
    return "none";
}

}  // namespace grindle
