/*
 * Checks how version strings are ordered and how a version picks its entry in the settings. Each
 * entry covers a range of versions, and the first one that fits is taken, so the order of the
 * entries matters.
 */
#include "config/rules/app_versions.h"

#include <gtest/gtest.h>

#include "support/record.h"

namespace grindle {
namespace {

TEST(AppVersions, AreComparedByTheirNumbers) {
    struct Case {
        const char *first, *second;
        int order;
    };
    // Parts compare as numbers, so 10 beats 9. A part that is left out at the end ranks below a
    // written 0, but an empty one between two dots equals 0, and letters are ignored.
    for (const auto& [first, second, order] :
         {Case{"1.10", "1.9", 1}, Case{"1.2", "1.2.0", -1}, Case{"", "0", 0},
          Case{"1..2", "1.0.2", 0}, Case{"build1.2b", "1.2", 0}}) {
        EXPECT_EQ(CompareVersions(first, second), order <=> 0) << first << " " << second;
        EXPECT_EQ(CompareVersions(second, first), 0 <=> order) << first << " " << second;
    }
}

TEST(AppVersions, TakeTheFirstEntryThatFits) {
    const auto entry = [](const char* note, const char* from, const char* to) {
        return With<AppVersionSetting>([&](auto& setting) {
            setting.devNote = note;
            setting.minVersion = from;
            setting.maxVersion = to;
        });
    };
    Settings settings;
    settings.versioning = {entry("old", "0.2.0", "0.2.1.1000"), entry("new", "0.2.1.1001", "")};
    EXPECT_EQ(FindAppVersionSetting(&settings, "0.2.1.1514")->devNote, "new");
    // The upper bound belongs to the range.
    EXPECT_EQ(FindAppVersionSetting(&settings, "0.2.1.1000")->devNote, "old");
    EXPECT_EQ(FindAppVersionSetting(&settings, "0.1"), nullptr);
    // It stands last, so it gets only what the entries before it let through.
    settings.versioning.push_back(entry("any", "", ""));
    EXPECT_EQ(FindAppVersionSetting(&settings, "0.1")->devNote, "any");
    EXPECT_EQ(FindAppVersionSetting(nullptr, "0.1"), nullptr);
    EXPECT_EQ(FindUpdateUrl(&settings), "");
    settings.versioning[0]->rejectUrl = "https://update";
    EXPECT_EQ(FindUpdateUrl(&settings), "https://update");
}

}  // namespace
}  // namespace grindle
