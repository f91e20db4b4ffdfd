/*
 * Writes the C++ source that belongs to a header from EmitHeader: constant tables that describe
 * enums and records, and the bodies of the accessors and lookups declared there. EmitSource
 * gathers the includes, writes the enums, then for each record its type, references and lookups.
 * Within a type the order matters, because the final RecordType points at the field, family and
 * time tables written just before it. Names such as kHeroFields or kHeroFamily are put together in
 * several places and must stay the same in all.
 */
#include <set>
#include <sstream>

#include "emit.h"

namespace grindle::recordgen {
namespace {

// Enums are written as Uint32. A scalar just gets a capital, "sint32" giving Sint32, so each
// scalar type of the schema needs an Encoding of that name.
std::string EncodingOf(const Schema& schema, const FieldDef& field) {
    if (schema.IsEnum(field.type)) return "Uint32";
    if (schema.FindRecord(field.type)) return "Record";
    std::string name = field.type;
    name[0] = static_cast<char>(std::toupper(name[0]));
    return name;
}

// Writes one entry of a record's field table. Designated initialisers must follow the order in
// which FieldType declares its members, so a new one can't go just anywhere.
void EmitField(std::ostream& out, const Schema& schema, const RecordDef& record,
               const FieldDef& field) {
    // Indexed by field.form, so the order must be that of the forms in FieldDef.
    static const char* const kForms[] = {"Single", "Nullable", "Repeated", "Packed"};
    out << "    {.key = " << field.key << ", .name = \"" << field.name
        << "\", .encoding = Encoding::" << EncodingOf(schema, field)
        << ", .form = Form::" << kForms[field.form]
        << ", .alwaysWritten = " << (field.always ? "true" : "false") << ", .offset = offsetof("
        << record.name << ", " << field.name << ")";
    if (IsList(field)) out << ", .list = &kListAccess<" << MemberType(schema, field) << ">";
    if (schema.FindRecord(field.type)) out << ", .record = &" << field.type << "::kType";
    if (schema.IsEnum(field.type)) out << ", .enumeration = &k" << field.type << "Type";
    // The accessor and the id field go in as template arguments, so Referred is made anew for each
    // reference; the accessor's name must be the one the header declares.
    if (!field.target.empty()) {
        const std::string owner = record.name + "::";
        out << ", .referred = &Referred<" << record.name << ", &" << owner << ReferenceName(field)
            << ", &" << owner << field.name << ">";
    }
    out << "},\n";
}

// Lists the kinds derived from a record with their numbers. The fallback, named after the record
// with "_UnknownSubType" added, has no row of its own: it is handed to the Family separately, or
// nullptr if the schema has none.
void EmitFamily(std::ostream& out, const Schema& schema, const RecordDef& record) {
    if (record.derived.empty()) return;
    const std::string unknown = record.name + "_UnknownSubType";
    // Read from the first kind alone, so all kinds of a family must agree on it.
    const bool byClassId = record.derived.front()->byClassId;
    out << "static constexpr Family::Member k" << record.name << "Kinds[] = {\n";
    for (const RecordDef* kind : record.derived) {
        if (kind->name != unknown) {
            out << "    {" << kind->number << ", &" << kind->name << "::kType},\n";
        }
    }
    out << "};\nstatic constexpr Family k" << record.name << "Family{"
        << (byClassId ? "true" : "false") << ", k" << record.name << "Kinds, "
        << (schema.FindRecord(unknown) ? "&" + unknown + "::kType" : "nullptr") << "};\n";
}

// Writes the table of time properties, if there are any, and returns what the RecordType shall
// name: the table or "{}". As it writes while it is called, the call must come before the
// RecordType is begun.
std::string EmitTimes(std::ostream& out, const RecordDef& record) {
    if (record.properties.empty()) return "{}";
    const std::string name = "k" + record.name + "Times";
    out << "static constexpr TimeProperty " << name << "[] = {\n";
    for (const PropertyDef& property : record.properties) {
        out << "    {\"" << property.name << "\", " << (property.isDate ? "true" : "false")
            << ", offsetof(" << record.name << ", " << property.over << ")},\n";
    }
    out << "};\n";
    return name;
}

void EmitType(std::ostream& out, const Schema& schema, const RecordDef& record) {
    const std::string& name = record.name;
    std::string fields = "{}";
    std::string id = "nullptr";
    if (!record.fields.empty()) {
        fields = "k" + name + "Fields";
        out << "static constexpr FieldType " << fields << "[] = {\n";
        for (size_t i = 0; i < record.fields.size(); ++i) {
            EmitField(out, schema, record, record.fields[i]);
            // The id is a pointer into the table just written: if the third field of Hero is the
            // id, this gives &kHeroFields[2].
            if (record.fields[i].isId) id = "&" + fields + "[" + std::to_string(i) + "]";
        }
        out << "};\n";
    }
    EmitFamily(out, schema, record);
    const std::string times = EmitTimes(out, record);
    // The fallback of a family lies within its base, which full names show by a plus sign.
    std::string shown = name;
    // Only the underscore before the suffix is replaced: Reward_UnknownSubType is shown as
    // Reward+UnknownSubType, while the C++ name stays as it is.
    if (const size_t at = name.find("_UnknownSubType"); at != name.npos) shown[at] = '+';
    const std::string base = record.base.empty() ? "nullptr" : "&" + record.base + "::kType";
    const std::string family = record.derived.empty() ? "nullptr" : "&k" + name + "Family";
    // constinit makes the compiler refuse a type that would need code at startup. So types in
    // different files can point at each other, whatever the order in which the files are
    // initialised.
    out << "constinit const RecordType " << name << "::kType{\"" << shown << "\", \""
        << record.file->space << "\", " << fields << ", " << base << ", " << record.number << ", "
        << family << ", " << id << ", Functions<" << name << ">, " << times << "};\n\n";
}

// Must give the same answer as the loop in EmitLookups of the header output.
std::string IdType(const RecordDef& record) {
    for (const FieldDef& field : record.fields) {
        if (field.isId && field.type == "string") return "std::string";
    }
    return "uint32_t";
}

// Defines the getter and setter of each reference. The getter passes Resolve the stored reference,
// the id field and the database method that finds the target, so a target needs a table in some
// database: tables.at throws if it has none.
void EmitReferences(std::ostream& out, const Schema& schema, const RecordDef& record) {
    for (const FieldDef& field : record.fields) {
        if (field.target.empty()) continue;
        const Schema::Table& table = schema.tables.at(field.target);
        const std::string name = ReferenceName(field);
        std::string setter = name;
        setter[0] = static_cast<char>(std::toupper(setter[0]));
        const std::string& database = table.database->name;
        const std::string result = IsList(field) ? "const std::vector<const " + field.target + "*>&"
                                                 : "const " + field.target + "*";
        // The table's own names make the method: with tableOne "Hero" a single reference resolves
        // by GetHeroById. They must match what EmitLookups writes for that database.
        const std::string lookup =
            IsList(field) ? table.field->tableMany + "List" : table.field->tableOne + "ById";
        out << result << " " << record.name << "::" << name
            << "() const {\n    return Resolve(*this, _" << name << ", " << field.name << ", &"
            << database << "::Get" << lookup << ");\n}\n"
            << "void " << record.name << "::Set" << setter << "("
            << (IsList(field) ? result + " records" : result + " record") << ") {\n    Refer(_"
            << name << ", " << field.name << ", " << (IsList(field) ? "records" : "record")
            << ");\n}\n\n";
    }
}

// Defines the lookups of each table. The index passed to FindById is the field's place in
// record.fields, the same as in the table that EmitType writes, so skipped fields must still be
// counted: a table in fourth place gives FindById(3, id).
void EmitLookups(std::ostream& out, const Schema& schema, const RecordDef& record) {
    for (size_t i = 0; i < record.fields.size(); ++i) {
        const FieldDef& field = record.fields[i];
        if (field.tableOne.empty()) continue;
        const std::string idType = IdType(*schema.FindRecord(field.type));
        const std::string id = idType == "std::string" ? "std::string_view" : idType;
        out << "const " << field.type << "* " << record.name << "::Get" << field.tableOne << "ById("
            << id << " id) const {\n    return static_cast<const " << field.type << "*>(FindById("
            << i << ", id));\n}\nstd::vector<const " << field.type << "*> " << record.name
            << "::Get" << field.tableMany << "List(const List<" << idType
            << ">& ids) const {\n    std::vector<const " << field.type
            << "*> found;\n    found.reserve(ids.size());\n    for (" << id
            << " id : ids) found.push_back(Get" << field.tableOne
            << "ById(id));\n    return found;\n}\n\n";
    }
}

}  // namespace

std::string EmitSource(const Schema& schema, const FileDef& file) {
    // A source needs the full structs of what it names.
    std::set<std::string> includes{file.path.generic_string()};
    // Kinds are needed for the family table, nested records for their kType, and a target together
    // with the database of its table for the accessors.
    for (const auto& record : file.records) {
        for (const RecordDef* kind : record->derived) {
            includes.insert(kind->file->path.generic_string());
        }
        for (const FieldDef& field : record->fields) {
            if (const RecordDef* nested = schema.FindRecord(field.type)) {
                includes.insert(nested->file->path.generic_string());
            }
            if (field.target.empty()) continue;
            const Schema::Table& table = schema.tables.at(field.target);
            includes.insert(table.database->file->path.generic_string());
            includes.insert(schema.FindRecord(field.target)->file->path.generic_string());
        }
    }
    std::ostringstream out;
    out << "// Made from " << file.path.filename().string() << ".records; change that.\n";
    for (const std::string& path : includes) out << "#include \"" << path << ".h\"\n";
    out << "#include \"protostore/records/generated.h\"\n\nnamespace grindle {\n\n";
    std::set<std::string> named;  // enums of other files that fields here hold
    for (const auto& record : file.records) {
        for (const FieldDef& field : record->fields) {
            if (schema.IsEnum(field.type)) named.insert(field.type);
        }
    }
    for (const auto& definition : file.enums) {
        // The file's own enums join the set too. They are then declared extern once more below,
        // which C++ allows.
        named.insert(definition->name);
        out << "static constexpr EnumType::Member k" << definition->name << "Members[] = {\n";
        for (const auto& [value, name] : definition->members) {
            out << "    {" << value << ", \"" << name << "\"},\n";
        }
        // A const at namespace scope is private to its source unless declared extern first.
        // Without that line the sources of other files couldn't link to the enum's type.
        out << "};\nextern const EnumType k" << definition->name
            << "Type;\nconstinit const EnumType k" << definition->name << "Type{\""
            << definition->name << "\", k" << definition->name
            << "Members};\nconst EnumType& TypeOf(" << definition->name << ") { return k"
            << definition->name << "Type; }\n\n";
    }
    // Must stand before the records, whose field tables take the address of these types.
    for (const std::string& name : named) out << "extern const EnumType k" << name << "Type;\n";
    out << "\n";
    for (const auto& record : file.records) {
        EmitType(out, schema, *record);
        EmitReferences(out, schema, *record);
        EmitLookups(out, schema, *record);
    }
    out << "}  // namespace grindle\n";
    return out.str();
}

}  // namespace grindle::recordgen
