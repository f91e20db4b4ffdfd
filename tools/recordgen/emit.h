#pragma once

#include <string>

#include "schema.h"

namespace grindle::recordgen {

std::string EmitHeader(const Schema& schema, const FileDef& file);
std::string EmitSource(const Schema& schema, const FileDef& file);
// The list of all record types of a library, of its first `count` schema files.
std::string EmitListHeader(const std::string& folder);
std::string EmitListSource(const Schema& schema, size_t count, const std::string& folder);

// The type that a field has in C++.
std::string MemberType(const Schema& schema, const FieldDef& field);
std::string ReferenceName(const FieldDef& field);
inline bool IsList(const FieldDef& field) {
    return field.form >= FieldDef::Repeated;
}

}  // namespace grindle::recordgen
