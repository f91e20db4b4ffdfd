/*
 * Converts between bytes and Base64 with OpenSSL's block functions, whose lengths need correcting
 * on both sides.
 */
#include "foundation/text/base64.h"

#include <openssl/evp.h>

#include <algorithm>

namespace grindle {

std::string ToBase64(std::span<const uint8_t> bytes) {
    // Four characters for three bytes or fewer: 4 bytes need 8, and one more for the terminator
    // that EVP_EncodeBlock writes.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // and a zero at the end
    const int length = EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(),
                                       static_cast<int>(bytes.size()));
    text.resize(static_cast<size_t>(length));
    return text;
}

std::optional<std::vector<uint8_t>> FromBase64(std::string_view text) {
    const size_t padding = text.size() - std::min(text.find('='), text.size());
    if (text.size() % 4 != 0 || padding > 2 || (padding > 0 && !text.ends_with('='))) {
        return {};
    }
    std::vector<uint8_t> bytes(text.size() / 4 * 3);
    const int length = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(text.data()),
                                       static_cast<int>(text.size()));
    // Padding is decoded as zero bytes, so "TQ==" gives 3, of which the last 2 are cut below.
    // Failure gives -1.
    if (length != static_cast<int>(bytes.size())) return {};
    bytes.resize(bytes.size() - padding);
    return bytes;
}

}  // namespace grindle
