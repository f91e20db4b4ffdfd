/*
 * Appends numbers to a text as digits. Integers go straight to WriteDigits, which sets the group
 * separators; floats pass through WriteDecimal, which splits them into a whole part and decimals
 * and has WriteDigits write both. The culture is looked up during the call, so a change affects
 * only what is written later.
 */
#include "foundation/text/char_array.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdlib>

#include "foundation/text/culture.h"

namespace grindle {
namespace {

// Indexed by the number of places. The next power would not fit into 32 bits, hence the limit of
// nine.
constexpr std::array<uint32_t, 10> kPowTens = {1,      10,      100,      1000,      10000,
                                               100000, 1000000, 10000000, 100000000, 1000000000};

struct Digits {
    explicit Digits(uint64_t number)
        : count(static_cast<int>(std::to_chars(text, text + sizeof text, number).ptr - text)) {}
    // Room for the longest 64-bit number, which has 20 digits. No zero follows them.
    char text[20];
    int count;
};

// How long a number is, separators included.
int WrittenLength(uint64_t number, bool grouped) {
    const int count = Digits(number).count;
    // 1234567 has 7 digits and 6 / 3 = 2 separators, so 9.
    return grouped ? count + (count - 1) / 3 : count;
}

// Single precision leaves noise behind the eighth digit, such as 0.29999995 for 0.3.
float WithoutNoise(float fraction, int wholeLength) {
    // The longer the whole part, the fewer decimals are kept: 1,234 takes five characters and
    // leaves three places, a power of 1000. From eight characters on, the fraction becomes 0 or 1.
    const double power = kPowTens[static_cast<size_t>(std::max(8 - wholeLength, 0))];
    return static_cast<float>(std::nearbyint(fraction * power) / power);
}

}  // namespace

CharArray& CharArray::CleanShared() {
    static thread_local CharArray shared(1024);
    shared.Clear();
    return shared;
}

CharArray& CharArray::WriteInteger(int64_t number) {
    const Culture& culture = CurrentCulture();
    if (number < 0) text_ += culture.negativeSign;
    const auto bits = static_cast<uint64_t>(number);
    // Negated without a sign, because the lowest int64_t has no positive counterpart.
    WriteDigits(number < 0 ? 0 - bits : bits, culture.groupSeparator);
    return *this;
}

CharArray& CharArray::WriteRaw(int number, int minDigits) {
    if (number < 0) text_ += '-';
    // Widened first, since the lowest int has no positive counterpart either.
    WriteDigits(static_cast<uint64_t>(std::abs(int64_t{number})), "", minDigits);
    return *this;
}

CharArray& CharArray::Write(float number, int maxDecimalPlaces, int minDecimalPlaces) {
    WriteDecimal(number, maxDecimalPlaces, minDecimalPlaces, CurrentCulture().groupSeparator);
    return *this;
}

CharArray& CharArray::WriteRaw(float number, int maxDecimalPlaces, int minDecimalPlaces) {
    WriteDecimal(number, maxDecimalPlaces, minDecimalPlaces, "");
    return *this;
}

CharArray& CharArray::WriteOrdinal(int number) {
    return WriteRaw(number).Write(GetOrdinalPostfix(number));
}

CharArray& CharArray::WritePercent(float fraction, int maxDecimalPlaces, int minDecimalPlaces) {
    return Write(fraction * 100, maxDecimalPlaces, minDecimalPlaces).Write('%');
}

void CharArray::WriteDigits(uint64_t number, std::string_view groupSeparator, int minDigits) {
    const Digits digits(number);
    if (digits.count < minDigits) text_.append(static_cast<size_t>(minDigits - digits.count), '0');
    for (int i = 0; i < digits.count; ++i) {
        // With seven digits this holds at 1 and 4, which gives 1,234,567.
        if (i > 0 && (digits.count - i) % 3 == 0) text_ += groupSeparator;
        text_ += digits.text[i];
    }
}

void CharArray::WriteDecimal(float number, int maxPlaces, int minPlaces,
                             std::string_view groupSeparator) {
    if (number < 0) text_ += '-';
    // The cap keeps the conversion to an integer within range. fmin passes over a NaN, which
    // therefore comes out as the cap.
    const float magnitude = std::fmin(std::fabs(number), 1e18f);
    auto whole = static_cast<uint64_t>(magnitude);
    const float fraction = WithoutNoise(magnitude - std::trunc(magnitude),
                                        WrittenLength(whole, !groupSeparator.empty()));
    uint32_t decimals = 0;
    int places = 0;
    if (maxPlaces > 0 && (fraction > 0.000001f || minPlaces > 0)) {
        places = std::max(maxPlaces, minPlaces);
        const uint32_t one = kPowTens.at(static_cast<size_t>(places));
        decimals = static_cast<uint32_t>(std::nearbyint(fraction * static_cast<float>(one)));
        // Rounding can fill up the whole: 2.999 with two places gives 100 hundredths, so 3 and no
        // decimals.
        if (decimals >= one) {
            ++whole;
            decimals = 0;
        }
    }
    // Drops zeroes at the end: 50 hundredths become 5 tenths. If nothing remains and no minimum is
    // set, places reaches 0 and the separator is left out.
    for (; places > std::max(minPlaces, 0) && decimals % 10 == 0; --places) decimals /= 10;
    WriteDigits(whole, groupSeparator);
    if (places == 0) return;
    text_ += CurrentCulture().decimalSeparator;
    // Padded to the places, or 1.05 would lose its zero and read 1.5.
    WriteDigits(decimals, "", places);
}

std::string_view GetOrdinalPostfix(int number) {
    const int lastTwo = number % 100;
    // The teens go first, as their last digit would mislead: 111 is 111th, but 121 is 121st.
    if (lastTwo >= 11 && lastTwo <= 13) return "th";
    switch (number % 10) {
        case 1:
            return "st";
        case 2:
            return "nd";
        case 3:
            return "rd";
        default:
            return "th";
    }
}

}  // namespace grindle
