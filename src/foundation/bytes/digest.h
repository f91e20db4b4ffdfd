#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace grindle {

// Short texts that tell two blocks of bytes apart. No protection against forgery.

// The SHA-1 digest in Base64.
std::string Sha1Base64(std::span<const uint8_t> bytes);
// The MD5 digest in 32 small hexadecimal digits.
std::string Md5Text(std::span<const uint8_t> bytes);

// SHA-256 does protect: a digest in 64 small hexadecimal digits, and a keyed one in 32 bytes.
std::string Sha256Text(std::string_view text);
std::string HmacSha256(std::string_view key, std::string_view text);
// The bytes as text: two small hexadecimal digits for each.
std::string HexText(std::span<const uint8_t> bytes);

}  // namespace grindle
