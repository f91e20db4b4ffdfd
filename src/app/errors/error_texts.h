#pragma once

#include <string_view>

namespace grindle {

// What to do about an error, told by its text: much that goes wrong comes from below, without a
// code of ours.

bool IsIgnoredError(std::string_view message);       // only a warning
bool IsAppIntegrityError(std::string_view message);  // the installation is damaged
bool IsWriteError(std::string_view message);         // the disk is full or forbidden
bool IsConnectionError(std::string_view message);    // harmless: the player is told and goes on

}  // namespace grindle
