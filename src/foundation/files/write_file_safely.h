#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "foundation/core/errors.h"

namespace grindle {

// A file could not be read or written. The text names the file and the system's reason.
class FileError : public Error {
  public:
    using Error::Error;

    // The error's text without its first word, which is for error reports.
    std::string ForPlayers() const;
};

// Replaces the file, or makes it, so that whatever happens meanwhile leaves the old content or the
// new one. Missing folders are made. Throws FileError, and then the old file is untouched.
//
// Waiting for the disk takes milliseconds. Who cannot wait asks for less: the file survives the end
// of the program, but may be lost or empty after a power cut.
enum class WaitForDisk { Yes, No };
void WriteFileSafely(const std::filesystem::path& path, std::span<const uint8_t> bytes,
                     WaitForDisk wait = WaitForDisk::Yes);

// The whole file, or nothing where there is none. Throws FileError when it cannot be read.
std::optional<std::vector<uint8_t>> ReadWholeFile(const std::filesystem::path& path);

}  // namespace grindle
