#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <optional>
#include <string_view>
#include <utility>

#include "foundation/core/function_name.h"

namespace grindle {

namespace detail {

template <class Enum, size_t... I>
constexpr auto NamesOf(std::index_sequence<I...>) {
    // A value without a member is printed as a cast: "(Colour)5".
    constexpr auto name = [](std::string_view printed) {
        return printed.find(')') == std::string_view::npos ? printed : std::string_view();
    };
    return std::array{name(FunctionName<static_cast<Enum>(I)>())...};
}
template <class Enum>
inline constexpr auto kEnumNames = NamesOf<Enum>(std::make_index_sequence<64>());

}  // namespace detail

// The members of an enum by the names that the source gives them, for texts that people write and
// read. Only members from 0 to 63 have one.
template <class Enum>
constexpr std::string_view NameOf(Enum value) {
    const auto index = static_cast<size_t>(value);
    return index < 64 ? detail::kEnumNames<Enum>[index] : std::string_view();
}

template <class Enum>
std::optional<Enum> EnumFromName(std::string_view name) {
    const auto& names = detail::kEnumNames<Enum>;
    const auto found = std::find(names.begin(), names.end(), name);
    if (name.empty() || found == names.end()) return std::nullopt;
    return static_cast<Enum>(found - names.begin());
}

}  // namespace grindle
