/*
 * Holds the type-driven basics of records: naming enum values, copying and freeing boxed records,
 * mapping encodings to sizes and wire types, and comparing records. Equal checks the types, then
 * SameFields climbs from a type to its bases and hands each field to SameField. That steps through
 * lists with SizeOf, so the sizes must match how elements lie in memory.
 */
#include <chrono>

#include "protostore/records/field_access.h"
#include "protostore/records/tessel_item.h"

namespace grindle {

// When several members share a value, the first one names it; an unknown value gives an empty
// name.
std::string_view EnumType::NameOf(int32_t value) const {
    for (const Member& member : members) {
        if (member.value == value) return member.name;
    }
    return {};
}

// The copy goes through the item's own type, so a derived record in the box stays whole.
AnyBox::AnyBox(const AnyBox& other)
    : item_(other.item_ ? other.item_->Type().functions.copy(*other.item_) : nullptr) {}

// Leaves item_ pointing at freed memory, so the caller has to drop or overwrite it.
void AnyBox::Destroy() {
    delete item_;
}

size_t SizeOf(Encoding encoding) {
    switch (encoding) {
        case Encoding::Uint32:
        case Encoding::Int32:
        case Encoding::Sint32:
        case Encoding::Float:
            return 4;
        case Encoding::Bool:
            return sizeof(bool);
        case Encoding::String:
            return sizeof(std::string);
        case Encoding::Bytes:
            return sizeof(std::optional<Bytes>);
        case Encoding::Record:
            return sizeof(AnyBox);
        // The 64-bit integers, Duration and Double end up here. A new encoding of another size
        // needs a case of its own, or list elements would be read from wrong places.
        default:
            return 8;
    }
}

WireType WireTypeOf(Encoding encoding) {
    switch (encoding) {
        case Encoding::Float:
            return WireType::Fixed32;
        case Encoding::Double:
            return WireType::Fixed64;
        case Encoding::String:
        case Encoding::Bytes:
        case Encoding::Record:
            return WireType::String;
        default:
            return WireType::Varint;
    }
}

bool SameField(const ProtoItem& a, const ProtoItem& b, const FieldType& field) {
    const void* left = ValueOf(a, field);
    const void* right = ValueOf(b, field);
    if (field.form == Form::Single) return SameValue(left, right, field);
    if (field.form == Form::Nullable) return SameAs<std::optional<uint32_t>>(left, right);
    const size_t count = field.list->size(left);
    if (count != field.list->size(right)) return false;
    const auto* x = static_cast<const char*>(field.list->data(left));
    const auto* y = static_cast<const char*>(field.list->data(right));
    // The lists are untyped here, so elements are found by byte offset: element 2 of a Uint32 list
    // starts at byte 8. Order counts in the comparison.
    const size_t step = SizeOf(field.encoding);
    for (size_t i = 0; i < count; ++i) {
        if (!SameValue(x + i * step, y + i * step, field)) return false;
    }
    return true;
}

namespace {

bool SameFields(const ProtoItem& a, const ProtoItem& b, const RecordType& type) {
    for (const FieldType& field : type.fields) {
        if (!SameField(a, b, field)) return false;
    }
    return !type.base || SameFields(a, b, *type.base);
}

}  // namespace

bool Equal(const ProtoItem& a, const ProtoItem& b) {
    // The types have to be compared first, because the fields of a's type are then read from b
    // too.
    return &a.Type() == &b.Type() && SameFields(a, b, a.Type());
}

}  // namespace grindle
