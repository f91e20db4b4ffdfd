/*
 * Checks translated texts and the time and number texts built on them. While a German lives,
 * QZLang asks it for each id, and without a translator the fallback is used. The later tests run
 * without one and so see the built-in forms.
 */
#include "foundation/text/qz_lang.h"

#include <gtest/gtest.h>

#include "foundation/text/number_text.h"
#include "foundation/text/time_text.h"

namespace grindle {
namespace {

struct German : Translator {
    German() { QZLang::SetTranslator(this); }
    std::string_view Tran(std::string_view id, Fallback fallback) const override {
        if (id == "day-hour") return "[hour] Std., [day] T.";
        if (id == "number") return "<[number]>";
        return fallback.value_or("?");
    }
};

TEST(QZLang, TextsComeFromTheTranslatorOrTheFallback) {
    { const German over; }
    // The translator of the block above is gone and must not be asked any more.
    EXPECT_EQ(QZLang::Tran("id"), "");
    // A value that looks like a key stays as it is.
    EXPECT_EQ(QZLang::Tran("id", {{"who", "[what]"}, {"what", "x"}}, "[who] [what]"), "[what] x");
    const German german;
    EXPECT_EQ(QZLang::Tran("id"), "?");
    EXPECT_EQ(QZLang::Tran("day-hour", {{"day", "1"}, {"hour", "2"}}), "2 Std., 1 T.");
    EXPECT_EQ(CreateFriendlyTimeSpanString(std::chrono::hours(26)), "2 Std., 1 T.");
    EXPECT_EQ(AddCommasToInt(1234), "<1,234>");
}

TEST(TimeText, ShowsTheTwoLargestUnits) {
    using namespace std::chrono_literals;
    // Time is cut, not rounded: 45999 ms is 45s. A zero second unit is dropped, as in 2d, but
    // seconds stay after minutes, as in 1m 0s.
    const struct {
        std::chrono::milliseconds time;
        std::string_view text;
        std::string_view withoutSeconds;
    } known[] = {
        {26h, "1d 2h", "1d 2h"}, {48h + 59s, "2d", "2d"}, {125min, "2h 5m", "2h 5m"},
        {60min, "1h", "1h"},     {200s, "3m 20s", "3m"},  {60s, "1m 0s", "1m"},
        {45999ms, "45s", "0m"},  {0s, "0s", "0m"},        {-5s, "0s", "0m"},
    };
    for (const auto& one : known) {
        EXPECT_EQ(CreateFriendlyTimeSpanString(one.time), one.text);
        EXPECT_EQ(CreateFriendlyTimeSpanString(one.time, {}, true), one.withoutSeconds);
    }
    // The second argument is shown only for negative time, not for exactly zero.
    EXPECT_EQ(CreateFriendlyTimeSpanString(-1ms, "over"), "over");
    EXPECT_EQ(CreateFriendlyTimeSpanString(0ms, "over"), "0s");
}

TEST(NumberText, ShowsDecimalsOnlyWhereTheyMatter) {
    // Small numbers get one decimal even if none is asked for, so 0.05 gives 0.1. Whole ones get
    // none, and -2.5 becomes -3 although 2.5 keeps 2.50.
    const struct {
        float number;
        int decimals;
        std::string_view text;
    } known[] = {{0.5f, 0, "0.5"},  {0.05f, 0, "0.1"}, {-0.5f, 2, "-0.5"},
                 {1, 2, "1"},       {2.5f, 2, "2.50"}, {1234.5f, 2, "1234.50"},
                 {-2.5f, 2, "-3"},  {0.001f, 2, "0"},  {1234567, 0, "1,234,567"},
                 {0.99f, 0, "1.0"}, {2.05f, 1, "2"}};
    for (const auto& one : known) EXPECT_EQ(AddCommasToFloat(one.number, one.decimals), one.text);
}

}  // namespace
}  // namespace grindle
