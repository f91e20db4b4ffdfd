/*
 * Checks which links a device agrees to open, and how a locale's name is split into language and
 * region.
 */
#include "engine/services/device.h"

#include <gtest/gtest.h>

#include "engine/services/device_facts.h"

namespace grindle {
namespace {

TEST(DeviceTest, OpensPagesStoresAndMailsOnly) {
    RecordedDevice device;
    for (const char* address :
         {"https://example.org/a?b=c", "HTTPS://example.org", "market://details?id=x",
          "mailto:help@example.org?subject=Hi%20there"}) {
        // The scheme is matched whatever its case, as the second address shows.
        EXPECT_TRUE(device.OpenLink(address)) << address;
    }
    for (const char* address :
         {"", "http://example.org", "file:///etc/passwd", "/usr/bin/true", "javascript:alert(1)",
          "intent://x", " https://example.org", "https://a b", "https://example.org/\n--help"}) {
        // A space or line break refuses even an https address, whether it stands in front or
        // inside.
        EXPECT_FALSE(device.OpenLink(address)) << address;
    }
    // The four accepted addresses were recorded, and the refused ones left nothing behind.
    EXPECT_EQ(device.links.size(), 4u);
}

TEST(DeviceFactsTest, ReadsLocales) {
    const struct {
        const char* locale;
        const char* language;
        const char* region;
    } cases[] = {
        {"en_GB.UTF-8", "en", "GB"}, {"de", "de", ""},    {"sr_RS@latin", "sr", "RS"},
        {"C.UTF-8", "en", ""},       {"POSIX", "en", ""}, {"", "en", ""},
    };
    // What follows a dot or an @ is dropped, and "C", "POSIX" and an empty name count as English
    // without a region.
    for (const auto& [locale, language, region] : cases) {
        DeviceFacts facts;
        ReadLocale(locale, facts);
        EXPECT_EQ(facts.language, language) << locale;
        EXPECT_EQ(facts.region, region) << locale;
    }
    const DeviceFacts facts = ReadDeviceFacts();
    EXPECT_FALSE(facts.platform.empty());
    EXPECT_GT(facts.memoryMegabytes, 0);
}

}  // namespace
}  // namespace grindle
