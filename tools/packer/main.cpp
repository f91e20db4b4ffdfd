// Packs readable content for the program, which finds it by key:
//
//     packer OUTPUT PREFIX=FOLDER...
//
// The key of a file is the prefix and its path in the folder, without the extension.

#include <exception>
#include <filesystem>
#include <iostream>
#include <string_view>

#include "foundation/core/errors.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/platform/packed_resources.h"

namespace {

using Resources = std::map<std::string, std::vector<uint8_t>, std::less<>>;

void Add(Resources& resources, std::string_view prefix, const std::filesystem::path& folder) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        const std::filesystem::path name = entry.path().lexically_relative(folder);
        const std::string key =
            std::string(prefix) + std::filesystem::path(name).replace_extension().generic_string();
        if (!resources.emplace(key, *grindle::ReadWholeFile(entry.path())).second) {
            throw grindle::Error("Two files have the key " + key + ".");
        }
    }
}

}  // namespace

int main(int count, char** words) {
    try {
        Resources resources;
        for (int i = 2; i < count; ++i) {
            const std::string_view source = words[i];
            const size_t equals = source.find('=');
            if (equals == source.npos) throw grindle::Error("packer OUTPUT PREFIX=FOLDER...");
            Add(resources, source.substr(0, equals), source.substr(equals + 1));
        }
        if (count < 2) throw grindle::Error("packer OUTPUT PREFIX=FOLDER...");
        grindle::WriteFileSafely(words[1], grindle::PackResources(resources));
        using std::filesystem::perms;  // who built the game need not be who plays it
        std::filesystem::permissions(words[1], perms::owner_read | perms::owner_write |
                                                   perms::group_read | perms::others_read);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
