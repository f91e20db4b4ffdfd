#pragma once

#include <memory>
#include <optional>
#include <string>

#include "foundation/pools/block_store.h"
#include "foundation/time/date_time.h"
#include "protostore/records/box.h"
#include "protostore/records/record_type.h"
#include "protostore/wire/proto_input.h"

namespace grindle {

class ProtoOutput;
class TesselRoot;

// Base of every record. The structs themselves are generated from the schema and are plain data;
// what can be done with them stands here and works through their descriptor.
struct ProtoItem : InBlockStore {
    virtual ~ProtoItem() = default;
    virtual const RecordType& Type() const = 0;
    // Binds this record alone, not the nested ones. Only a TesselItem has a root.
    virtual void SetRoot(TesselRoot&) {}

    // Adds the record's fields to what was written before.
    void Write(ProtoOutput& output) const;
    Bytes ToBytes() const;

  protected:
    ProtoItem() = default;
    ProtoItem(const ProtoItem&) = default;
    ProtoItem& operator=(const ProtoItem&) = default;
};

// Reads a whole record; throws for bytes that are not one. The record and all within it are bound
// to the root, the default one when there is none.
AnyBox FromBytes(std::span<const uint8_t> bytes, const RecordType& type,
                 TesselRoot* root = nullptr);
template <class T>
Box<T> FromBytes(std::span<const uint8_t> bytes, TesselRoot* root = nullptr) {
    return Box<T>(FromBytes(bytes, T::kType, root));
}

// The record as a T, or null when it is of another type.
template <class T, class Item>
auto* As(Item* item) {
    using Result = std::conditional_t<std::is_const_v<Item>, const T, T>;
    return item && item->Type().IsA(T::kType) ? static_cast<Result*>(item) : nullptr;
}

// Whether two records have the same type and equal fields, nested records included.
bool Equal(const ProtoItem& a, const ProtoItem& b);

}  // namespace grindle
