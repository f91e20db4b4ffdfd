#include "foundation/bytes/digest.h"

#include <openssl/evp.h>

#include "foundation/core/errors.h"

namespace grindle {

std::string Sha1Base64(std::span<const uint8_t> bytes) {
    uint8_t digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_sha1(), nullptr)) {
        throw Error("No SHA-1 digest.");
    }
    uint8_t text[2 * EVP_MAX_MD_SIZE];
    const int written = EVP_EncodeBlock(text, digest, static_cast<int>(length));
    return std::string(text, text + written);
}

}  // namespace grindle
