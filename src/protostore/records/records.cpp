#include <chrono>

#include "protostore/records/field_access.h"
#include "protostore/records/tessel_item.h"

namespace grindle {

std::string_view EnumType::NameOf(int32_t value) const {
    for (const Member& member : members) {
        if (member.value == value) return member.name;
    }
    return {};
}

AnyBox::AnyBox(const AnyBox& other)
    : item_(other.item_ ? other.item_->Type().functions.copy(*other.item_) : nullptr) {}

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

namespace {

template <class T>
bool SameAs(const void* a, const void* b) {
    return *static_cast<const T*>(a) == *static_cast<const T*>(b);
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
    const size_t step = SizeOf(field.encoding);
    for (size_t i = 0; i < count; ++i) {
        if (!SameValue(x + i * step, y + i * step, field)) return false;
    }
    return true;
}

bool SameFields(const ProtoItem& a, const ProtoItem& b, const RecordType& type) {
    for (const FieldType& field : type.fields) {
        if (!SameField(a, b, field)) return false;
    }
    return !type.base || SameFields(a, b, *type.base);
}

}  // namespace

bool SameValue(const void* a, const void* b, const FieldType& field) {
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

bool Equal(const ProtoItem& a, const ProtoItem& b) {
    return &a.Type() == &b.Type() && SameFields(a, b, a.Type());
}

}  // namespace grindle
