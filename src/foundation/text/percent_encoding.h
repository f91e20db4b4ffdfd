#pragma once

#include <string>
#include <string_view>

namespace grindle {

// The text as a part of an address: everything but letters, digits and "-_.~" as %XX.
std::string PercentEncode(std::string_view text);

// The same for forms, where a blank is a plus. Reading takes both; broken codes stay as they are.
std::string FormEncode(std::string_view text);
std::string FormDecode(std::string_view text);

}  // namespace grindle
