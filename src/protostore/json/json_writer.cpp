/*
 * Turns a record into JSON text by walking its descriptor tables, so nothing here depends on a
 * particular record type. Serialize makes a JsonWriter, WriteRecord opens an object, and
 * WriteMembers fills it with times first and then with the fields that IsLeftOut lets through.
 * WriteField settles lists and nullable numbers, WriteValue picks the form by encoding, and a
 * nested record leads back to WriteRecord. All of them append to one buffer, so a member's name
 * has to be written right before its value.
 */
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <algorithm>
#include <charconv>
#include <cmath>

#include "protostore/json/json_time.h"
#include "protostore/json/tessel_json.h"
#include "protostore/records/field_access.h"

namespace grindle {
namespace {

// A duration in steps of 100 nanoseconds, or the longest that they can say.
int64_t TicksOf(int64_t milliseconds) {
    // One millisecond is 10000 steps. The limit is applied before multiplying, so the product
    // cannot overflow: 1500 becomes 15000000, and anything above 922337203685477 counts as that
    // number.
    constexpr int64_t kMost = INT64_MAX / 10000;
    return std::clamp(milliseconds, -kMost, kMost) * 10000;
}

class JsonWriter {
  public:
    void WriteRecord(const ProtoItem* item) {
        if (!item) {
            out_.Null();
            return;
        }
        // Counts the records that are open at the moment: 25 within each other pass, the 26th
        // throws. The throw leaves depth_ raised and the text unfinished, so a writer is of no use
        // afterwards.
        if (++depth_ > TesselJson::MaxDepth) throw JsonFormatError("Nested too deeply for JSON.");
        const RecordType& type = item->Type();
        out_.StartObject();
        // The base of a family gets the hint as well as its derived kinds, since FamilyOf looks at
        // both.
        if (type.FamilyOf()) {
            out_.Key(TesselJson::TypeHintName);
            Text(type.FullName());
        }
        WriteMembers(*item, type);
        // Offsets in the base's table also count from the start of the item, so the same item
        // serves both calls. One step is enough only while a base has no base of its own.
        if (type.base) WriteMembers(*item, *type.base);
        out_.EndObject();
        --depth_;
    }
    std::string Result() const { return {buffer_.GetString(), buffer_.GetSize()}; }

  private:
    void Text(std::string_view text) {
        out_.String(text.data(), static_cast<rapidjson::SizeType>(text.size()));
    }
    void Name(std::string_view name) {
        out_.Key(name.data(), static_cast<rapidjson::SizeType>(name.size()));
    }

    void WriteMembers(const ProtoItem& item, const RecordType& type) {
        for (const TimeProperty& time : type.times) {
            const auto value = Load<int64_t>(reinterpret_cast<const char*>(&item) + time.offset);
            Name(time.name);
            if (time.isDate) {
                Text(FormatJsonTime(value));
            } else {
                WriteWhole(TicksOf(value));
            }
        }
        // Taken from the item's own type even when the base's fields are written, so values are
        // compared with what the constructor of that kind makes.
        const ProtoItem& defaults = item.Type().functions.defaults();
        for (const FieldType& field : type.fields) {
            const void* value = ValueOf(item, field);
            if (IsLeftOut(field, value, ValueOf(defaults, field))) continue;
            Name(field.name);
            WriteField(value, field);
        }
    }

    // Defaults are left out, except plain unsigned numbers, which readers know as always there.
    static bool IsLeftOut(const FieldType& field, const void* value, const void* standard) {
        // SameValue understands single values only, so lists and nullable numbers have to be
        // decided here, before it is asked.
        const bool always = field.alwaysWritten || field.form != Form::Single ||
                            (field.encoding == Encoding::Uint32 && !field.enumeration);
        return !always && SameValue(value, standard, field);
    }

    void WriteField(const void* value, const FieldType& field) {
        if (field.form == Form::Single) return WriteValue(value, field);
        if (field.form == Form::Nullable) {
            const auto& id = *static_cast<const std::optional<uint32_t>*>(value);
            // The name is already out, so an unset number still needs a value.
            id ? out_.Uint(*id) : out_.Null();
            return;
        }
        out_.StartArray();
        ForEachElement(value, field, [&](const void* element) { WriteValue(element, field); });
        out_.EndArray();
    }

    void WriteValue(const void* value, const FieldType& field) {
        switch (field.encoding) {
            case Encoding::Uint32:
                return WriteUint(Load<uint32_t>(value), field.enumeration);
            case Encoding::Int32:
            case Encoding::Sint32:
                out_.Int(Load<int32_t>(value));
                return;
            case Encoding::Uint64:
                return WriteWhole(Load<uint64_t>(value));
            case Encoding::Int64:
            case Encoding::Sint64:
                return WriteWhole(Load<int64_t>(value));
            case Encoding::Duration:
                return WriteWhole(TicksOf(Load<int64_t>(value)));
            case Encoding::Float:
                return WriteReal(Load<float>(value));
            case Encoding::Double:
                return WriteReal(Load<double>(value));
            case Encoding::Bool:
                out_.Bool(Load<bool>(value));
                return;
            case Encoding::String:
                return Text(*static_cast<const std::string*>(value));
            case Encoding::Bytes:
                return WriteBytes(**static_cast<const std::optional<Bytes>*>(value));
            case Encoding::Record:
                return WriteRecord(static_cast<const AnyBox*>(value)->Item());
        }
    }

    void WriteUint(uint32_t value, const EnumType* names) {
        // A number without a name is written as the number, so an enum value that the tables do
        // not know is not lost.
        const std::string_view name =
            names ? names->NameOf(static_cast<int32_t>(value)) : std::string_view();
        if (name.empty()) {
            out_.Uint(value);
        } else {
            Text(name);
        }
    }

    // Whole numbers that no double can hold become texts, because many readers keep doubles.
    template <class T>
    void WriteWhole(T value) {
        // The trip through double shows whether the value survives, given a long double wider than
        // double: 9007199254740992 does and stays a number, 9007199254740993 would turn into its
        // neighbour and becomes a text.
        const std::string digits = std::to_string(value);
        if (static_cast<long double>(static_cast<double>(value)) ==
            static_cast<long double>(value)) {
            out_.RawValue(digits.data(), digits.size(), rapidjson::kNumberType);
        } else {
            Text(digits);
        }
    }

    template <class T>
    void WriteReal(T value) {
        // JSON has no way to write infinity or NaN.
        if (!std::isfinite(value)) {
            out_.Null();
            return;
        }
        char digits[40];
        // Gives the shortest digits that read back as the same T, so a float of 0.1 appears as 0.1
        // and not with the extra digits it would have as a double. The longest result is far below
        // 40 characters.
        const auto end = std::to_chars(digits, digits + sizeof digits, value).ptr;
        out_.RawValue(digits, static_cast<size_t>(end - digits), rapidjson::kNumberType);
    }

    void WriteBytes(const Bytes& bytes) {
        out_.StartArray();
        for (const uint8_t byte : bytes) out_.Uint(byte);
        out_.EndArray();
    }

    // Has to stand before out_, which is built on it; members are constructed in the order of
    // their declaration.
    rapidjson::StringBuffer buffer_;
    rapidjson::Writer<rapidjson::StringBuffer> out_{buffer_};
    int depth_ = 0;
};

}  // namespace

std::string TesselJson::Serialize(const ProtoItem* item) {
    JsonWriter writer;
    writer.WriteRecord(item);
    return writer.Result();
}

}  // namespace grindle
