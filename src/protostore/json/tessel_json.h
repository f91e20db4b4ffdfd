#pragma once

#include <string>
#include <string_view>

#include "foundation/core/errors.h"
#include "protostore/records/proto_item.h"

namespace grindle {

// A text that is not the JSON form of a record. Says where: "levels[2].scene_id: ..."
class JsonFormatError : public Error {
  public:
    using Error::Error;
};

// Records as JSON: for the game service, for people who author content, and for logs. A record is
// an object with a member for each field that does not hold its default; one of several kinds tells
// its own in "_type". Lists and numbers without a default always appear. Dates read
// "2017-05-01T12:00:00", durations count 100 nanoseconds.
struct TesselJson {
    static constexpr const char* TypeHintName = "_type";
    static constexpr int MaxDepth = 25;

    enum class Unknown { Skip, Refuse };  // members that the record has not

    static std::string Serialize(const ProtoItem* item);
    // Reads a record, bound to the root, or to the default one when none is given.
    static AnyBox Deserialize(std::string_view text, const RecordType& type,
                              Unknown unknown = Unknown::Skip, TesselRoot* root = nullptr);
    template <class T>
    static Box<T> Deserialize(std::string_view text, Unknown unknown = Unknown::Skip,
                              TesselRoot* root = nullptr) {
        return Box<T>(Deserialize(text, T::kType, unknown, root));
    }
};

}  // namespace grindle
