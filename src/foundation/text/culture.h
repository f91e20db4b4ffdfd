#pragma once

#include <string_view>

namespace grindle {

// How numbers are written in a language or region.
struct Culture {
    std::string_view groupSeparator;  // between groups of three digits
    std::string_view decimalSeparator;
    std::string_view negativeSign;
};

// The culture for a name such as "de" or "de-CH"; null when the language is not known.
const Culture* FindCulture(std::string_view name);

// The culture that texts are written with; English until another one is set.
const Culture& CurrentCulture();
void SetCulture(const Culture& culture);  // one that FindCulture gave

}  // namespace grindle
