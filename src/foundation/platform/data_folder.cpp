#include "foundation/platform/data_folder.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>

namespace grindle {

std::filesystem::path PersistentDataFolder() {
    // A relative path in XDG_DATA_HOME is to be ignored, says the convention that defines it.
    const char* data = std::getenv("XDG_DATA_HOME");
    if (data && std::filesystem::path(data).is_absolute()) {
        return std::filesystem::path(data) / "grindle";
    }
    const char* home = std::getenv("HOME");
    if (!home || !*home) {  // some launchers start programs without a home
        const passwd* user = getpwuid(getuid());
        if (user) home = user->pw_dir;
    }
    return std::filesystem::path(home ? home : ".") / ".local/share/grindle";
}

}  // namespace grindle
