#include "net/match/services/encoded_records.h"

#include "foundation/text/base64.h"

namespace grindle {

std::string ToBase64(const ProtoItem& record) {
    return ToBase64(record.ToBytes());
}

std::shared_ptr<const WorldSetupTO> SetupFromBase64(std::string_view text, TesselRoot& root) {
    const auto bytes = FromBase64(text);
    if (!bytes || bytes->empty()) throw Error("SetupTO is null from server.");
    return std::make_shared<WorldSetupTO>(*FromBytes<WorldSetupTO>(*bytes, &root));
}

}  // namespace grindle
