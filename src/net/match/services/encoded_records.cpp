#include "net/match/services/encoded_records.h"

#include "foundation/text/base64.h"

namespace grindle {

std::string ToBase64(const ProtoItem& record) {
    return ToBase64(record.ToBytes());
}

}  // namespace grindle
