/*
 * Gathers facts from uname, sysconf, the environment and a few system files of Linux. A source
 * that is missing leaves a text empty or at its default instead of throwing. ReadLocale works on
 * any text it is given, apart from the environment.
 */
#include "engine/services/device_facts.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

namespace grindle {

namespace {

// Leading white space is skipped, line breaks included. A file that cannot be opened gives an
// empty text.
std::string FirstLine(const char* file) {
    std::string line;
    std::getline(std::ifstream(file) >> std::ws, line);
    return line;
}

std::string OperatingSystem() {
    constexpr std::string_view kKey = "PRETTY_NAME=\"";
    std::ifstream release("/etc/os-release");
    for (std::string line; std::getline(release, line);) {
        // Cuts off the key, its opening quote and the closing one: PRETTY_NAME="Debian" has 20
        // characters, the key takes 13, and 20 - 13 - 1 = 6 remain.
        if (line.starts_with(kKey)) return line.substr(kKey.size(), line.size() - kKey.size() - 1);
    }
    return "";
}

// The system's zone is a link into the folder of all zones.
std::string TimeZoneName() {
    if (const char* zone = std::getenv("TZ")) return zone;
    std::error_code none;
    // With the error code, a missing link or a plain file gives an empty path instead of an
    // exception, and so "UTC". A link to /usr/share/zoneinfo/Europe/London gives "Europe/London".
    const std::string zone = std::filesystem::read_symlink("/etc/localtime", none).string();
    constexpr std::string_view kFolder = "zoneinfo/";
    const size_t folder = zone.find(kFolder);
    return folder == zone.npos ? "UTC" : zone.substr(folder + kFolder.size());
}

std::string_view Locale() {
    // In the order of precedence that POSIX sets; a variable that is empty counts as unset.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* locale = std::getenv(name);
        if (locale && *locale) return locale;
    }
    return "";
}

}  // namespace

void ReadLocale(std::string_view locale, DeviceFacts& facts) {
    // Encoding and variant go first, so "de_AT@euro" becomes "de_AT", then "de" and "AT". A locale
    // without a region, such as "fr", leaves the region as it was.
    locale = locale.substr(0, locale.find_first_of(".@"));
    const size_t line = locale.find('_');
    const std::string_view language = locale.substr(0, line);
    // Locales such as "C" and "POSIX" name no language.
    if (language.size() != 2 && language.size() != 3) return;
    facts.language = language;
    if (line != locale.npos) facts.region = locale.substr(line + 1);
}

DeviceFacts ReadDeviceFacts() {
    DeviceFacts facts;
    utsname system{};
    if (uname(&system) == 0) {
        facts.platform = system.sysname;
        facts.name = system.nodename;
    }
    facts.operatingSystem = OperatingSystem();
    facts.model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
    facts.timeZoneName = TimeZoneName();
    ReadLocale(Locale(), facts);
    facts.processors = static_cast<int>(std::thread::hardware_concurrency());
    const int64_t pages = sysconf(_SC_PHYS_PAGES);
    // Multiplies before it shifts: 4194304 pages of 4096 bytes are 2^34 bytes, and >> 20 makes
    // 16384 megabytes. The count is held in 64 bits because the product exceeds an int.
    facts.memoryMegabytes = static_cast<int>(pages * sysconf(_SC_PAGESIZE) >> 20);
    return facts;
}

}  // namespace grindle
