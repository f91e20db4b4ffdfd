/*
 * Makes digests with OpenSSL's one-call functions and turns them into text. The plain ones share
 * DigestOf, and its result goes to HexText or the Base64 encoder; HmacSha256 returns its raw bytes
 * instead. A failure in the library becomes an Error.
 */
#include "foundation/bytes/digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include "foundation/core/errors.h"

namespace grindle {

namespace {

// The array has room for the largest digest of the library, so length must go with it: MD5 fills
// 16 bytes, SHA-1 20 and SHA-256 32.
struct Digest {
    uint8_t bytes[EVP_MAX_MD_SIZE];
    unsigned length = 0;
};

Digest DigestOf(std::span<const uint8_t> bytes, const EVP_MD* kind) {
    Digest digest;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest.bytes, &digest.length, kind, nullptr)) {
        throw Error("The digest cannot be made.");
    }
    return digest;
}

std::span<const uint8_t> BytesOf(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

}  // namespace

std::string Sha1Base64(std::span<const uint8_t> bytes) {
    const Digest digest = DigestOf(bytes, EVP_sha1());
    uint8_t text[2 * EVP_MAX_MD_SIZE];
    // Base64 makes 4 characters of each 3 bytes begun, and the encoder adds a zero that it does
    // not count: 20 bytes give 28 characters.
    const int written = EVP_EncodeBlock(text, digest.bytes, static_cast<int>(digest.length));
    return std::string(text, text + written);
}

std::string HexText(std::span<const uint8_t> bytes) {
    std::string text;
    for (const uint8_t byte : bytes) {
        // The high half comes first: 0xA5 becomes "a5".
        for (const int digit : {byte >> 4, byte & 15}) text += "0123456789abcdef"[digit];
    }
    return text;
}

std::string Md5Text(std::span<const uint8_t> bytes) {
    const Digest digest = DigestOf(bytes, EVP_md5());
    return HexText({digest.bytes, digest.length});
}

std::string Sha256Text(std::string_view text) {
    const Digest digest = DigestOf(BytesOf(text), EVP_sha256());
    return HexText({digest.bytes, digest.length});
}

std::string HmacSha256(std::string_view key, std::string_view text) {
    Digest digest;
    if (!HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), BytesOf(text).data(),
              text.size(), digest.bytes, &digest.length)) {
        throw Error("The digest cannot be made.");
    }
    return {digest.bytes, digest.bytes + digest.length};
}

}  // namespace grindle
