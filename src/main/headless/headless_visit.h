#pragma once

#include <filesystem>
#include <string>

namespace grindle {

struct Options;

// Goes without a window where players go: logs in, leaves the first lesson behind, meets others in
// a match that a scripted hero plays to its end, and is back in the menu. Who was in a match when
// his last visit broke off is in that one again. Prints who and where he is on his way, and returns
// what came of the match in the line of headless matches.
//
// With a script he does what that says instead, by the buttons that a person would press.
std::string VisitHeadless(const Options& options, const std::filesystem::path& dataFolder);

}  // namespace grindle
