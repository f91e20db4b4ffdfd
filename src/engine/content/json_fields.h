#pragma once

#include <rapidjson/document.h>

#include <string>
#include <string_view>
#include <type_traits>

#include "foundation/core/errors.h"

// Helpers for .cpp files that read authored JSON. A field that is missing has a default; one of the
// wrong kind is an Error that says so.

namespace grindle {

using Json = rapidjson::Value;

inline rapidjson::Document ParseJson(std::string_view text) {
    rapidjson::Document document;
    document.Parse<rapidjson::kParseCommentsFlag>(text.data(), text.size());
    if (document.HasParseError()) {
        throw Error("The JSON breaks off at character " +
                    std::to_string(document.GetErrorOffset()) + ".");
    }
    return document;
}

// A field of an object; null when it is missing.
inline const Json* FindField(const Json& object, const char* name) {
    if (!object.IsObject()) throw Error("there is no object that could have " + std::string(name));
    const auto member = object.FindMember(name);
    return member == object.MemberEnd() ? nullptr : &member->value;
}

inline const Json& Field(const Json& object, const char* name) {
    if (const Json* field = FindField(object, name)) return *field;
    throw Error(std::string(name) + " is missing");
}

inline float NumberField(const Json& object, const char* name, float otherwise) {
    const Json* field = FindField(object, name);
    if (field && !field->IsNumber()) throw Error(std::string(name) + " is no number");
    return field ? field->GetFloat() : otherwise;
}

inline bool BoolField(const Json& object, const char* name, bool otherwise) {
    const Json* field = FindField(object, name);
    if (field && !field->IsBool()) throw Error(std::string(name) + " is neither true nor false");
    return field ? field->GetBool() : otherwise;
}

inline std::string TextField(const Json& object, const char* name, const char* otherwise) {
    const Json* field = FindField(object, name);
    if (field && !field->IsString()) throw Error(std::string(name) + " is no text");
    return field ? field->GetString() : otherwise;
}

// The elements of a list, or the members of an object; none when the field is missing.
template <class Use>
void ForEachIn(const Json& object, const char* name, Use use) {
    const Json* field = FindField(object, name);
    if (!field) return;
    if constexpr (std::is_invocable_v<Use, const char*, const Json&>) {
        if (!field->IsObject()) throw Error(std::string(name) + " is no object");
        for (const auto& [key, value] : field->GetObject()) use(key.GetString(), value);
    } else {
        if (!field->IsArray()) throw Error(std::string(name) + " is no list");
        for (const Json& element : field->GetArray()) use(element);
    }
}

}  // namespace grindle
