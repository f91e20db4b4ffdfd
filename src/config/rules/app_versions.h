#pragma once

#include <compare>
#include <string>
#include <string_view>

#include "config/root/settings.h"

namespace grindle {

// Orders versions such as "1.10.3" by their numbers. Whatever is no digit is passed over, and of
// two versions that begin alike the longer one is newer.
std::strong_ordering CompareVersions(std::string_view first, std::string_view second);

// What the configuration says about a version of the app: the first entry whose bounds hold it.
const AppVersionSetting* FindAppVersionSetting(const Settings* settings, std::string_view version);
// Where to get other versions, for one that the configuration knows nothing of; may be empty.
std::string FindUpdateUrl(const Settings* settings);

}  // namespace grindle
