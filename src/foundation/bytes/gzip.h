#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace grindle {

// Compressed data as files and services have it (RFC 1952).
std::vector<uint8_t> Gzip(std::span<const uint8_t> bytes);

// The whole content of compressed data. Throws an Error when the data is damaged or cut off, when
// something follows it, and when the content is larger than allowed.
std::vector<uint8_t> Gunzip(std::span<const uint8_t> gzip, size_t maxSize);

}  // namespace grindle
