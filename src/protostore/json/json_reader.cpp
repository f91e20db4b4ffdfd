/*
 * Turns JSON text into records, guided by the field descriptions of a record type.
 * TesselJson::Deserialize parses the whole text into a rapidjson document first, and JsonReader
 * then walks that document. ReadRecord creates a record, ReadMember finds the field or time that a
 * member names, and ReadValue stores a single value, going back to ReadRecord for a nested record.
 * The reader keeps a path for its error messages and a depth that limits the recursion. A value
 * that does not fit its field ends the whole read with a JsonFormatError.
 */
#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

#include <charconv>

#include "protostore/json/json_numbers.h"
#include "protostore/json/json_time.h"
#include "protostore/json/tessel_json.h"
#include "protostore/records/field_access.h"
#include "protostore/records/tessel_item.h"

namespace grindle {
namespace {

using Json = rapidjson::Value;

// The view points into the document and must not outlive it. Taking the length along keeps texts
// whole that contain a zero character.
std::string_view TextOf(const Json& json) {
    return {json.GetString(), json.GetStringLength()};
}

// Serves for one document: a failure leaves path_ and depth_ as they were at that moment, so a
// reader that has thrown is not to be used again.
class JsonReader {
  public:
    JsonReader(TesselJson::Unknown unknown, TesselRoot* root) : unknown_(unknown), root_(root) {}

    AnyBox ReadRecord(const Json& json, const RecordType& declared) {
        if (json.IsNull()) return {};
        if (!json.IsObject()) Fail("an object is expected");
        // The walk recurses only through records, so counting them bounds the stack. The count
        // drops again on leaving, so neighbours in a list do not add up; the outermost record is
        // at depth 1, and MaxDepth itself is still allowed.
        if (++depth_ > TesselJson::MaxDepth) Fail("nested too deeply");
        const RecordType& type = KindOf(json, declared);
        AnyBox box(type.functions.create());
        // Only records derived from TesselItem can take a root. Nested ones get it in their own
        // call of ReadRecord.
        if (auto* bound = dynamic_cast<TesselItem*>(box.Item()); bound && root_) {
            bound->SetRoot(*root_);
        }
        for (const auto& member : json.GetObject()) ReadMember(*box.Item(), type, member);
        --depth_;
        return box;
    }

  private:
    [[noreturn]] void Fail(const std::string& problem) const {
        // The path reads like "Items[2].Name"; it is empty for the outermost value, where "JSON"
        // stands in.
        throw JsonFormatError((path_.empty() ? "JSON" : path_) + ": " + problem);
    }

    // Runs the body with a place, such as a field's name, added to the path that errors name.
    template <class Body>
    void Within(const std::string& place, Body body) {
        // Cutting back to the old length removes whatever was added since. A throw skips this, but
        // by then the message already holds the path.
        const size_t length = path_.size();
        path_ += place;
        body();
        path_.resize(length);
    }

    // Chooses the type to create: the declared one, unless a type hint names another. Only the
    // declared type and those listed in its family can be chosen, so the text cannot ask for just
    // any record. Members of the family answer to their full or their short name, the family's
    // unknown type only to its full one.
    const RecordType& KindOf(const Json& json, const RecordType& declared) const {
        const auto hint = json.FindMember(TesselJson::TypeHintName);
        if (hint == json.MemberEnd()) return declared;
        const std::string_view name = hint->value.IsString() ? TextOf(hint->value) : "";
        if (name == declared.FullName()) return declared;
        if (const Family* family = declared.family) {
            for (const Family::Member& kind : family->members) {
                if (kind.type->FullName() == name || kind.type->name == name) return *kind.type;
            }
            if (family->unknown && family->unknown->FullName() == name) return *family->unknown;
        }
        Fail("there is no " + std::string(declared.name) + " of the type \"" + std::string(name) +
             "\"");
    }

    void ReadMember(ProtoItem& item, const RecordType& type, const Json::Member& member) {
        const std::string_view name = TextOf(member.name);
        // KindOf has already used the hint; without this line it would be refused as an unknown
        // member.
        if (name == TesselJson::TypeHintName) return;
        // The returns inside leave only the lambda, which ends the search, and Within still
        // shortens the path afterwards. The dot is left out at the start, so a first member gives
        // "Items" and not ".Items".
        Within((path_.empty() ? "" : ".") + std::string(name), [&] {
            // Goes from the record's own type up through its bases, so a name found in a derived
            // type wins over the same name in a base.
            for (const RecordType* level = &type; level; level = level->base) {
                for (const FieldType& field : level->fields) {
                    if (field.name == name)
                        return ReadField(ValueOf(item, field), field, member.value);
                }
                for (const TimeProperty& time : level->times) {
                    if (time.name == name) return ReadTime(item, time, member.value);
                }
            }
            if (unknown_ == TesselJson::Unknown::Refuse) {
                Fail("a " + std::string(type.name) + " has no such member");
            }
        });
    }

    void ReadTime(ProtoItem& item, const TimeProperty& time, const Json& json) const {
        int64_t value = 0;
        if (time.isDate) {
            const auto parsed = ParseJsonTime(json.IsString() ? TextOf(json) : "");
            if (!parsed) Fail("a time such as \"2017-05-01T12:00:00\" is expected");
            value = *parsed;
        } else {
            // Ten thousand units in the text make one stored unit, and the remainder is dropped:
            // 25000 becomes 2, 9999 becomes 0.
            value = ReadWhole<int64_t>(json) / 10000;
        }
        // The offset counts bytes from the item's address, and an int64_t is written there, so the
        // member it describes has to be one.
        Store(reinterpret_cast<char*>(&item) + time.offset, value);
    }

    void ReadField(void* to, const FieldType& field, const Json& json) {
        if (field.form == Form::Single) return ReadValue(to, field, json);
        if (field.form == Form::Nullable) {
            // A nullable field is taken for an optional<uint32_t> whatever its encoding says, so
            // no other type may be described with this form. Null empties it, which stays distinct
            // from 0.
            auto& id = *static_cast<std::optional<uint32_t>*>(to);
            id = json.IsNull() ? std::optional<uint32_t>() : ReadWhole<uint32_t>(json);
            return;
        }
        // Clearing first means that a member which occurs twice in the text leaves its last list,
        // not both joined. Null leaves the list empty.
        field.list->clear(to);
        if (json.IsNull()) return;
        if (!json.IsArray()) Fail("a list is expected");
        for (rapidjson::SizeType i = 0; i < json.Size(); ++i) {
            // Each element is read as soon as it is appended, so the pointer from append need not
            // survive the next one.
            Within("[" + std::to_string(i) + "]",
                   [&] { ReadValue(field.list->append(to), field, json[i]); });
        }
    }

    // The encoding alone decides as which C++ type the target is written, so it has to match the
    // member behind the pointer.
    void ReadValue(void* to, const FieldType& field, const Json& json) {
        switch (field.encoding) {
            // An enum may come as a number or by name. A text always counts as names here, so "5"
            // is looked up as a name and not read as 5.
            case Encoding::Uint32:
                return Store(to, field.enumeration && json.IsString()
                                     ? ReadName(TextOf(json), *field.enumeration)
                                     : ReadWhole<uint32_t>(json));
            case Encoding::Int32:
            case Encoding::Sint32:
                return Store(to, ReadWhole<int32_t>(json));
            case Encoding::Uint64:
                return Store(to, ReadWhole<uint64_t>(json));
            case Encoding::Int64:
            case Encoding::Sint64:
                return Store(to, ReadWhole<int64_t>(json));
            case Encoding::Duration:
                return Store(to, ReadWhole<int64_t>(json) / 10000);
            case Encoding::Float:
                return Store(to, static_cast<float>(ReadReal(json)));
            case Encoding::Double:
                return Store(to, ReadReal(json));
            case Encoding::Bool:
                if (!json.IsBool()) Fail("true or false is expected");
                return Store(to, json.GetBool());
            case Encoding::String:
                // A plain string cannot hold null, so null becomes the empty text; bytes, in
                // contrast, keep the difference.
                if (!json.IsString() && !json.IsNull()) Fail("a text is expected");
                static_cast<std::string*>(to)->assign(json.IsNull() ? "" : TextOf(json));
                return;
            case Encoding::Bytes:
                *static_cast<std::optional<Bytes>*>(to) = ReadBytes(json);
                return;
            case Encoding::Record:
                *static_cast<AnyBox*>(to) = ReadRecord(json, *field.record);
                return;
        }
    }

    // An enum's name becomes its number; those of flags may be joined by commas.
    uint32_t ReadName(std::string_view text, const EnumType& names) const {
        // With Red = 1 and Blue = 4, "Red, Blue" takes "Red" first, drops the comma and the space,
        // then takes "Blue" and ends with 1 | 4 = 5. Spaces are dropped only at the start of what
        // follows a comma, so "Red ,Blue" fails on "Red ". An empty text gives 0.
        uint32_t value = 0;
        while (!text.empty()) {
            // Without a comma, find returns npos, and the minimum makes the rest of the text the
            // last name.
            const size_t comma = std::min(text.find(','), text.size());
            const std::string_view name = text.substr(0, comma);
            const EnumType::Member* found = nullptr;
            for (const EnumType::Member& member : names.members) {
                if (member.name == name) found = &member;
            }
            if (!found) Fail("\"" + std::string(name) + "\" is no " + std::string(names.name));
            value |= static_cast<uint32_t>(found->value);
            text.remove_prefix(std::min(comma + 1, text.size()));
            while (text.starts_with(' ')) text.remove_prefix(1);
        }
        return value;
    }

    // Numbers that are too large for a double come as texts.
    template <class T>
    T ReadWhole(const Json& json) const {
        T value{};
        if (json.IsString()) {
            const std::string_view text = TextOf(json);
            const auto end = text.data() + text.size();
            const auto [at, problem] = std::from_chars(text.data(), end, value);
            // The whole text has to be used up: "12" passes, while "12a" goes on to the failure
            // below.
            if (problem == std::errc() && at == end) return value;
        } else if (json.IsInt64() && std::in_range<T>(json.GetInt64())) {
            return static_cast<T>(json.GetInt64());
        } else if (json.IsUint64() && std::in_range<T>(json.GetUint64())) {
            // Reached by whole numbers above the range of int64_t. A number that does not fit T
            // fails instead of wrapping, such as 300 for a byte, and so does one written as 1.0 or
            // 1e3, which JsonNumbers hands over as a double.
            return static_cast<T>(json.GetUint64());
        }
        Fail("a whole number in its range is expected");
    }

    double ReadReal(const Json& json) const {
        // JSON has no way to write NaN, so null stands for it.
        if (json.IsNull()) return std::numeric_limits<double>::quiet_NaN();
        if (!json.IsNumber()) Fail("a number is expected");
        return json.GetDouble();
    }

    std::optional<Bytes> ReadBytes(const Json& json) const {
        // Null gives no value at all, whereas an empty list gives bytes of length zero.
        if (json.IsNull()) return {};
        if (!json.IsArray()) Fail("a list of bytes is expected");
        Bytes bytes;
        for (const Json& byte : json.GetArray()) bytes.push_back(ReadWhole<uint8_t>(byte));
        return bytes;
    }

    const TesselJson::Unknown unknown_;
    TesselRoot* const root_;
    std::string path_;
    int depth_ = 0;
};

}  // namespace

AnyBox TesselJson::Deserialize(std::string_view text, const RecordType& type, Unknown unknown,
                               TesselRoot* root) {
    rapidjson::Document document;
    // The iterative parser, because texts from elsewhere may be nested as deeply as they are long.
    constexpr unsigned kHow = rapidjson::kParseIterativeFlag | rapidjson::kParseCommentsFlag |
                              rapidjson::kParseNumbersAsStringsFlag;
    rapidjson::MemoryStream bytes(text.data(), text.size());
    // This stream skips a UTF-8 byte order mark at the start, which the parser would otherwise
    // reject.
    rapidjson::EncodedInputStream<rapidjson::UTF8<>, rapidjson::MemoryStream> stream(bytes);
    rapidjson::Reader reader;
    // Populate calls this with the document and takes over the finished value only when it returns
    // true. Each number passes through JsonNumbers on the way, as the flags ask for numbers as
    // texts.
    auto parse = [&](rapidjson::Document& target) {
        JsonNumbers handler(target);
        return !reader.Parse<kHow>(stream, handler).IsError();
    };
    document.Populate(parse);
    // Also true when JsonNumbers turns a number down, such as 1e999, or when more text follows the
    // first value.
    if (reader.HasParseError()) {
        const size_t at = std::min(reader.GetErrorOffset(), text.size());
        const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<long>(at), '\n');
        throw JsonFormatError("line " + std::to_string(line) + ": " +
                              rapidjson::GetParseError_En(reader.GetParseErrorCode()));
    }
    return JsonReader(unknown, root).ReadRecord(document, type);
}

}  // namespace grindle
