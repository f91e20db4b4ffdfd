#include "foundation/core/enum_names.h"

#include <algorithm>

namespace grindle::detail {

// The compilers end the signature with "Values = <a::Colour::Red, (a::Colour)1, ...>]" or "Enum
// ...Values = {a::Colour::Red, (a::Colour)1, ...}; ...]". A value without a member is a cast.
EnumNames ReadEnumNames(std::string_view signature) {
    EnumNames names;
    const size_t start = signature.find_first_of("<{", signature.find("Values = "));
    // GCC writes "a::<unnamed>::Colour::Red".
    const std::string_view ends = signature[start] == '{' ? ",}" : ",>";
    signature.remove_prefix(start + 1);
    for (std::string_view& name : names) {
        const size_t end = signature.find_first_of(ends);
        const std::string_view value = signature.substr(0, end);
        const std::string_view member = value.substr(value.rfind(':') + 1);
        if (member.find(')') == std::string_view::npos) name = member;
        signature.remove_prefix(std::min(end, signature.size() - 2) + 2);
    }
    return names;
}

std::optional<size_t> FindEnumName(const EnumNames& names, std::string_view name) {
    const auto found = std::find(names.begin(), names.end(), name);
    if (name.empty() || found == names.end()) return std::nullopt;
    return found - names.begin();
}

}  // namespace grindle::detail
