#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>
#include <set>
#include <sstream>

#include "support/source_code.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

// The schema files of all that matches read.
std::set<fs::path> FindSchemas() {
    std::set<fs::path> schemas{"src/config/transfer/match.records"};
    for (const auto& entry : fs::directory_iterator("src/config/gameplay")) {
        schemas.insert(entry.path());
    }
    const std::regex include("#include \"(config/meta/\\w+)\\.h\"");
    for (const auto& entry : fs::recursive_directory_iterator("src/simulation")) {
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);) {
            std::smatch found;
            if (std::regex_search(line, found, include)) {
                schemas.insert("src/" + found.str(1) + ".records");
            }
        }
    }
    return schemas;
}

// Every field on a line of its own, behind its file and its record.
std::set<std::string> ReadFields(const fs::path& schema) {
    std::set<std::string> fields;
    std::ifstream file(schema);
    std::string record;
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line.substr(0, line.find("//")));
        std::string text;
        for (std::string word; words >> word;) text += ' ' + word;
        if (text.empty()) continue;
        if (line[0] != ' ') record = text;
        fields.insert(schema.filename().string() + ":" + (line[0] == ' ' ? record : "") + text);
    }
    return fields;
}

void Write(const fs::path& path, const std::set<std::string>& lines) {
    std::ofstream file(path);
    for (const std::string& line : lines) file << line << "\n";
}

std::vector<std::string> Without(const std::set<std::string>& some,
                                 const std::set<std::string>& others) {
    std::vector<std::string> rest;
    std::ranges::set_difference(some, others, std::back_inserter(rest));
    return rest;
}

// What a new field still lacks: somebody who reads it, and data that set it.
std::string FindLacks(const std::string& field) {
    const std::regex pattern(R"( \d+ ([a-zA-Z]\w*?)(_id|[123]dp)? \w)");
    std::smatch found;
    if (!std::regex_search(field, found, pattern)) return {};
    const auto isIn = [](const std::string& text, const std::string& name) {
        return text.find(name) != text.npos;
    };
    const std::string code = ReadSources("src", ".cpp") + ReadSources("src", ".h");
    const std::string name = found.str(1) + found.str(2);
    return (isIn(code, found.str(1)) ? "" : "No code reads it. ") +
           std::string(isIn(ReadSources("content/game", ".json"), '"' + name + '"')
                           ? ""
                           : "Nothing in content/game sets it. ");
}

// Players whose programs read the same data in different ways drift apart, and no known match shows
// that, as none uses a field that is new.
TEST(KnownRecords, AreThoseOfThisVersion) {
    std::set<std::string> now;
    for (const fs::path& schema : FindSchemas()) now.merge(ReadFields(schema));
    ASSERT_GT(now.size(), 1000u);
    std::set<std::string> known;
    std::ifstream file("tests/simulation/core/known_records.txt");
    for (std::string line; std::getline(file, line);) known.insert(line);

    const fs::path made = "build/known_records.txt";
    Write(made, now);
    constexpr const char* kAdvice =
        "Can it change how a match goes? Then raise WorldSetup::VERSION. In any case: "
        "cp build/known_records.txt tests/simulation/core";
    for (const std::string& field : Without(now, known)) {
        ADD_FAILURE() << "New: " << field << ". " << FindLacks(field) << kAdvice;
    }
    for (const std::string& field : Without(known, now)) {
        ADD_FAILURE() << "Gone: " << field << ". " << kAdvice;
    }
}

}  // namespace
}  // namespace grindle
