#pragma once

#include <string>
#include <string_view>

namespace grindle {

// The source with what has changed between the two others, which are the same value in JSON or were
// so a while ago. Whatever else people have written there stays as it is, comments and line breaks
// included. Elements of a list are told apart by their "uid", or by their "layer".
std::string PatchJson(std::string_view source, std::string_view before, std::string_view after);

}  // namespace grindle
