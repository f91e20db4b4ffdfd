/*
 * Finds, indexes and writes the single file of packed resources. The constructor loads the whole
 * file and builds a map whose keys and contents are views into those bytes; Read and KeysIn then
 * copy out of it. PackResources writes the format that the constructor parses, so both must change
 * together.
 */
#include "foundation/platform/packed_resources.h"

#include <charconv>

#include "foundation/files/write_file_safely.h"

namespace grindle {

namespace {

std::filesystem::path FindFile() {
    const std::filesystem::path program = std::filesystem::canonical("/proc/self/exe");
    const std::filesystem::path file = program.parent_path() / "resources.pack";
    // The second place is not checked here; the constructor reports a missing file.
    return std::filesystem::exists(file) ? file
                                         : program.parent_path().parent_path() / "resources.pack";
}

}  // namespace

PackedResources::PackedResources() : PackedResources(FindFile()) {}

PackedResources::PackedResources(const std::filesystem::path& file) {
    auto bytes = ReadWholeFile(file);
    if (!bytes) throw Error("The packed resources are missing: " + file.string());
    // The bytes must be in their final place before the views are made, and must not change
    // afterwards.
    file_ = std::move(*bytes);

    const std::string_view text(reinterpret_cast<const char*>(file_.data()), file_.size());
    const size_t index = text.find("\n\n");
    const auto damaged = [&] {
        return Error("The packed resources are damaged: " + file.string());
    };
    if (index == text.npos) throw damaged();
    std::span<const uint8_t> contents = std::span(file_).subspan(index + 2);
    // Walks the index and the contents side by side. For the line "5 a.txt" the key a.txt gets the
    // next 5 bytes, and contents moves on by 5.
    for (size_t at = 0; at < index;) {
        const size_t end = text.find('\n', at);
        size_t size = 0;
        const auto [after, error] = std::from_chars(&text[at], &text[end], size);
        // A line without a number, without a space after it, or with more bytes than remain is
        // rejected, so no view reaches past the file.
        if (error != std::errc() || *after != ' ' || size > contents.size()) throw damaged();
        // For a repeated key the first entry stays, but its bytes are still skipped below.
        resources_.emplace(std::string_view(after + 1, &text[end]), contents.first(size));
        contents = contents.subspan(size);
        at = end + 1;
    }
}

std::optional<std::vector<uint8_t>> PackedResources::Read(std::string_view key) const {
    const auto found = resources_.find(key);
    if (found == resources_.end()) return std::nullopt;
    return std::vector<uint8_t>(found->second.begin(), found->second.end());
}

std::vector<std::string> PackedResources::KeysIn(std::string_view folder) const {
    std::vector<std::string> keys;
    // Keys are sorted, so those with this prefix stand together. The folder needs its closing
    // slash: "maps" would also match "maps2/x" and return "2/x".
    for (auto at = resources_.lower_bound(folder);
         at != resources_.end() && at->first.starts_with(folder); ++at) {
        keys.emplace_back(at->first.substr(folder.size()));
    }
    return keys;
}

std::vector<uint8_t> PackResources(
    const std::map<std::string, std::vector<uint8_t>, std::less<>>& resources) {
    std::string index;
    for (const auto& [key, content] : resources) {
        index += std::to_string(content.size()) + ' ' + key + '\n';
    }
    // The last line already ends in a break, so one more makes the empty line; with no resources
    // both breaks are needed.
    index += index.empty() ? "\n\n" : "\n";
    std::vector<uint8_t> file(index.begin(), index.end());
    for (const auto& [key, content] : resources) {
        file.insert(file.end(), content.begin(), content.end());
    }
    return file;
}

}  // namespace grindle
