#pragma once

#include <vector>

#include "config/all_records.h"
#include "net/backend/all_records.h"

namespace grindle {

// Every kind that is stored or comes from a service.
inline const std::vector<const RecordType*>& KnownRecords() {
    static const auto all = [] {
        std::vector<const RecordType*> types;
        for (const RecordType* type : ConfigRecords()) types.push_back(type);
        for (const RecordType* type : BackendRecords()) types.push_back(type);
        return types;
    }();
    return all;
}

}  // namespace grindle
