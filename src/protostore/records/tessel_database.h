#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "protostore/records/tessel_item.h"

namespace grindle {

// A record that is a whole database: tables of records with ids. The indexes of its tables are
// built when it is registered in a root; from then on it does not change.
struct TesselDatabase : TesselItem {
    TesselDatabase() = default;
    // A copy has tables of its own and is not registered anywhere.
    TesselDatabase(const TesselDatabase& other) : TesselItem(other) {}
    TesselDatabase& operator=(const TesselDatabase&) = delete;

    virtual std::string GetVersion() const { return {}; }
    virtual void SetVersion(const std::string&) {}

    void BuildIndexes();

  protected:
    // What the generated lookups call, with the position of the table's field. The last of several
    // records with the same id is found; null when there is none.
    const ProtoItem* FindById(size_t table, uint32_t id) const;
    const ProtoItem* FindById(size_t table, std::string_view id) const;

  private:
    struct Index {
        std::unordered_map<uint32_t, const ProtoItem*> byNumber;
        std::unordered_map<std::string_view, const ProtoItem*> byText;
    };
    Index MakeIndex(const FieldType& table) const;

    std::vector<Index> indexes_;  // one for each field; empty until registered
};

}  // namespace grindle
