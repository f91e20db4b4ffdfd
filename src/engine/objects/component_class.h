#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/objects/component.h"
#include "engine/objects/field.h"
#include "foundation/core/errors.h"
#include "foundation/core/function_name.h"

namespace grindle {

// What the engine knows about a class of components. There is one for each class, made from the
// class itself.
struct ComponentClass {
    std::string_view name;
    Component* (*make)();
    // See fields.h.
    std::span<const AuthoredField<Component>> fields;
    // Whether the class has the hook, and so has to be visited every frame.
    bool updates;
    bool updatesLate;
};

namespace detail {
template <class T>
Component* Make() {
    if constexpr (std::is_abstract_v<T>) {
        throw Error("A " + std::string(TypeName<T>()) + " cannot be made: it is abstract.");
    } else {
        return new T;
    }
}

template <class T>
inline constexpr std::array<AuthoredField<Component>, 0> kFields{};
template <class T>
requires requires {
    T::Fields();
}
inline constexpr auto kFields<T> = T::Fields();

}  // namespace detail

template <class T>
inline constexpr ComponentClass kComponentClass{
    .name = TypeName<T>(),
    .make = &detail::Make<T>,
    .fields = detail::kFields<T>,
    .updates = !std::is_same_v<decltype(&T::OnUpdate), void (Component::*)()>,
    .updatesLate = !std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)()>,
};

}  // namespace grindle
