/*
 * Turns a record into protobuf wire bytes, guided by the field tables of its type instead of code
 * for each record type. ToBytes clears an output kept for each thread, and Write runs a
 * RecordWriter over it. WriteRecord settles how a record and its base are laid out, WriteFields
 * decides which fields appear, and WriteValue encodes one value and comes back to WriteRecord for
 * a nested record. Each length opened with StartLength is closed with EndLength, innermost first.
 */
#include <cstring>
#include <optional>

#include "protostore/records/field_access.h"
#include "protostore/records/proto_item.h"
#include "protostore/wire/proto_output.h"

namespace grindle {
namespace {

class RecordWriter {
  public:
    explicit RecordWriter(ProtoOutput& output) : output_(output) {}

    // A type without a base is just its fields. A derived one is split in two: the base's fields
    // stand at the top level and its own fields go into a nested block, so both can use the same
    // field numbers.
    void WriteRecord(const ProtoItem& item) {
        const RecordType& type = item.Type();
        // The defaults are of the concrete type, so they hold the base's fields as well and serve
        // both halves of the record.
        const ProtoItem& defaults = type.functions.defaults();
        if (!type.base) return WriteFields(item, defaults, type.fields);
        const bool byClassId = type.base->family->byClassId;
        // Families by class id put the number of the type in field 1 and its own fields in field
        // 2, ahead of the base's fields. The family's unknown type gets neither, only the base's
        // fields.
        if (byClassId && &type != type.base->family->unknown) {
            output_.WriteKey(1, WireType::Varint);
            output_.WriteVarLong(type.number);
            WriteContent(2, item, defaults);
        }
        WriteFields(item, defaults, type.base->fields);
        // In the other families the number of the type is itself the key of the block: type number
        // 12 gives a block under field 12, after the base's fields. The block is written even when
        // it is empty, since its key tells the type.
        if (!byClassId) WriteContent(static_cast<uint32_t>(type.number), item, defaults);
    }

  private:
    void WriteContent(uint32_t key, const ProtoItem& item, const ProtoItem& defaults) {
        output_.WriteKey(key, WireType::String);
        const size_t start = output_.StartLength();
        WriteFields(item, defaults, item.Type().fields);
        output_.EndLength(start);
    }

    void WriteFields(const ProtoItem& item, const ProtoItem& defaults,
                     std::span<const FieldType> fields) {
        for (const FieldType& field : fields) {
            const void* value = ValueOf(item, field);
            if (field.form == Form::Repeated) {
                WriteRepeated(value, field);
            } else if (field.form == Form::Packed) {
                WritePacked(value, field);
            } else if (field.form == Form::Nullable) {
                const auto& id = *static_cast<const std::optional<uint32_t>*>(value);
                // An id of 0 is left out just like an absent one, so the two can't be told apart
                // in the bytes.
                if (id && *id != 0) {
                    output_.WriteKey(field.key, WireType::Varint);
                    output_.WriteVarUlong(*id);
                }
            } else if (field.alwaysWritten || !SameValue(value, ValueOf(defaults, field), field)) {
                output_.WriteKey(field.key, WireTypeOf(field.encoding));
                WriteValue(value, field);
            }
        }
    }

    // Each element gets a key of its own and is written even when it equals a default, since
    // leaving one out would shift those after it.
    void WriteRepeated(const void* list, const FieldType& field) {
        ForEachElement(list, field, [&](const void* element) {
            output_.WriteKey(field.key, WireTypeOf(field.encoding));
            WriteValue(element, field);
        });
    }

    // One key and one length cover all elements, which have no keys themselves: the Uint32 values
    // 1 and 300 give a length of 3 and the bytes 01 AC 02. An empty list writes nothing at all.
    void WritePacked(const void* list, const FieldType& field) {
        if (field.list->size(list) == 0) return;
        output_.WriteKey(field.key, WireType::String);
        const size_t start = output_.StartLength();
        ForEachElement(list, field, [&](const void* element) { WriteValue(element, field); });
        output_.EndLength(start);
    }

    void WriteValue(const void* value, const FieldType& field) {
        switch (field.encoding) {
            case Encoding::Uint32:
                return output_.WriteVarUlong(Load<uint32_t>(value));
            case Encoding::Int32:
                // Int32 goes through the 64-bit varint, so -1 takes ten bytes. Sint32 is zigzagged
                // first, which makes -1 a 1 and keeps it to one byte.
                return output_.WriteVarLong(Load<int32_t>(value));
            case Encoding::Sint32:
                return output_.WriteVarUlong(ProtoOutput::Zig(Load<int32_t>(value)));
            case Encoding::Uint64:
                return output_.WriteVarUlong(Load<uint64_t>(value));
            case Encoding::Int64:
            case Encoding::Duration:
                return output_.WriteVarLong(Load<int64_t>(value));
            case Encoding::Sint64:
                return output_.WriteVarUlong(ProtoOutput::Zig(Load<int64_t>(value)));
            case Encoding::Float:
                return output_.WriteFixed(Load<float>(value));
            case Encoding::Double:
                return output_.WriteFixed(Load<double>(value));
            case Encoding::Bool:
                return output_.WriteBool(Load<bool>(value));
            case Encoding::String:
                return output_.WriteText(*static_cast<const std::string*>(value));
            case Encoding::Bytes: {
                const Bytes& bytes = **static_cast<const std::optional<Bytes>*>(value);
                return output_.WriteText(
                    {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
            }
            case Encoding::Record: {
                // The length is known only after the nested record is written, so it is opened
                // here and closed below, also for an empty box.
                const size_t start = output_.StartLength();
                // An empty box in a list is written as an empty record.
                if (const ProtoItem* item = static_cast<const AnyBox*>(value)->Item()) {
                    WriteRecord(*item);
                }
                return output_.EndLength(start);
            }
        }
    }

    // Borrowed: the output must outlive the writer.
    ProtoOutput& output_;
};

}  // namespace

void ProtoItem::Write(ProtoOutput& output) const {
    RecordWriter(output).WriteRecord(*this);
}

// Must not be called again on the same thread while Write is running, because the inner call would
// clear what the outer one has written so far.
Bytes ProtoItem::ToBytes() const {
    static thread_local ProtoOutput output;  // keeps its memory for the next record
    output.Clear();
    Write(output);
    return output.GetBytes();
}

}  // namespace grindle
