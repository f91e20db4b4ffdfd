#pragma once

#include <array>
#include <type_traits>
#include <utility>

#include "engine/objects/field.h"
#include "engine/objects/field_values.h"
#include "foundation/core/function_name.h"

namespace grindle {

namespace detail {

template <class T>
struct Reference {
    static constexpr Refers kRefers = Refers::No;
    static constexpr const ComponentClass* kPart = nullptr;
};
template <>
struct Reference<SceneObject*> {
    static constexpr Refers kRefers = Refers::ToOne;
    static constexpr const ComponentClass* kPart = nullptr;
};
template <ComponentType T>
struct Reference<T*> {
    static constexpr Refers kRefers = Refers::ToOne;
    static constexpr const ComponentClass* kPart = &kComponentClass<T>;
};
template <class T>
struct Reference<std::vector<T*>> {
    static constexpr Refers kRefers = Refers::ToMany;
    static constexpr const ComponentClass* kPart = Reference<T*>::kPart;
};

template <class T>
inline constexpr AuthoredFieldType kAuthoredFieldType{
    .copy = [](const void* from,
               void* to) { CopyValue(*static_cast<const T*>(from), *static_cast<T*>(to)); },
    .read = [](const AuthoredValue& from, void* to) { ReadValue(from, *static_cast<T*>(to)); },
    .show = [](const void* from, ShownValue& to) { ShowValue(*static_cast<const T*>(from), to); },
    .refers = Reference<T>::kRefers,
    .part = Reference<T>::kPart,
};

// Fields of components, and of other families of classes, are reached through their common base, so
// a class can add to those of its parent.
template <class Class>
struct FieldOwnerOf {
    using Type = Class;
};
template <class Class>
requires requires {
    typename Class::FieldOwner;
}
struct FieldOwnerOf<Class> {
    using Type = typename Class::FieldOwner;
};

template <class T>
struct Member;
template <class T, class Class>
struct Member<T Class::*> {
    using Type = T;
    using Object = Class;
    using Owner = typename FieldOwnerOf<Class>::Type;
};

// Private members end in an underscore, which is nothing to those who write prototypes.
template <auto Pointer>
constexpr std::string_view FieldName() {
    const std::string_view name = FunctionName<Pointer>();
    return name.ends_with('_') ? name.substr(0, name.size() - 1) : name;
}

template <auto Pointer>
constexpr auto FieldOf() {
    using M = Member<decltype(Pointer)>;
    using Owner = typename M::Owner;
    return AuthoredField<Owner>{
        .name = FieldName<Pointer>(),
        .type = &kAuthoredFieldType<typename M::Type>,
        .address = [](Owner& owner) -> void* {
            return &(static_cast<typename M::Object&>(owner).*Pointer);
        },
        .declaredBy = TypeName<typename M::Object>(),
    };
}

template <auto Part, auto Pointer>
constexpr auto FieldOfPart() {
    using Whole = Member<decltype(Part)>;
    using Owner = typename Whole::Owner;
    return AuthoredField<Owner>{
        .name = FieldName<Pointer>(),
        .type = &kAuthoredFieldType<typename Member<decltype(Pointer)>::Type>,
        .address = [](Owner& owner) -> void* {
            return &(static_cast<typename Whole::Object&>(owner).*Part.*Pointer);
        },
        .declaredBy = TypeName<typename Whole::Object>(),
    };
}

}  // namespace detail

// The table of the authored fields of a class. Prototypes set them by name, copies take them over,
// tools show them:
//
//     struct HealthBar : Component {
//         Image* fill = nullptr;
//         float warnBelow = 0.3f;
//
//         static constexpr auto Fields() {
//             return FieldsOf<&HealthBar::fill, &HealthBar::warnBelow>();
//         }
//     };
template <auto First, auto... Others>
constexpr auto FieldsOf() {
    return std::array{detail::FieldOf<First>(), detail::FieldOf<Others>()...};
}
// Fields of a class whose parent has some, too: FieldsOf<&Child::own>(Parent::Fields()).
template <auto... Own, class Owner, size_t N>
constexpr auto FieldsOf(const std::array<AuthoredField<Owner>, N>& inherited) {
    return [&]<size_t... I>(std::index_sequence<I...>) {
        return std::array{inherited[I]..., detail::FieldOf<Own>()...};
    }
    (std::make_index_sequence<N>());
}

// Fields of a plain struct that a class keeps, authored as if they were the class's own:
// FieldsOfPart<&UiRect::placement_, &Placement::pivot>().
template <auto Part, auto... Pointers>
constexpr auto FieldsOfPart() {
    return std::array{detail::FieldOfPart<Part, Pointers>()...};
}

}  // namespace grindle
