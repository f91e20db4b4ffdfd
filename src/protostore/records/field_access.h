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

template <class T>
bool SameAs(const void* a, const void* b) {
    return *static_cast<const T*>(a) == *static_cast<const T*>(b);
}

// Whether two single values, or two elements, are equal; nested records by their fields. Writing
// asks it of every field.
inline bool SameValue(const void* a, const void* b, const FieldType& field) {
    switch (field.encoding) {
        case Encoding::Uint32:
        case Encoding::Int32:
        case Encoding::Sint32:
            return Load<uint32_t>(a) == Load<uint32_t>(b);
        case Encoding::Uint64:
        case Encoding::Int64:
        case Encoding::Sint64:
        case Encoding::Duration:
            return Load<uint64_t>(a) == Load<uint64_t>(b);
        case Encoding::Bool:
            return Load<bool>(a) == Load<bool>(b);
        case Encoding::Float:
            return Load<float>(a) == Load<float>(b);
        case Encoding::Double:
            return Load<double>(a) == Load<double>(b);
        case Encoding::String:
            return SameAs<std::string>(a, b);
        case Encoding::Bytes:
            return SameAs<std::optional<Bytes>>(a, b);
        case Encoding::Record: {
            const ProtoItem* x = static_cast<const AnyBox*>(a)->Item();
            const ProtoItem* y = static_cast<const AnyBox*>(b)->Item();
            return x && y ? Equal(*x, *y) : x == y;
        }
    }
    return false;
}

// Whether two records of one type have the same in a field, lists and nested records included.
bool SameField(const ProtoItem& a, const ProtoItem& b, const FieldType& field);

}  // namespace grindle
