#include "foundation/bytes/digest.h"

#include <openssl/evp.h>

#include "foundation/core/errors.h"

namespace grindle {

namespace {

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

}  // namespace

std::string Sha1Base64(std::span<const uint8_t> bytes) {
    const Digest digest = DigestOf(bytes, EVP_sha1());
    uint8_t text[2 * EVP_MAX_MD_SIZE];
    const int written = EVP_EncodeBlock(text, digest.bytes, static_cast<int>(digest.length));
    return std::string(text, text + written);
}

std::string Md5Text(std::span<const uint8_t> bytes) {
    const Digest digest = DigestOf(bytes, EVP_md5());
    std::string text;
    for (unsigned i = 0; i < digest.length; ++i) {
        for (const int digit : {digest.bytes[i] >> 4, digest.bytes[i] & 15}) {
            text += "0123456789abcdef"[digit];
        }
    }
    return text;
}

}  // namespace grindle
