#pragma once

#include <mutex>
#include <string>
#include <string_view>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "protostore/records/tessel_item.h"

namespace grindle {

// A record that is a whole database: tables of records with ids. The indexes of its tables are
// built when it is registered in a root; from then on it does not change. Until then it is searched
// row by row.
struct TesselDatabase : TesselItem {
    TesselDatabase() = default;
    // A copied database has tables of its own and is not registered anywhere.
    TesselDatabase(const TesselDatabase& other) : TesselItem(other) {}
    TesselDatabase& operator=(const TesselDatabase&) = delete;

    virtual std::string GetVersion() const { return {}; }
    virtual void SetVersion(const std::string&) {}

    void BuildIndexes();

  protected:
    // The record of a table with that id, for the generated lookups; `table` is the position of the
    // table's field. The last of several with the same id is found; null when there is none.
    const ProtoItem* FindById(size_t table, uint32_t id) const;
    const ProtoItem* FindById(size_t table, std::string_view id) const;

  private:
    template <class Id>
    using IndexBy = std::unordered_map<Id, const ProtoItem*>;
    using Index = std::tuple<IndexBy<uint32_t>, IndexBy<std::string_view>>;

    template <class Id>
    void FillIndex(const FieldType& table);
    template <class Id>
    const ProtoItem* Find(size_t table, Id id) const;

    std::once_flag indexed_;      // two threads may register the database at once
    std::vector<Index> indexes_;  // one for each field; empty until registered
};

// Reads a whole database. It belongs to the root, which does not have it before it is registered.
template <class Database>
std::shared_ptr<Database> ReadDatabase(std::span<const uint8_t> bytes, TesselRoot& root) {
    return std::shared_ptr<Database>(FromBytes<Database>(bytes, &root).Release());
}

}  // namespace grindle
