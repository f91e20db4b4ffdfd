#pragma once

#include <vector>

#include "config/all_records.h"
#include "net/backend/all_records.h"
#include "social/all_records.h"

namespace grindle {

// Every kind of record that is stored or comes from a service.
inline const std::vector<const RecordType*>& KnownRecords() {
    static const auto all = [] {
        std::vector<const RecordType*> types;
        for (const auto& library : {ConfigRecords(), BackendRecords(), SocialRecords()}) {
            types.insert(types.end(), library.begin(), library.end());
        }
        return types;
    }();
    return all;
}

}  // namespace grindle
