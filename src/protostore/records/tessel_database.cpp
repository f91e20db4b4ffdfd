/*
 * Finds the records of a database by id, by scanning a table until BuildIndexes has run and by
 * hash map afterwards. BuildIndexes goes through the fields of the database's type and has
 * FillIndex fill a map for each table. Find works by the position of a field in that same list,
 * and both ways give the same record for a duplicate id.
 */
#include "protostore/records/tessel_database.h"

#include "protostore/records/field_access.h"

namespace grindle {
namespace {

// A text id comes back as a view into the record's own string, so index keys hold only while the
// record lives and its id stays unchanged.
template <class Id>
Id IdOf(const ProtoItem& item, const FieldType& field) {
    const void* value = ValueOf(item, field);
    if constexpr (std::is_same_v<Id, uint32_t>) {
        return Load<uint32_t>(value);
    } else {
        return *static_cast<const std::string*>(value);
    }
}

template <class Id, class Visit>
void ForEachRecord(const TesselDatabase& database, const FieldType& table, Visit visit) {
    ForEachElement(ValueOf(database, table), table, [&](const void* element) {
        const ProtoItem* item = static_cast<const AnyBox*>(element)->Item();
        if (item) visit(IdOf<Id>(*item, *table.record->id), item);
    });
}

}  // namespace

template <class Id>
void TesselDatabase::FillIndex(const FieldType& table) {
    // Fills the newest entry, so BuildIndexes has to append it first. A later row overwrites an
    // earlier one with the same id.
    auto& index = std::get<IndexBy<Id>>(indexes_.back());
    ForEachRecord<Id>(*this, table, [&](Id id, const ProtoItem* item) { index[id] = item; });
}

void TesselDatabase::BuildIndexes() {
    std::call_once(indexed_, [this] {
        for (const FieldType& field : Type().fields) {
            // Fields that are not tables get an empty entry too, which keeps positions in indexes_
            // equal to positions in the type's fields.
            indexes_.emplace_back();
            const bool isTable = field.form == Form::Repeated && field.record && field.record->id;
            if (!isTable) continue;
            if (field.record->id->encoding == Encoding::String) {
                FillIndex<std::string_view>(field);
            } else {
                FillIndex<uint32_t>(field);
            }
        }
    });
}

template <class Id>
const ProtoItem* TesselDatabase::Find(size_t table, Id id) const {
    const ProtoItem* found = nullptr;
    if (indexes_.empty()) {
        ForEachRecord<Id>(*this, Type().fields[table], [&](Id candidate, const ProtoItem* item) {
            // The scan goes on after a match so that the last one wins, as in the index: with ids
            // 7, 9, 7 a search for 7 gives the third row.
            if (candidate == id) found = item;
        });
        return found;
    }
    // Id must fit the encoding of the table's id, since only the map of that kind was filled.
    const auto& index = std::get<IndexBy<Id>>(indexes_[table]);
    const auto place = index.find(id);
    return place == index.end() ? nullptr : place->second;
}

const ProtoItem* TesselDatabase::FindById(size_t table, uint32_t id) const {
    return Find(table, id);
}
const ProtoItem* TesselDatabase::FindById(size_t table, std::string_view id) const {
    return Find(table, id);
}

}  // namespace grindle
