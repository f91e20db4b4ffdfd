#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <string_view>
#include <utility>

namespace grindle {

namespace detail {

using EnumNames = std::array<std::string_view, 64>;

// All names of an enum are read from one signature when a name is first asked for: this costs the
// compiler far less than one signature for each value.
template <class Enum, Enum... Values>
constexpr std::string_view SignatureOfValues() {
    return __PRETTY_FUNCTION__;
}
EnumNames ReadEnumNames(std::string_view signature);

template <class Enum>
const EnumNames& NamesOf() {
    static const EnumNames names = []<size_t... I>(std::index_sequence<I...>) {
        return ReadEnumNames(SignatureOfValues<Enum, static_cast<Enum>(I)...>());
    }
    (std::make_index_sequence<std::tuple_size_v<EnumNames>>());
    return names;
}

std::optional<size_t> FindEnumName(const EnumNames& names, std::string_view name);

}  // namespace detail

// The members of an enum by the names that the source gives them, for texts that people write and
// read. Only members from 0 to 63 have one.
template <class Enum>
std::string_view NameOf(Enum value) {
    const auto index = static_cast<size_t>(value);
    return index < std::tuple_size_v<detail::EnumNames> ? detail::NamesOf<Enum>()[index]
                                                        : std::string_view();
}

template <class Enum>
std::optional<Enum> EnumFromName(std::string_view name) {
    const std::optional<size_t> found = detail::FindEnumName(detail::NamesOf<Enum>(), name);
    return found ? std::optional(static_cast<Enum>(*found)) : std::nullopt;
}

}  // namespace grindle
