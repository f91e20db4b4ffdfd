#include "protostore/records/tessel_database.h"

#include "protostore/records/field_access.h"

namespace grindle {

void TesselDatabase::BuildIndexes() {
    std::vector<Index> indexes;
    for (const FieldType& field : Type().fields) {
        const bool isTable = field.form == Form::Repeated && field.record && field.record->id;
        indexes.push_back(isTable ? MakeIndex(field) : Index());
    }
    indexes_ = std::move(indexes);
}

TesselDatabase::Index TesselDatabase::MakeIndex(const FieldType& table) const {
    const FieldType& id = *table.record->id;
    Index index;
    ForEachElement(ValueOf(*this, table), table, [&](const void* element) {
        const ProtoItem* item = static_cast<const AnyBox*>(element)->Item();
        if (!item) return;
        const void* value = ValueOf(*item, id);
        if (id.encoding == Encoding::String) {
            index.byText[*static_cast<const std::string*>(value)] = item;
        } else {
            index.byNumber[Load<uint32_t>(value)] = item;
        }
    });
    return index;
}

const ProtoItem* TesselDatabase::FindById(size_t table, uint32_t id) const {
    if (indexes_.empty()) return nullptr;
    const auto& records = indexes_[table].byNumber;
    const auto found = records.find(id);
    return found == records.end() ? nullptr : found->second;
}

const ProtoItem* TesselDatabase::FindById(size_t table, std::string_view id) const {
    if (indexes_.empty()) return nullptr;
    const auto& records = indexes_[table].byText;
    const auto found = records.find(id);
    return found == records.end() ? nullptr : found->second;
}

}  // namespace grindle
