// Turns schema files into C++.
//
//     recordgen SOURCE_ROOT OUTPUT_ROOT FOLDER LIST
//
// LIST names a schema file in each line. Every FILE.records gives a .h and a .cpp at the same place
// below the output root, and all of them together FOLDER/all_records.h with the list of their
// types. Those below the line "--import" are only read for what the others refer to.
#include <fstream>
#include <iostream>
#include <sstream>
#include <string>

#include "emit.h"

namespace {

// Leaves a file alone that would not change, so that nothing is compiled again for it.
void Write(const std::filesystem::path& path, const std::string& text) {
    std::stringstream old;
    old << std::ifstream(path).rdbuf();
    if (old.str() == text) return;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path) << text;
}

}  // namespace

int main(int count, char** arguments) {
    using namespace grindle::recordgen;
    if (count != 5) {
        std::cerr << "usage: recordgen SOURCE_ROOT OUTPUT_ROOT FOLDER LIST\n";
        return 2;
    }
    try {
        const std::filesystem::path root = arguments[1];
        const std::filesystem::path output = arguments[2];
        Schema schema;
        size_t own = 0;
        std::ifstream names(arguments[4]);
        for (std::string line; std::getline(names, line);) {
            if (line == "--import") {
                own = schema.files.size();
            } else if (!line.empty()) {
                ParseFile(schema, root, line);
            }
        }
        Link(schema);
        for (size_t i = 0; i < own; ++i) {
            const FileDef& file = *schema.files[i];
            Write(output / (file.path.string() + ".h"), EmitHeader(schema, file));
            Write(output / (file.path.string() + ".cpp"), EmitSource(schema, file));
        }
        const std::filesystem::path list = output / arguments[3] / "all_records";
        Write(list.string() + ".h", EmitListHeader(arguments[3]));
        Write(list.string() + ".cpp", EmitListSource(schema, own, arguments[3]));
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
