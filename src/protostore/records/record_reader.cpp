/*
 * Builds records from wire bytes with the help of the descriptor tables. FromBytes starts a
 * RecordReader, ReadRecord picks the field tables for the type, and ReadFields matches each key
 * with a field whose value ReadField and ReadValue store at its offset. Nested records come back
 * through ReadNested, which lets FindKind look ahead when the declared type has a family. All
 * steps share one input and move its position, so each has to leave it where the next expects it.
 */
#include <algorithm>

#include "protostore/records/field_access.h"
#include "protostore/records/tessel_item.h"

namespace grindle {
namespace {

constexpr int kClassIdKey = 1;
constexpr int kClassContentKey = 2;

class RecordReader {
  public:
    // Keeps a reference to the input, which must outlive the reader. Without a root, records stay
    // bound as their constructor left them.
    RecordReader(ProtoInput& input, TesselRoot* root) : input_(input), root_(root) {}

    // Reads the fields of one level up to its end.
    void ReadRecord(ProtoItem& item) {
        if (root_) item.SetRoot(*root_);
        const RecordType& type = item.Type();
        if (!type.base) {
            // Content 0 matches no field, because the loop in ReadFields ends at key 0.
            ReadFields(item, type.fields, 0, {});
        } else {
            // The outer level holds the base's fields, and the kind's own fields lie one level
            // deeper: in field 2 for families by class id, otherwise in the field with the kind's
            // number.
            const int content = type.base->family->byClassId ? kClassContentKey : type.number;
            ReadFields(item, type.base->fields, content, type.fields);
        }
    }

    // A nested record, before which the reader stands: of the declared type, or of the kind in its
    // family that the bytes tell.
    AnyBox ReadNested(const RecordType& declared) {
        // The kind has to be known before the record is created, so FindKind reads ahead first.
        // Only the base of a family has one set; a declared derived kind is taken as it is.
        const RecordType& type = declared.family ? FindKind(declared) : declared;
        // The box owns the record from here on, so it is freed when reading throws.
        AnyBox box(type.functions.create());
        ReadSubItem([&] { ReadRecord(*box.Item()); });
        return box;
    }

  private:
    template <class Body>
    void ReadSubItem(Body body) {
        const ProtoInput::SubItemToken token = input_.StartSubItem();
        body();
        input_.EndSubItem(token);
    }

    // A record of a derived kind keeps its own fields inside the field with the number `content`.
    void ReadFields(ProtoItem& item, std::span<const FieldType> fields, int content,
                    std::span<const FieldType> contentFields) {
        // Points at the field that should come next. With keys 1, 2 and 5, input in that order
        // never needs a search.
        auto expected = fields.begin();  // fields are nearly always written in order
        while (const int key = input_.ReadFieldHeader()) {
            if (key == content) {
                ReadSubItem([&] { ReadFields(item, contentFields, 0, {}); });
                continue;
            }
            const auto number = static_cast<uint32_t>(key);
            // A field was left out or came out of order. The search relies on the table being
            // sorted by ascending key.
            if (expected == fields.end() || expected->key != number) {
                expected = std::lower_bound(
                    fields.begin(), fields.end(), number,
                    [](const FieldType& field, uint32_t wanted) { return field.key < wanted; });
            }
            // The search stops at the first key that is not smaller, which may be a larger one:
            // with keys 1, 2 and 5, a 3 lands on 5. So the key is compared again, and an unknown
            // field is skipped.
            if (expected == fields.end() || expected->key != number) {
                input_.Skip();
            } else {
                ReadField(item, *expected++);
            }
        }
    }

    void ReadField(ProtoItem& item, const FieldType& field) {
        void* to = ValueOf(item, field);
        switch (field.form) {
            case Form::Single:
                ReadValue(to, field);
                return;
            case Form::Nullable:
                *static_cast<std::optional<uint32_t>*>(to) = input_.ReadUint();
                return;
            case Form::Repeated: {
                // The constructor may have put elements in the list; they must not stay in front
                // of those that are read.
                field.list->clear(to);
                // Taken before the first element, since reading a nested record goes through
                // headers of its own.
                const WireType wireType = input_.CurrentWireType();
                do {
                    ReadValue(field.list->append(to), field);
                    // Gives the input the list's own key and wire type again, so that the question
                    // for another item is about this list and not about the last field inside the
                    // element.
                    input_.ReturnTo(static_cast<int>(field.key), wireType);
                } while (input_.TryReadListItem());
                return;
            }
            case Form::Packed: {
                field.list->clear(to);
                // Packed elements carry no headers, so their wire type follows from the field's
                // encoding.
                const WireType wireType = WireTypeOf(field.encoding);
                const ProtoInput::PackedBlock block = input_.StartPacked(wireType);
                while (input_.HasMore(block)) {
                    ReadValue(field.list->append(to), field);
                    input_.ReturnTo(static_cast<int>(field.key), wireType);
                }
                input_.EndPacked(block);
                return;
            }
        }
    }

    void ReadValue(void* to, const FieldType& field) {
        switch (field.encoding) {
            case Encoding::Uint32:
                return Store(to, input_.ReadUint());
            case Encoding::Int32:
                return Store(to, input_.ReadInt());
            case Encoding::Sint32:
                return Store(to, input_.ReadIntZ());
            case Encoding::Uint64:
                return Store(to, input_.ReadUlong());
            case Encoding::Int64:
                return Store(to, input_.ReadLong());
            case Encoding::Sint64:
                return Store(to, input_.ReadLongZ());
            case Encoding::Float:
                return Store(to, input_.ReadFloat());
            case Encoding::Double:
                return Store(to, input_.ReadDouble());
            case Encoding::Bool:
                return Store(to, input_.ReadBool());
            case Encoding::String:
                *static_cast<std::string*>(to) = input_.ReadString();
                return;
            case Encoding::Bytes:
                *static_cast<std::optional<Bytes>*>(to) = input_.ReadBytes();
                return;
            case Encoding::Duration:
                return Store(to, input_.ReadTimeSpan());
            // The new record is read completely before it replaces the one in the box, which is
            // then freed.
            case Encoding::Record:
                *static_cast<AnyBox*>(to) = ReadNested(*field.record);
                return;
        }
    }

    const RecordType& FindKind(const RecordType& base) {
        const Family& family = *base.family;
        // Only looks ahead. The position is restored at the end, so ReadRecord sees the fields
        // passed here again.
        const ProtoInput::CheckpointItem checkpoint = input_.StartCheckPoint();
        const RecordType* kind = &base;
        while (const int key = input_.ReadFieldHeader()) {
            if (family.byClassId) {
                if (key == kClassIdKey) {
                    const int classId = input_.ReadInt();
                    // Class id 1 stands for the base itself. Other ids are looked up, and one that
                    // no member has gives the family's unknown type.
                    kind = classId == 1 ? &base : Member(family, classId);
                    if (!kind) kind = family.unknown;
                    break;
                }
            } else if (const RecordType* member = Member(family, key)) {
                kind = member;
                break;
            }
            input_.Skip();
        }
        // Reached without a match too; the record is then of the declared base type.
        input_.RestoreCheckpoint(checkpoint);
        return *kind;
    }

    static const RecordType* Member(const Family& family, int number) {
        for (const Family::Member& member : family.members) {
            if (member.number == number) return member.type;
        }
        return nullptr;
    }

    ProtoInput& input_;
    TesselRoot* root_;
};

}  // namespace

AnyBox FromBytes(std::span<const uint8_t> bytes, const RecordType& type, TesselRoot* root) {
    ProtoInput input(bytes);
    RecordReader reader(input, root);
    // The base of a family goes the way of a nested record, because its kind must be found first.
    // A derived type asked for directly goes to ReadRecord, which opens its content itself.
    if (type.family) return reader.ReadNested(type);
    AnyBox box(type.functions.create());
    reader.ReadRecord(*box.Item());
    return box;
}

}  // namespace grindle
