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
constexpr std::string_view ArgumentIn(std::string_view signature) {
    size_t start = signature.find("= ", signature.find('['));
    if (start == std::string_view::npos) return signature;
    start += 2;
    while (signature[start] == '&' || signature[start] == '(') ++start;
    size_t end = signature.find(';', start);
    if (end == std::string_view::npos) end = signature.rfind(']');
    return signature.substr(start, end - start);
}

constexpr size_t LastScope(std::string_view name) {
    int depth = 0;
    for (size_t i = name.size(); i-- > 1;) {
        if (name[i] == '>') ++depth;
        if (name[i] == '<') --depth;
        if (depth == 0 && name[i] == ':' && name[i - 1] == ':') return i - 1;
    }
    return std::string_view::npos;
}

}  // namespace detail

// "grindle::Entity" for the type Entity.
template <class T>
constexpr std::string_view FullTypeName() {
    return detail::ArgumentIn(detail::SignatureOfType<T>());
}

// "Entity" for the type grindle::Entity.
template <class T>
constexpr std::string_view TypeName() {
    constexpr std::string_view full = FullTypeName<T>();
    constexpr size_t scope = detail::LastScope(full);
    return scope == std::string_view::npos ? full : full.substr(scope + 2);
}

// "OnDied" for &View::OnDied.
template <auto Function>
constexpr std::string_view FunctionName() {
    constexpr std::string_view full = detail::ArgumentIn(detail::SignatureOfValue<Function>());
    constexpr size_t scope = detail::LastScope(full);
    return scope == std::string_view::npos ? full : full.substr(scope + 2);
}

// "grindle::View" for &View::OnDied.
template <auto Function>
constexpr std::string_view DeclaringTypeName() {
    constexpr std::string_view full = detail::ArgumentIn(detail::SignatureOfValue<Function>());
    constexpr size_t scope = detail::LastScope(full);
    return scope == std::string_view::npos ? std::string_view() : full.substr(0, scope);
}

}  // namespace grindle
