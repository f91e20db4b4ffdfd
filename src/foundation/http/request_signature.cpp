/*
 * Builds an AWS Signature Version 4 header for a POST: the request is written in a fixed form and
 * hashed, and that hash is signed together with the time and scope.
 */
#include "foundation/http/request_signature.h"

#include "foundation/bytes/digest.h"

namespace grindle {
namespace {

constexpr const char* kMethod = "AWS4-HMAC-SHA256";
constexpr const char* kEnd = "aws4_request";

std::string Sign(const CloudKey& key, const std::string& day, const std::string& text) {
    std::string signature = "AWS4" + key.secret;
    // Each result is the key for the next part, so the order is fixed: day, region, service, end
    // word, then the text.
    for (const std::string& part : {day, key.region, key.service, std::string(kEnd), text}) {
        signature = HmacSha256(signature, part);
    }
    return HexText({reinterpret_cast<const uint8_t*>(signature.data()), signature.size()});
}

}  // namespace

std::string Authorize(const CloudKey& key, std::string_view path, const SignedHeaders& headers,
                      std::string_view body) {
    std::string names;
    std::string request = "POST\n" + std::string(path) + "\n\n";
    // The map yields names sorted, as the signature requires.
    for (const auto& [name, value] : headers) {
        names += (names.empty() ? "" : ";") + name;
        request += name + ":" + value + "\n";
    }
    request += "\n" + names + "\n" + Sha256Text(body);

    // Throws std::out_of_range without this header; "20150830T123600Z" gives the day "20150830".
    const std::string& time = headers.at("x-amz-date");
    const std::string day = time.substr(0, 8);
    const std::string scope = day + "/" + key.region + "/" + key.service + "/" + kEnd;
    const std::string signature = Sign(
        key, day, std::string(kMethod) + "\n" + time + "\n" + scope + "\n" + Sha256Text(request));
    return std::string(kMethod) + " Credential=" + key.id + "/" + scope +
           ", SignedHeaders=" + names + ", Signature=" + signature;
}

}  // namespace grindle
