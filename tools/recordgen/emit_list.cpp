/*
 * Writes the header and source of a function that returns a span over the types of all records in
 * a library. Both take its name from FunctionName, so they can't differ. The source includes
 * all_records.h from the folder, so the header must be saved under that name.
 */
#include <cctype>
#include <sstream>

#include "emit.h"

namespace grindle::recordgen {
namespace {

// "config" gives ConfigRecords.
std::string FunctionName(const std::string& folder) {
    // Without a slash rfind gives npos, and npos + 1 wraps to 0: the whole name is taken.
    std::string name = folder.substr(folder.rfind('/') + 1);
    name[0] = static_cast<char>(std::toupper(name[0]));
    return name + "Records";
}

}  // namespace

std::string EmitListHeader(const std::string& folder) {
    return "#pragma once\n\n#include <span>\n\n#include \"protostore/records/record_type.h\"\n\n"
           "namespace grindle {\n\nstd::span<const RecordType* const> " +
           FunctionName(folder) + "();\n\n}  // namespace grindle\n";
}

std::string EmitListSource(const Schema& schema, size_t count, const std::string& folder) {
    std::ostringstream out;
    out << "#include \"" << folder << "/all_records.h\"\n\n";
    for (size_t i = 0; i < count; ++i) {
        out << "#include \"" << schema.files[i]->path.generic_string() << ".h\"\n";
    }
    // At least one record is needed, as C++ has no empty arrays.
    out << "\nnamespace grindle {\n\nstatic constexpr const RecordType* kAll[] = {\n";
    for (size_t i = 0; i < count; ++i) {
        for (const auto& record : schema.files[i]->records) {
            out << "    &" << record->name << "::kType,\n";
        }
    }
    out << "};\nstd::span<const RecordType* const> " << FunctionName(folder)
        << "() { return kAll; }\n\n}  // namespace grindle\n";
    return out.str();
}

}  // namespace grindle::recordgen
