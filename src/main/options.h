#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <optional>
#include <span>
#include <string>

#include "foundation/core/errors.h"

namespace grindle {

// The command line asks for what there is not. Tells the user in one sentence.
class UsageError : public ArgumentError {
  public:
    using ArgumentError::ArgumentError;
};

// What the command line asks for. Without any option the game opens, menus and all.
struct Options {
    bool help = false;
    bool sample = false;
    bool headless = false;
    bool list = false;
    bool quick = false;
    std::optional<std::string> level;
    std::optional<std::string> hero;
    std::optional<uint64_t> seed;
    std::optional<std::string> connect;
    bool tcp = false;
    std::optional<std::string> account;
    std::optional<std::string> screenshot;
    std::optional<double> after;
    std::optional<std::string> aspect;
    std::optional<std::string> scene;
    std::optional<std::string> edit;
    std::optional<std::string> fixture;
    std::optional<std::string> script;

    // Whether the options lead straight into a match.
    bool WantsMatch() const { return quick || level || hero || seed || connect || screenshot; }
    // Whether the player is a guest, with a profile that is made up for one run.
    bool IsForGuest() const { return hero || connect || screenshot; }

    // The size of the picture. Throws a UsageError when there is no such form.
    glm::ivec2 PictureSize() const;
};

// Reads the words after the program's name. Throws a UsageError.
Options ParseOptions(std::span<const char* const> words);

// What --help prints.
std::string DescribeOptions();

}  // namespace grindle
