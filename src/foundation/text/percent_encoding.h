#pragma once

#include <string>
#include <string_view>

namespace grindle {

// The text as a part of an address: everything but letters, digits and "-_.~" as %XX.
std::string PercentEncode(std::string_view text);

}  // namespace grindle
