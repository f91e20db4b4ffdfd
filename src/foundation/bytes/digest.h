#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace grindle {

// A short text that tells two blocks of bytes apart: the SHA-1 digest in Base64. No protection
// against forgery.
std::string Sha1Base64(std::span<const uint8_t> bytes);

}  // namespace grindle
