#pragma once

#include <string>
#include <string_view>

namespace grindle {

// The text as a part of an address: everything but letters, digits and "-_.~" as %XX.
std::string PercentEncode(std::string_view text);

// The same as forms write it: a blank is a plus. Reading takes both; what is broken stays as it is.
std::string FormEncode(std::string_view text);
std::string FormDecode(std::string_view text);

}  // namespace grindle
