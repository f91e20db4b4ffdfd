#pragma once

#include <string_view>

namespace grindle {

// Names of functions and types as the source spells them, for logs and error texts.
namespace detail {

template <auto Function>
constexpr std::string_view SignatureOfValue() {
    return __PRETTY_FUNCTION__;
}
template <class T>
constexpr std::string_view SignatureOfType() {
    return __PRETTY_FUNCTION__;
}

// Both compilers print "... [with auto Function = &a::B::C; ...]" or "... [Function = &a::B::C]".
// What stands around the argument is the same for all, and measured once: with thousands of names,
// looking for it in each would take the compiler a tenth of a build.
struct Surroundings {
    size_t before;
    size_t after;

    constexpr Surroundings(std::string_view signature, std::string_view argument)
        : before(signature.find(argument, signature.find('['))),
          after(signature.size() - before - argument.size()) {}

    constexpr std::string_view ArgumentIn(std::string_view signature) const {
        return signature.substr(before, signature.size() - before - after);
    }
};
inline constexpr Surroundings kAroundValue(SignatureOfValue<7>(), "7");
inline constexpr Surroundings kAroundType(SignatureOfType<char>(), "char");

constexpr size_t LastScope(std::string_view name) {
    int depth = 0;
    for (size_t i = name.size(); i-- > 1;) {
        if (name[i] == '>') ++depth;
        if (name[i] == '<') --depth;
        if (depth == 0 && name[i] == ':' && name[i - 1] == ':') return i - 1;
    }
    return std::string_view::npos;
}

constexpr std::string_view WithoutScope(std::string_view name) {
    const size_t scope = LastScope(name);
    return scope == std::string_view::npos ? name : name.substr(scope + 2);
}

constexpr std::string_view WithoutAddress(std::string_view name) {
    while (name.starts_with('&') || name.starts_with('(')) name.remove_prefix(1);
    return name;
}

// Variables, as the compiler works out a call anew wherever it stands.
template <auto Function>
inline constexpr std::string_view kFullName =
    WithoutAddress(kAroundValue.ArgumentIn(SignatureOfValue<Function>()));
template <auto Function>
inline constexpr std::string_view kName = WithoutScope(kFullName<Function>);
template <class T>
inline constexpr std::string_view kTypeName =
    WithoutScope(kAroundType.ArgumentIn(SignatureOfType<T>()));

}  // namespace detail

// "Entity" for the type grindle::Entity.
template <class T>
constexpr std::string_view TypeName() {
    return detail::kTypeName<T>;
}

// "OnDied" for &View::OnDied.
template <auto Function>
constexpr std::string_view FunctionName() {
    return detail::kName<Function>;
}

// "grindle::View" for &View::OnDied.
template <auto Function>
constexpr std::string_view DeclaringTypeName() {
    const std::string_view full = detail::kFullName<Function>;
    const size_t scope = detail::LastScope(full);
    return scope == std::string_view::npos ? std::string_view() : full.substr(0, scope);
}

}  // namespace grindle
