#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace grindle::recordgen {

// The schema as it is written; ARCHITECTURE.md, "Records", describes the format.

struct EnumDef {
    std::string name;
    std::string comment;
    std::vector<std::pair<int, std::string>> members;
};

struct FieldDef {
    std::string place;  // "file:line", for errors
    int key = 0;
    std::string name;
    std::string type;  // without the marks behind it
    enum { Single, Nullable, Repeated, Packed } form = Single;
    std::string defaultValue;  // as written, empty for the type's own
    std::string target;        // the record that an id names
    bool isId = false;
    bool always = false;
    std::string tableOne;   // GetOneById
    std::string tableMany;  // GetManyList
};

struct PropertyDef {
    bool isDate;  // else a duration
    std::string name;
    std::string over;  // the field of milliseconds
};

struct FileDef;

struct RecordDef {
    enum { Record, Message, Database } kind = Record;
    std::string place;  // "file:line", for errors
    std::string name;
    std::string comment;
    std::string base;
    int number = 0;
    bool byClassId = false;
    std::vector<FieldDef> fields;
    std::vector<PropertyDef> properties;
    const FileDef* file = nullptr;
    std::vector<const RecordDef*> derived;
};

struct FileDef {
    std::filesystem::path path;  // below src, without the extension
    std::string space;
    std::vector<std::unique_ptr<EnumDef>> enums;
    std::vector<std::unique_ptr<RecordDef>> records;
};

struct Schema {
    std::vector<std::unique_ptr<FileDef>> files;
    std::map<std::string, const FileDef*> enumFiles;
    std::map<std::string, RecordDef*> records;
    // The database table that holds the records of a type.
    struct Table {
        const RecordDef* database;
        const FieldDef* field;
    };
    std::map<std::string, Table> tables;

    const RecordDef* FindRecord(const std::string& name) const {
        const auto found = records.find(name);
        return found == records.end() ? nullptr : found->second;
    }
    bool IsEnum(const std::string& name) const { return enumFiles.count(name) != 0; }
};

// Reads one schema file. Throws with "file:line: what is wrong".
void ParseFile(Schema& schema, const std::filesystem::path& root,
               const std::filesystem::path& path);
// Joins what the files say of each other and checks that all names exist. Throws like ParseFile.
void Link(Schema& schema);

}  // namespace grindle::recordgen
