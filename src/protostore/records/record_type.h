#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace grindle {

struct ProtoItem;
struct RecordType;

// The descriptor tables that the generator makes of the schema. Everything that is done with
// records alike (reading, writing, JSON, copying, walking) is one engine over these tables.

enum class Encoding : uint8_t {
    Uint32,
    Int32,   // plain varint: ten bytes when negative
    Sint32,  // zigzag
    Uint64,
    Int64,
    Sint64,
    Float,
    Double,
    Bool,
    String,
    Bytes,
    Duration,
    Record,
};

enum class Form : uint8_t {
    Single,
    Nullable,
    Repeated,  // one field per element
    Packed,    // one field with all elements
};

struct EnumType {
    struct Member {
        int32_t value;
        std::string_view name;
    };
    std::string_view name;
    std::span<const Member> members;

    // A member's name; empty for a number that names no member, as records may hold such.
    std::string_view NameOf(int32_t value) const;
};

// How the engine reaches into a list whose elements it knows only by their encoding.
struct ListAccess {
    size_t (*size)(const void* list);
    const void* (*data)(const void* list);
    void* (*append)(void* list);
    void (*clear)(void* list);
};
template <class List>
inline constexpr ListAccess kListAccess{
    [](const void* list) { return static_cast<const List*>(list)->size(); },
    [](const void* list) -> const void* { return static_cast<const List*>(list)->data(); },
    [](void* list) -> void* { return &static_cast<List*>(list)->emplace_back(); },
    [](void* list) { static_cast<List*>(list)->clear(); },
};

struct FieldType {
    uint32_t key;
    std::string_view name;
    Encoding encoding;
    Form form;
    bool alwaysWritten;  // also when it holds its default
    uint32_t offset;     // in the record's struct
    const ListAccess* list = nullptr;
    const RecordType* record = nullptr;  // the declared type of a nested record
    const EnumType* enumeration = nullptr;
    // For a field of ids: the records that they name, null for an id that names none.
    std::vector<const ProtoItem*> (*referred)(const ProtoItem& item) = nullptr;
};

// Records of several kinds in one field. The wire tells the kind by a field of its own for each
// (its content key), or by a class id in field 1 with the content in field 2.
struct Family {
    struct Member {
        int32_t number;  // content key or class id
        const RecordType* type;
    };
    bool byClassId;
    std::span<const Member> members;
    const RecordType* unknown;  // for class ids that nobody declares; null in the other form
};

// A date or a duration that JSON shows beside the milliseconds that hold it.
struct TimeProperty {
    std::string_view name;
    bool isDate;
    uint32_t offset;  // of the milliseconds
};

struct RecordFunctions {
    ProtoItem* (*create)();
    ProtoItem* (*copy)(const ProtoItem& from);
    const ProtoItem& (*defaults)();  // a record as its constructor makes it
};

struct RecordType {
    std::string_view name;
    std::string_view space;             // what stands before the name in JSON
    std::span<const FieldType> fields;  // its own, by ascending key
    const RecordType* base;             // whose fields it also has; null for most
    int32_t number;                     // its content key or class id in the family of its base
    const Family* family;               // set on the base of a family
    const FieldType* id;                // what references name it by
    RecordFunctions functions;
    std::span<const TimeProperty> times;

    std::string FullName() const { return std::string(space) + "." + std::string(name); }
    const Family* FamilyOf() const { return base ? base->family : family; }
    bool IsA(const RecordType& other) const { return this == &other || base == &other; }
};

}  // namespace grindle
