/*
 * Chooses how many decimals a number deserves, writes it for the current culture and hands the
 * result to the translation "number" as its placeholder.
 */
#include "foundation/text/number_text.h"

#include <algorithm>
#include <cmath>

#include "foundation/text/culture.h"
#include "foundation/text/qz_lang.h"

namespace grindle {
namespace {

std::string Translated(const CharArray& number) {
    CharReplacer replacer;
    CharArray text;
    replacer.Bind("number", number.View());
    return WriteLoc(text, "number", replacer, "[number]").ToString();
}

std::string WithDecimals(float number, int decimals) {
    const int one = static_cast<int>(std::pow(10, decimals));
    // Rounded as a count of parts before splitting, so that a carry reaches the whole: 1.96 with
    // one decimal is 20 tenths, so 2.0.
    const auto parts = static_cast<int>(std::lround(std::fabs(number) * static_cast<float>(one)));
    CharArray text;
    if (number < 0) text.Write(CurrentCulture().negativeSign);
    text.WriteRaw(parts / one).Write(CurrentCulture().decimalSeparator);
    return Translated(text.WriteRaw(parts % one, decimals));
}

}  // namespace

std::string AddCommasToInt(int64_t number) {
    return Translated(CharArray().Write(number));
}

std::string AddCommasToFloat(float number, int numDecimals) {
    const float size = std::fabs(number);
    if (size >= 0.01f && size <= 0.99f) return WithDecimals(number, 1);
    // With 2.05 the rest is too small to show, and 2 is written.
    const bool hasFraction = number - std::trunc(number) >= 0.06f;
    if (hasFraction && numDecimals > 0) return WithDecimals(number, numDecimals);
    // Clamped because llround has no defined result beyond 64 bits.
    return AddCommasToInt(std::llround(std::clamp(number, -1e18f, 1e18f)));
}

}  // namespace grindle
