#include "sources.h"

#include <cstring>
#include <fstream>
#include <iterator>

#include "protostore/records/field_access.h"
#include "protostore/records/record_walk.h"

namespace grindle {
namespace {

void CopyValue(const void* from, void* to, const FieldType& field) {
    if (field.encoding == Encoding::Record) {
        *static_cast<AnyBox*>(to) = *static_cast<const AnyBox*>(from);
    } else if (field.encoding == Encoding::String) {
        *static_cast<std::string*>(to) = *static_cast<const std::string*>(from);
    } else {
        std::memcpy(to, from, SizeOf(field.encoding));
    }
}

// Lists grow by what each file has of them, records by their fields; other fields are taken from
// the file that sets them.
void Join(ProtoItem& whole, const ProtoItem& part) {
    const ProtoItem& defaults = part.Type().functions.defaults();
    for (const FieldType& field : part.Type().fields) {
        void* to = ValueOf(whole, field);
        const void* from = ValueOf(part, field);
        if (field.list) {
            ForEachElement(from, field, [&](const void* element) {
                CopyValue(element, field.list->append(to), field);
            });
        } else if (field.form == Form::Nullable) {
            using Id = std::optional<uint32_t>;
            if (*static_cast<const Id*>(from)) {
                *static_cast<Id*>(to) = *static_cast<const Id*>(from);
            }
        } else if (SameValue(from, ValueOf(defaults, field), field)) {
            continue;
        } else if (field.encoding == Encoding::Record && *static_cast<AnyBox*>(to)) {
            Join(*static_cast<AnyBox*>(to)->Item(), *static_cast<const AnyBox*>(from)->Item());
        } else {
            CopyValue(from, to, field);
        }
    }
}

}  // namespace

std::string ReadText(const std::filesystem::path& file) {
    std::ifstream input(file);
    return {std::istreambuf_iterator<char>(input), {}};
}

Sources::Sources(const std::filesystem::path& folder) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != ".json") continue;
        texts_[entry.path().lexically_relative(folder).generic_string()] = ReadText(entry.path());
    }
}

void Sources::Add(TesselDatabase& whole, const TesselDatabase& part, const std::string& file) {
    ForEachRecord(part, [&](const std::string& place, const ProtoItem&) {
        std::string& files = files_[place];
        if (files.ends_with(file)) return;
        // Of two records with one id, either may be the wrong one.
        files += (files.empty() ? "" : ", ") + file;
    });
    Join(whole, part);
}

std::string Sources::WithFile(const std::string& fault) const {
    // A fault's record is the longest place that its text begins with; sections may stand in
    // several files.
    auto file = files_.upper_bound(fault);
    while (file != files_.begin()) {
        --file;
        if (fault.starts_with(file->first)) return file->second + ": " + fault;
    }
    return fault;
}

}  // namespace grindle
