/*
 * Compares version texts as lists of numbers, and uses that order to find the configuration entry
 * for an app version. The update address is looked up on its own, without regard to a version.
 * Missing settings give null or an empty text.
 */
#include "config/rules/app_versions.h"

#include <algorithm>
#include <vector>

namespace grindle {
namespace {

std::vector<uint64_t> Numbers(std::string_view version) {
    // Starts with one 0, so an empty text counts as 0. Letters do not split a number: "1.2b3"
    // gives 1 and 23.
    std::vector<uint64_t> numbers{0};
    for (const char c : version) {
        if (c == '.') numbers.push_back(0);
        if (c >= '0' && c <= '9')
            numbers.back() = numbers.back() * 10 + static_cast<uint64_t>(c - '0');
    }
    return numbers;
}

}  // namespace

std::strong_ordering CompareVersions(std::string_view first, std::string_view second) {
    return Numbers(first) <=> Numbers(second);
}

const AppVersionSetting* FindAppVersionSetting(const Settings* settings, std::string_view version) {
    if (!settings) return nullptr;
    for (const auto& entry : settings->versioning) {
        if (!entry) continue;
        // An empty bound is open, a given one inclusive. A maxVersion of "1.2" holds "1.2" but not
        // "1.2.1", which is longer and so newer.
        const bool oldEnough =
            entry->maxVersion.empty() || CompareVersions(version, entry->maxVersion) <= 0;
        const bool newEnough =
            entry->minVersion.empty() || CompareVersions(version, entry->minVersion) >= 0;
        if (oldEnough && newEnough) return entry.Get();
    }
    return nullptr;
}

std::string FindUpdateUrl(const Settings* settings) {
    if (!settings) return "";
    const auto leadsOn = [](const auto& entry) { return entry && !entry->rejectUrl.empty(); };
    const auto found = std::ranges::find_if(settings->versioning, leadsOn);
    return found == settings->versioning.end() ? "" : (*found)->rejectUrl;
}

}  // namespace grindle
