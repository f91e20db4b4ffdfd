#pragma once

#include <string_view>

namespace grindle {

class AuthoredValue;

struct ComponentClass;
struct ShownValue;

// Whether a value refers to other objects or their components.
enum class Refers { No, ToOne, ToMany };

// What can be done with a value without knowing its type.
struct AuthoredFieldType {
    void (*copy)(const void* from, void* to);
    void (*read)(const AuthoredValue& from, void* to);
    void (*show)(const void* from, ShownValue& to);
    Refers refers;
    const ComponentClass* part;  // the class of what it refers to; null for whole objects
};

// One authored value of a component, or of a plain struct inside one.
template <class Owner>
struct AuthoredField {
    std::string_view name;
    const AuthoredFieldType* type;
    void* (*address)(Owner& owner);
    std::string_view declaredBy;  // the class, which may be a parent of the owner's
};

}  // namespace grindle
