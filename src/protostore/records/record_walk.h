#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "protostore/records/tessel_database.h"

namespace grindle {

// Visits the records and all that they lead to, each once and before what it leads to: what it
// holds, and what it names by an id.
void WalkRecords(std::span<const ProtoItem* const> roots,
                 const std::function<void(const ProtoItem&)>& visit);

// Visits each record that the database holds, before what that holds itself. The place says where
// it stands: "GachaBoxTemplate tin-box.reward".
using VisitPlace = std::function<void(const std::string& place, const ProtoItem& record)>;
void ForEachRecord(const TesselDatabase& database, const VisitPlace& visit);

// The ids in a database that name no record, and the records of a table that share an id. Each text
// says where: "GearTemplate 110.owners_id names a record that is not there".
std::vector<std::string> FindFaults(const TesselDatabase& database);

// The records that another one has to name, and none does.
std::vector<std::string> FindUnmentioned(const TesselDatabase& database,
                                         const std::function<bool(const ProtoItem&)>& hasToBe);

// The first field in which two records of one type differ, such as "arenas.rewardChestIndex"; empty
// when they are equal.
std::string FindDifference(const ProtoItem& a, const ProtoItem& b);

}  // namespace grindle
