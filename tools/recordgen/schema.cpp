/*
 * Reads schema files line by line into a Schema and then ties them together. ParseFile runs a
 * FileParser over one file, which cuts each line into words and uses them up from left to right;
 * the first word, or the definition that is open, decides what the line means. Names of bases,
 * types and targets are only noted at this stage, so files may refer to each other in any order.
 * Link has to run after the last file: it looks those names up, fills derived and tables, and
 * throws on what does not fit.
 */
#include "schema.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <set>
#include <sstream>
#include <stdexcept>
#include <utility>

namespace grindle::recordgen {
namespace {

// Types that need no definition in a schema. Link looks up any other type as an enum or a record.
const std::set<std::string> kScalars{"uint32", "int32",  "sint32", "uint64", "int64", "sint64",
                                     "float",  "double", "bool",   "string", "bytes", "duration"};

// Parses a single file and is then spent, since Parse gives file_ away. At most one of enum_ and
// record_ is set: the definition to which the next numbered line belongs.
class FileParser {
  public:
    FileParser(Schema& schema, const std::filesystem::path& root, const std::filesystem::path& path)
        : schema_(schema), path_(path), file_(std::make_unique<FileDef>()) {
        // With the root src, src/game/unit.records becomes game/unit, to which main adds .h and
        // .cpp.
        file_->path = std::filesystem::relative(path, root).replace_extension();
    }

    void Parse() {
        std::ifstream in(path_);
        if (!in) Fail("cannot be read");
        for (std::string line; std::getline(in, line);) {
            ++line_;
            ParseLine(line);
        }
        // The maps of the schema already point into this file. Moving the unique_ptr leaves the
        // objects where they are, so those pointers stay good.
        schema_.files.push_back(std::move(file_));
    }

  private:
    std::string Place() const { return path_.string() + ":" + std::to_string(line_); }
    [[noreturn]] void Fail(const std::string& what) const {
        throw std::runtime_error(Place() + ": " + what);
    }

    void ParseLine(const std::string& line) {
        at_ = 0;
        const size_t comment = Split(line);
        // A line without words either adds to the comment or, when it is blank, drops it, so a
        // blank line parts a comment from the definition below.
        if (words_.empty()) {
            // Comment lines above a definition belong to it.
            comment_ = comment == std::string::npos ? "" : comment_ + line.substr(comment) + "\n";
            return;
        }
        const std::string first = Next();
        if (first == "namespace") {
            file_->space = Next();
        } else if (first == "enum") {
            enum_ = file_->enums.emplace_back(std::make_unique<EnumDef>()).get();
            enum_->name = Next();
            enum_->comment = std::exchange(comment_, "");
            // Closes the record, so that the numbered lines below become members and not fields.
            record_ = nullptr;
            if (!schema_.enumFiles.emplace(enum_->name, file_.get()).second) Fail("defined twice");
        } else if (first == "record" || first == "message" || first == "database") {
            StartRecord(first);
        } else if (first == "date" || first == "duration") {
            if (!record_) Fail("a property outside a record");
            PropertyDef property{first == "date", Next(), {}};
            Expect("over");
            property.over = Next();
            record_->properties.push_back(property);
        } else if (enum_) {
            enum_->members.emplace_back(Number(first), Next());
        } else if (record_) {
            ParseField(Number(first));
        } else {
            Fail("unexpected " + first);
        }
        // Each branch takes the words it knows, and one left over is an error, such as b in
        // "namespace a b".
        if (at_ != words_.size()) Fail("unexpected " + words_[at_]);
    }

    // Cuts a line into words_; a text in quotes is one word. Returns where a comment starts.
    size_t Split(const std::string& line) {
        words_.clear();
        size_t at = 0;
        while ((at = line.find_first_not_of(" \t", at)) != std::string::npos) {
            if (line.compare(at, 2, "//") == 0) return at;
            // The quotes stay in the word. Without a closing quote the word runs to the end of the
            // line.
            size_t end = line[at] == '"' ? line.find('"', at + 1) : line.find_first_of(" \t", at);
            if (end == std::string::npos)
                end = line.size();
            else if (line[at] == '"')
                ++end;
            words_.push_back(line.substr(at, end - at));
            at = end;
        }
        return std::string::npos;
    }

    void StartRecord(const std::string& kind) {
        record_ = file_->records.emplace_back(std::make_unique<RecordDef>()).get();
        record_->kind = kind == "message"    ? RecordDef::Message
                        : kind == "database" ? RecordDef::Database
                                             : RecordDef::Record;
        record_->place = Place();
        record_->name = Next();
        record_->comment = std::exchange(comment_, "");
        record_->file = file_.get();
        enum_ = nullptr;
        if (!schema_.records.emplace(record_->name, record_).second) Fail("defined twice");
        // A record without a base ends after its name. Otherwise the line goes on with ": BASE in
        // KEY" or ": BASE class ID", and number takes the KEY or the ID.
        if (at_ == words_.size()) return;
        Expect(":");
        record_->base = Next();
        const std::string how = Next();
        if (how != "in" && how != "class") Fail("expected 'in KEY' or 'class ID'");
        record_->byClassId = how == "class";
        record_->number = Number(Next());
    }

    void ParseField(int key) {
        FieldDef field;
        field.place = Place();
        field.key = key;
        field.name = Next();
        field.type = Next();
        // The mark is cut off, so uint32[packed] leaves the type uint32, which Link can look up,
        // and the form Packed.
        if (Strip(field.type, "[packed]"))
            field.form = FieldDef::Packed;
        else if (Strip(field.type, "[]"))
            field.form = FieldDef::Repeated;
        else if (Strip(field.type, "?"))
            field.form = FieldDef::Nullable;
        // Marks may come in any order, and a later one overrides: id also sets always, so "id
        // sometimes" gives an id with always false.
        while (at_ < words_.size()) {
            const std::string mark = Next();
            if (mark == "=")
                field.defaultValue = Next();
            else if (mark == "->")
                field.target = Next();
            else if (mark == "id")
                field.isId = field.always = true;
            else if (mark == "always")
                field.always = true;
            else if (mark == "sometimes")
                field.always = false;
            else if (mark == "table") {
                field.tableOne = Next();
                field.tableMany = Next();
            } else
                Fail("unexpected " + mark);
        }
        if (field.form == FieldDef::Nullable && field.type != "uint32") {
            Fail("only uint32 can be nullable");
        }
        if (field.type == "bytes" && (field.form != FieldDef::Single || field.always)) {
            Fail("bytes are single, and written when they are there");
        }
        // Equal keys fail as well as falling ones, so no key occurs twice in a record. Gaps are
        // allowed.
        if (!record_->fields.empty() && record_->fields.back().key >= key) {
            Fail("keys must rise: " + field.name);
        }
        record_->fields.push_back(field);
    }

    // Cuts end off text and says whether it was there. Text that is nothing but the mark stays
    // whole, so a type never becomes empty.
    static bool Strip(std::string& text, const std::string& end) {
        if (text.size() <= end.size() || text.compare(text.size() - end.size(), end.size(), end)) {
            return false;
        }
        text.resize(text.size() - end.size());
        return true;
    }
    std::string Next() {
        if (at_ == words_.size()) Fail("the line ends too early");
        return words_[at_++];
    }
    void Expect(const std::string& word) {
        if (Next() != word) Fail("expected " + word);
    }
    // Takes a decimal int that fills the whole word, with or without a minus. 12x fails because
    // reading stops before the x, and a number too large for int fails through ec.
    int Number(const std::string& text) const {
        int number = 0;
        const char* end = text.data() + text.size();
        const auto read = std::from_chars(text.data(), end, number);
        if (read.ec != std::errc() || read.ptr != end) Fail("expected a number, not " + text);
        return number;
    }

    Schema& schema_;
    std::filesystem::path path_;
    std::unique_ptr<FileDef> file_;
    int line_ = 0;
    std::vector<std::string> words_;
    size_t at_ = 0;
    std::string comment_;
    EnumDef* enum_ = nullptr;
    RecordDef* record_ = nullptr;
};

}  // namespace

void ParseFile(Schema& schema, const std::filesystem::path& root,
               const std::filesystem::path& path) {
    FileParser(schema, root, path).Parse();
}

// Call it once: a second call would enter the derived records again and then find their numbers
// twice.
void Link(Schema& schema) {
    const auto fail = [](const auto& where, const std::string& what) {
        throw std::runtime_error(where.place + ": " + what);
    };
    for (const auto& [name, record] : schema.records) {
        if (!record->base.empty()) {
            const auto base = schema.records.find(record->base);
            if (base == schema.records.end()) fail(*record, "no record " + record->base);
            base->second->derived.push_back(record);
        }
        for (const FieldDef& field : record->fields) {
            if (!kScalars.count(field.type) && !schema.IsEnum(field.type) &&
                !schema.FindRecord(field.type)) {
                fail(field, "no type " + field.type + " for " + field.name);
            }
            // The table keeps a pointer into the record's vector of fields, so no field may be
            // added to it afterwards.
            if (!field.tableOne.empty()) schema.tables[field.type] = {record, &field};
        }
    }
    // This needs a second loop, because the table of a target may belong to a record later in the
    // map, and derived is complete only now.
    for (const auto& [name, record] : schema.records) {
        for (const FieldDef& field : record->fields) {
            if (!field.target.empty() && !schema.tables.count(field.target)) {
                fail(field, "no table of " + field.target + " for " + field.name);
            }
        }
        auto& kinds = record->derived;
        std::sort(kinds.begin(), kinds.end(),
                  [](const RecordDef* a, const RecordDef* b) { return a->number < b->number; });
        // Once sorted, equal numbers are neighbours: 7, 3, 7 becomes 3, 7, 7, and the last pair
        // fails.
        for (size_t i = 1; i < kinds.size(); ++i) {
            if (kinds[i]->number == kinds[i - 1]->number) {
                fail(*kinds[i], kinds[i]->name + " has the number of " + kinds[i - 1]->name);
            }
        }
    }
}

}  // namespace grindle::recordgen
