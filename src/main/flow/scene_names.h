#pragma once

namespace grindle {

// Scenes without anything in them: one lies between two others, the other is where a start begins.
inline constexpr const char* kBlankScene = "Blank";
inline constexpr const char* kMainScene = "Main";

}  // namespace grindle
