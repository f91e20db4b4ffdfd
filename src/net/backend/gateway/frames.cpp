#include "net/backend/gateway/frames.h"

#include <algorithm>

#include "foundation/bytes/gzip.h"
#include "foundation/sockets/socket_error.h"

namespace grindle {
namespace {

constexpr int kLengthSize = 4;

void AppendLength(std::vector<uint8_t>& bytes, size_t length) {
    for (const int shift : {24, 16, 8, 0}) bytes.push_back(static_cast<uint8_t>(length >> shift));
}

uint32_t ReadLength(std::span<const uint8_t> bytes) {
    if (bytes.size() < kLengthSize) throw EndOfStreamError();
    uint32_t length = 0;
    for (const uint8_t byte : bytes.first(kLengthSize)) length = length << 8 | byte;
    return length;
}

}  // namespace

std::vector<uint8_t> MakeFrame(const ProtoItem& header, std::span<const uint8_t> payload) {
    const std::vector<uint8_t> headerBytes = header.ToBytes();
    std::vector<uint8_t> frame;
    frame.reserve(2 * kLengthSize + headerBytes.size() + payload.size());
    AppendLength(frame, kLengthSize + headerBytes.size() + payload.size());
    AppendLength(frame, headerBytes.size());
    frame.insert(frame.end(), headerBytes.begin(), headerBytes.end());
    frame.insert(frame.end(), payload.begin(), payload.end());
    return frame;
}

FrameParts FrameParts::Of(std::span<const uint8_t> body) {
    const size_t headerSize = ReadLength(body);
    body = body.subspan(kLengthSize);
    if (headerSize > body.size()) throw EndOfStreamError("The header is longer than its frame.");
    return {body.first(headerSize), body.subspan(headerSize)};
}

NetworkResponse NetworkResponse::Decode(std::span<const uint8_t> body) {
    const FrameParts parts = FrameParts::Of(body);
    NetworkResponse response;
    response.header = FromBytes<ServerClientMessageHeader>(parts.header);
    if (response.header->compressed) {
        response.payload = Gunzip(parts.payload, kMaxFrameSize);
    } else {
        response.payload.assign(parts.payload.begin(), parts.payload.end());
    }
    return response;
}

void FrameCutter::Take(std::span<const uint8_t> bytes,
                       const std::function<void(std::vector<uint8_t> body)>& onFrame) {
    while (!bytes.empty()) {
        if (lengthBytes_ < kLengthSize) {
            length_ = length_ << 8 | bytes.front();
            bytes = bytes.subspan(1);
            if (++lengthBytes_ < kLengthSize) continue;
            if (length_ == 0 || length_ > kMaxFrameSize) {
                throw SocketError("The gateway announced " + std::to_string(length_) + " bytes");
            }
            body_.reserve(length_);
            continue;
        }
        const auto part = bytes.first(std::min<size_t>(bytes.size(), length_ - body_.size()));
        body_.insert(body_.end(), part.begin(), part.end());
        bytes = bytes.subspan(part.size());
        if (body_.size() < length_) continue;
        onFrame(std::exchange(body_, {}));
        lengthBytes_ = 0;
        length_ = 0;
    }
}

}  // namespace grindle
