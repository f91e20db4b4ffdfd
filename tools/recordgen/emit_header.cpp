/*
 * Turns the records and enums of one schema file into the text of a C++ header. EmitHeader first
 * collects what to include and what to declare ahead, then writes the enums and after them the
 * records, for which EmitRecord calls helpers. Accessors, lookups and TypeOf are only declared
 * here: EmitSource writes their bodies, so a changed signature must change in both places.
 * ReferenceName and MemberType serve both outputs and keep their names and types alike.
 */
#include <cctype>
#include <map>
#include <set>
#include <sstream>

#include "emit.h"

namespace grindle::recordgen {
namespace {

// A type that isn't in this table is taken for an enum or a record, see MemberType.
const std::map<std::string, std::string> kCppTypes{{"uint32", "uint32_t"},
                                                   {"int32", "int32_t"},
                                                   {"sint32", "int32_t"},
                                                   {"uint64", "uint64_t"},
                                                   {"int64", "int64_t"},
                                                   {"sint64", "int64_t"},
                                                   {"float", "float"},
                                                   {"double", "double"},
                                                   {"bool", "bool"},
                                                   {"string", "std::string"},
                                                   {"bytes", "std::optional<Bytes>"},
                                                   {"duration", "std::chrono::milliseconds"}};

// True of bool as well, and false of enums and records, which the table lacks.
bool IsNumber(const std::string& type) {
    return type != "string" && type != "bytes" && type != "duration" && kCppTypes.count(type);
}

// Gives what follows the member's name, up to the semicolon. Lists and optionals start out empty
// by themselves, so they get nothing. Other than for enums and floats a default goes in as it
// stands, so one for a string must already have its quotes.
std::string Initialiser(const Schema& schema, const FieldDef& field) {
    if (field.form != FieldDef::Single) return "";
    if (schema.IsEnum(field.type)) {
        return field.defaultValue.empty() ? "{}" : " = " + field.type + "::" + field.defaultValue;
    }
    // A plain number in a struct would start with an undefined value, hence the braces.
    if (field.defaultValue.empty()) return IsNumber(field.type) ? "{}" : "";
    // "5" gives 5.0f and "0.5" gives 0.5f: the point must be added, as 5f is no C++ literal.
    if (field.type == "float") {
        const bool whole = field.defaultValue.find('.') == std::string::npos;
        return " = " + field.defaultValue + (whole ? ".0f" : "f");
    }
    return " = " + field.defaultValue;
}

std::string UpperFirst(std::string text) {
    text[0] = static_cast<char>(std::toupper(text[0]));
    return text;
}

// Declares the getter and setter of a field that refers to records by id. EmitReferences in the
// source output defines both, and the private member behind them is written at the end of
// EmitRecord.
void EmitReference(std::ostream& out, const FieldDef& field) {
    const std::string name = ReferenceName(field);
    if (IsList(field)) {
        out << "    const std::vector<const " << field.target << "*>& " << name << "() const;\n"
            << "    void Set" << UpperFirst(name) << "(const std::vector<const " << field.target
            << "*>& records);\n";
    } else {
        out << "    const " << field.target << "* " << name << "() const;\n"
            << "    void Set" << UpperFirst(name) << "(const " << field.target << "* record);\n";
    }
}

// Declares the two lookups of a table in a database. The field's type must name a record of the
// schema, since the result of FindRecord is dereferenced.
void EmitLookups(std::ostream& out, const Schema& schema, const FieldDef& field) {
    const RecordDef& record = *schema.FindRecord(field.type);
    std::string idType = "uint32_t";
    // Ids are uint32_t unless an id field of the record is a string. IdType in the source output
    // follows the same rule, and the two must agree or the definitions won't match these
    // declarations.
    for (const FieldDef& candidate : record.fields) {
        if (candidate.isId && candidate.type == "string") idType = "std::string";
    }
    // One string id is passed as a view, while a list of ids still holds std::string.
    const std::string id = idType == "std::string" ? "std::string_view" : idType;
    out << "    const " << field.type << "* Get" << field.tableOne << "ById(" << id
        << " id) const;\n"
        << "    std::vector<const " << field.type << "*> Get" << field.tableMany
        << "List(const List<" << idType << ">& ids) const;\n";
}

// Writes one struct: fields with their accessors, time properties, lookups, version access, then
// the private part. The record's comment goes right before the word struct, so it must be empty or
// end with a line break.
void EmitRecord(std::ostream& out, const Schema& schema, const RecordDef& record) {
    // Indexed by record.kind, so the order must be that of the kinds in RecordDef. It counts only
    // for a record that names no base.
    static const char* const kBases[] = {"TesselItem", "ProtoItem", "TesselDatabase"};
    out << record.comment << "struct " << record.name << " : "
        << (record.base.empty() ? kBases[record.kind] : record.base) << " {\n"
        << "    static const RecordType kType;\n"
        << "    const RecordType& Type() const override { return kType; }\n\n";
    for (const FieldDef& field : record.fields) {
        out << "    " << MemberType(schema, field) << " " << field.name
            << Initialiser(schema, field) << ";\n";
        if (!field.target.empty()) EmitReference(out, field);
    }
    // A property stores nothing and is computed from the field it is over: a date startDateTime
    // over startDateTimeMsecs returns DateTime{std::chrono::milliseconds{startDateTimeMsecs}}, a
    // length of time just the milliseconds.
    for (const PropertyDef& property : record.properties) {
        const char* type = property.isDate ? "DateTime" : "std::chrono::milliseconds";
        out << "    " << type << " " << property.name << "() const { return " << type << "{"
            << (property.isDate ? "std::chrono::milliseconds{" + property.over + "}"
                                : property.over)
            << "}; }\n";
    }
    bool hasVersion = false;
    for (const FieldDef& field : record.fields) {
        if (!field.tableOne.empty()) EmitLookups(out, schema, field);
        hasVersion |= field.name == "version";
    }
    // The generated overrides use a field called version, so a database without one must keep what
    // its base has.
    if (record.kind == RecordDef::Database && hasVersion) {
        out << "    std::string GetVersion() const override { return version; }\n"
            << "    void SetVersion(const std::string& text) override { version = text; }\n";
    }
    // Comes last because all that follows "private:" is hidden. The flag writes that word once,
    // before the first reference, and a record without references gets no private part.
    bool hasReferences = false;
    for (const FieldDef& field : record.fields) {
        if (field.target.empty()) continue;
        if (!hasReferences) out << "\n  private:\n";
        hasReferences = true;
        out << "    " << (IsList(field) ? "ReferenceList<" : "Reference<") << field.target << "> _"
            << ReferenceName(field) << ";\n";
    }
    out << "};\n\n";
}

// TypeOf picks its enum by the type of its argument alone, which is why the parameter has no name.
void EmitEnum(std::ostream& out, const EnumDef& definition) {
    out << definition.comment << "enum class " << definition.name << " : int32_t {\n";
    for (const auto& [value, name] : definition.members) {
        out << "    " << name << " = " << value << ",\n";
    }
    out << "};\nconst EnumType& TypeOf(" << definition.name << ");\n\n";
}

}  // namespace

// Cuts from the last "_id" on: "hero_id" and "hero_ids" both give "hero", and "template_id" gives
// "template_". A name without "_id" stays whole, and then the accessor would clash with the field
// itself, so reference fields need it.
std::string ReferenceName(const FieldDef& field) {
    const std::string name = field.name.substr(0, field.name.rfind("_id"));
    return name == "template" ? "template_" : name;  // a word of the language
}

// The form wraps the type last: a record Hero gives Box<Hero> when single,
// std::optional<Box<Hero>> when nullable and List<Box<Hero>> when repeated or packed. A field Hero
// of type Hero gets Box<grindle::Hero>, or the name would change its meaning within the struct.
std::string MemberType(const Schema& schema, const FieldDef& field) {
    const auto scalar = kCppTypes.find(field.type);
    // A field may be called as its type is.
    const std::string record = field.name == field.type ? "grindle::" + field.type : field.type;
    std::string type = scalar != kCppTypes.end()   ? scalar->second
                       : schema.IsEnum(field.type) ? field.type
                                                   : "Box<" + record + ">";
    if (IsList(field)) return "List<" + type + ">";
    return field.form == FieldDef::Nullable ? "std::optional<" + type + ">" : type;
}

std::string EmitHeader(const Schema& schema, const FileDef& file) {
    // Bases and enums must be known here; other records only to those who look into them. So a new
    // field is compiled into those alone, not into all that see the record around it.
    std::set<std::string> needed, forward;
    // Leaves out the file itself, which must not include its own header. The sets drop duplicates
    // and sort, so the same schema gives the same text.
    const auto include = [&](const FileDef* from) {
        if (from && from != &file) needed.insert(from->path.generic_string());
    };
    for (const auto& record : file.records) {
        if (const RecordDef* base = schema.FindRecord(record->base)) include(base->file);
        for (const FieldDef& field : record->fields) {
            if (schema.IsEnum(field.type)) include(schema.enumFiles.at(field.type));
            if (schema.FindRecord(field.type)) forward.insert(field.type);
            if (!field.target.empty()) forward.insert(field.target);
        }
    }
    std::ostringstream out;
    out << "// Made from " << file.path.filename().string() << ".records; change that.\n"
        << "#pragma once\n\n#include \"protostore/records/tessel_database.h\"\n";
    for (const std::string& path : needed) out << "#include \"" << path << ".h\"\n";
    out << "\nnamespace grindle {\n\n";
    for (const std::string& name : forward) out << "struct " << name << ";\n";
    if (!forward.empty()) out << "\n";
    // Enums come first, since fields hold them by value. Records keep the order of the schema
    // file, so a base must stand there before the records derived from it.
    for (const auto& definition : file.enums) EmitEnum(out, *definition);
    for (const auto& record : file.records) EmitRecord(out, schema, *record);
    out << "}  // namespace grindle\n";
    return out.str();
}

}  // namespace grindle::recordgen
