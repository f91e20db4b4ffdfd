/*
 * Checks the text that CharArray builds from numbers, with and without the marks of a culture.
 * Each table entry writes into a fresh array, and the calls chain because each write returns the
 * array. Write groups digits by the current culture, while WriteRaw leaves the groups out.
 */
#include "foundation/text/char_array.h"

#include <gtest/gtest.h>

#include <climits>
#include <functional>

#include "foundation/text/culture.h"

namespace grindle {
namespace {

TEST(CharArray, WritesNumbersAsPeopleReadThem) {
    // For a float, the second argument is the most decimals and the third the fewest. So 1.999
    // with 2 becomes 2, but 0.999 with 2 and 2 becomes 1.00.
    const struct {
        std::string_view text;
        std::function<void(CharArray&)> write;
    } known[] = {
        {"0 1,234,567 -2,147,483,648",
         [](CharArray& a) { a.Write(0u).Write(' ').Write(1234567).Write(' ').Write(INT_MIN); }},
        {"-9,223,372,036,854,775,808", [](CharArray& a) { a.Write(INT64_MIN); }},
        {"007 -005 42 -2147483648",
         [](CharArray& a) {
             // The second argument is the least number of digits. The sign does not count, so -5
             // gives -005, and 42 is not cut to one digit.
             a.WriteRaw(7, 3).Write(' ').WriteRaw(-5, 3).Write(' ').WriteRaw(42, 1);
             a.Write(' ').WriteRaw(INT_MIN);
         }},
        {"1.5", [](CharArray& a) { a.Write(1.5f); }},
        {"1.2", [](CharArray& a) { a.Write(1.25f, 1); }},  // the even one
        {"2.00", [](CharArray& a) { a.Write(2.0f, 2, 2); }},
        {"1", [](CharArray& a) { a.Write(1.001f, 2); }},
        {"2", [](CharArray& a) { a.Write(1.999f, 2); }},
        {"1.00", [](CharArray& a) { a.Write(0.999f, 2, 2); }},
        {"2", [](CharArray& a) { a.Write(2.7f, 0); }},
        {"0.05", [](CharArray& a) { a.Write(0.05f, 2); }},
        {"16.3", [](CharArray& a) { a.Write(16.3f, 5); }},  // and not 16.29999
        {"-0.5", [](CharArray& a) { a.Write(-0.5f, 1); }},
        {"1,234.5 1234.5",
         [](CharArray& a) { a.Write(1234.5f, 1).Write(' ').WriteRaw(1234.5f, 1); }},
        {"25.6%", [](CharArray& a) { a.WritePercent(0.256f, 1); }},
    };
    for (const auto& one : known) {
        CharArray text;
        one.write(text);
        EXPECT_EQ(text.View(), one.text);
    }
}

TEST(CharArray, WritesOrdinals) {
    // 11 to 13 take th, also after a hundred, while 1023 goes by its last digit.
    const std::pair<int, std::string_view> known[] = {
        {0, "0th"},   {1, "1st"},   {2, "2nd"},   {3, "3rd"},     {11, "11th"},   {12, "12th"},
        {13, "13th"}, {21, "21st"}, {-1, "-1th"}, {111, "111th"}, {112, "112th"}, {1023, "1023rd"}};
    for (const auto& [number, text] : known) {
        EXPECT_EQ(CharArray().WriteOrdinal(number).View(), text);
    }
}

TEST(CharArray, FollowsTheCulture) {
    // The culture outlasts the test, so it is put back below for the tests that follow.
    const Culture& before = CurrentCulture();
    SetCulture(*FindCulture("de-AT"));
    EXPECT_EQ(CharArray().Write(-1234.5f, 1).View(), "-1.234,5");
    SetCulture(*FindCulture("sv"));
    // Swedish has its own minus sign, U+2212, and a no-break space between the groups.
    EXPECT_EQ(CharArray().Write(-1234).View(), "\u22121\u00A0234");
    EXPECT_EQ(CharArray().WriteRaw(-1234).View(), "-1234");
    SetCulture(before);
    EXPECT_EQ(FindCulture("tlh"), nullptr);
    EXPECT_EQ(FindCulture("n-US"), nullptr);
}

}  // namespace
}  // namespace grindle
