#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace grindle {

// Short texts that tell two blocks of bytes apart. No protection against forgery.

// The SHA-1 digest in Base64.
std::string Sha1Base64(std::span<const uint8_t> bytes);
// The MD5 digest in 32 small hexadecimal digits.
std::string Md5Text(std::span<const uint8_t> bytes);

}  // namespace grindle
