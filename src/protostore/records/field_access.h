#pragma once

#include <cstring>

#include "protostore/records/proto_item.h"

namespace grindle {

// How the engine over the descriptor tables gets at the values of a record.

inline const void* ValueOf(const ProtoItem& item, const FieldType& field) {
    return reinterpret_cast<const char*>(&item) + field.offset;
}
inline void* ValueOf(ProtoItem& item, const FieldType& field) {
    return reinterpret_cast<char*>(&item) + field.offset;
}

// Scalars are copied in and out, because an enum is stored as its number.
template <class T>
T Load(const void* from) {
    T value;
    std::memcpy(&value, from, sizeof value);
    return value;
}
template <class T>
void Store(void* to, T value) {
    std::memcpy(to, &value, sizeof value);
}

size_t SizeOf(Encoding encoding);
WireType WireTypeOf(Encoding encoding);

template <class Visit>
void ForEachElement(const void* list, const FieldType& field, Visit visit) {
    const size_t count = field.list->size(list);
    const size_t step = SizeOf(field.encoding);
    const char* element = static_cast<const char*>(field.list->data(list));
    for (size_t i = 0; i < count; ++i, element += step) visit(element);
}

// Whether two single values, or two elements, are equal; nested records by their fields.
bool SameValue(const void* a, const void* b, const FieldType& field);

}  // namespace grindle
