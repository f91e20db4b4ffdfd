/*
 * Three families of overloads, CopyValue, ReadValue and ShowValue, handle an authored value once
 * its type is known. Structs and lists are taken apart and their parts go through the same
 * families again, so nesting needs no code of its own. Structs reach their parts through the
 * function pointers in their field table, lists by calling the overloads directly.
 */
#pragma once

#include <concepts>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <span>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/objects/field.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/shown_value.h"
#include "engine/prototypes/authored_value.h"
#include "engine/render/colour.h"
#include "foundation/core/enum_names.h"

// What values authored fields may have: for each type, how it is copied with its object, how it is
// read from a prototype, and what tools show of it. More types join by overloading the first two
// beside their own definition.

namespace grindle {

// The copy of an object or component while its tree is copied. All others stand for
// themselves.
SceneObject* CopyOf(SceneObject* original);
Component* CopyOf(Component* original);

template <class T>
concept HasFields = requires {
    T::Fields();
};
template <class T>
concept ComponentType = std::derived_from<T, Component>;

// The assignment brings over everything, members that are not authored included, but leaves
// references pointing into the original tree. The fields are then copied once more, each by its
// own type, which redirects them. The const_cast is only there because address takes a mutable
// owner.
template <class T>
void CopyValue(const T& from, T& to) {
    to = from;
    if constexpr (HasFields<T>) {
        for (const auto& field : T::Fields()) {
            field.type->copy(field.address(const_cast<T&>(from)), field.address(to));
        }
    }
}
inline void CopyValue(SceneObject* const& from, SceneObject*& to) {
    to = CopyOf(from);
}
// Casting back down is right because a copy is made from the class of its original.
template <ComponentType T>
void CopyValue(T* const& from, T*& to) {
    to = static_cast<T*>(CopyOf(static_cast<Component*>(from)));
}
// Goes element by element, since assigning the whole list would keep references to the original
// objects.
template <class T>
void CopyValue(const std::vector<T>& from, std::vector<T>& to) {
    to.resize(from.size());
    for (size_t i = 0; i < from.size(); ++i) CopyValue(from[i], to[i]);
}

void ReadValue(const AuthoredValue& from, bool& to);
void ReadValue(const AuthoredValue& from, std::string& to);
// Vectors are numbers in a list; a single one stands for all.
void ReadValue(const AuthoredValue& from, glm::vec2& to);
void ReadValue(const AuthoredValue& from, glm::vec3& to);
void ReadValue(const AuthoredValue& from, glm::vec4& to);
// Rotations are written as angles in degrees.
void ReadValue(const AuthoredValue& from, glm::quat& to);
// Colours are "#RRGGBB" or "#RRGGBBAA".
void ReadValue(const AuthoredValue& from, Colour& to);
void ReadValue(const AuthoredValue& from, SceneObject*& to);

// A bool is arithmetic too, but its own plain overload is preferred to this template.
template <class T>
requires std::is_arithmetic_v<T>
void ReadValue(const AuthoredValue& from, T& to) {
    to = static_cast<T>(from.AsNumber());
}

template <class T>
requires std::is_enum_v<T>
void ReadValue(const AuthoredValue& from, T& to) {
    const std::optional<T> value = EnumFromName<T>(from.AsText());
    // The next line relies on Fail not returning, as there is no value to take then.
    if (!value) from.Fail("there is no such " + std::string(TypeName<T>()));
    to = *value;
}

template <ComponentType T>
void ReadValue(const AuthoredValue& from, T*& to) {
    to = from.AsObject().template Get<T>();
    if (!to) from.Fail("it has no " + std::string(TypeName<T>()));
}

// The list replaces a default one in length: three defaults and two authored entries leave two.
// Struct elements that were already there keep the fields that their entry does not name.
template <class T>
void ReadValue(const AuthoredValue& from, std::vector<T>& to) {
    to.resize(from.Count());
    for (size_t i = 0; i < to.size(); ++i) ReadValue(from.At(i), to[i]);
}

// Fields that the prototype leaves out keep their values. Each one found is counted, so three
// members of which two match give 2 < 3 and a failure, which catches misspelt names. Owner is not
// deduced from the last argument, so that a derived component can be passed with a table for its
// base.
template <class Owner>
void ReadFields(const AuthoredValue& from, std::span<const AuthoredField<Owner>> fields,
                std::type_identity_t<Owner>& to) {
    size_t known = 0;
    for (const AuthoredField<Owner>& field : fields) {
        const auto value = from.Find(field.name);
        if (value) field.type->read(*value, field.address(to));
        known += value.has_value();
    }
    if (known < from.Members().size()) from.Fail("it has a field that is not known");
}
template <HasFields T>
void ReadValue(const AuthoredValue& from, T& to) {
    static constexpr auto kFields = T::Fields();
    ReadFields<T>(from, kFields, to);
}

// The order of the branches matters. A bool is also arithmetic and would otherwise be shown as a
// number, and text that ShownValue takes directly must not reach the branch for lists, which would
// go through it letter by letter.
template <class T>
void ShowValue(const T& from, ShownValue& to) {
    if constexpr (std::is_same_v<T, bool>) {
        to.Add(from ? "True" : "False");
    } else if constexpr (std::is_enum_v<T>) {
        to.Add(NameOf<T>(from));
    } else if constexpr (std::is_arithmetic_v<T>) {
        to.Add(static_cast<double>(from));
    } else if constexpr (requires { to.Add(from); }) {
        to.Add(from);
    } else if constexpr (HasFields<T>) {
        // The first round adds the opening brace and later ones a comma, so two bools give "{open
        // True, locked False}".
        for (const char* before = "{"; const auto& field : T::Fields()) {
            to.Add(std::exchange(before, ", "));
            to.Add(field.name);
            to.Add(" ");
            field.type->show(field.address(const_cast<T&>(from)), to);
        }
        to.Add("}");
    } else if constexpr (requires { from[0], from.size(); }) {
        to.Add("[");
        for (const char* before = ""; const auto& element : from) {
            to.Add(std::exchange(before, ", "));
            ShowValue(element, to);
        }
        // An empty list is shown as "[]".
        to.Add("]");
    } else if constexpr (requires { from[0], T::length(); }) {
        // Vectors of glm have a static length() in place of size(); their numbers are parted by
        // spaces, without brackets.
        for (int i = 0; i < T::length(); ++i) {
            if (i > 0) to.Add(" ");
            to.Add(static_cast<double>(from[i]));
        }
    } else {
        to.Add(TypeName<T>());
    }
}

}  // namespace grindle
