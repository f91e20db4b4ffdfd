#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>

namespace grindle {

// What the command line asks for.
struct Options {
    bool help = false;
    bool sample = false;
    bool headless = false;
    bool list = false;
    std::optional<std::string> level;
    std::optional<std::string> hero;
    std::optional<uint64_t> seed;
    std::optional<std::string> connect;
    bool tcp = false;
    std::optional<std::string> account;
    std::optional<std::string> screenshot;
    std::optional<double> after;
};

// Reads the words after the program's name. Throws an ArgumentError that tells the user what is
// wrong in one sentence.
Options ParseOptions(std::span<const char* const> words);

// What --help prints.
std::string DescribeOptions();

}  // namespace grindle
