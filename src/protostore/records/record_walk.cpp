/*
 * Walks over records and their references to visit, check and compare them. ForEachField and
 * ForEachNested are the two steps on which the rest is built: one goes through the tables of a
 * type and its base, the other through the records held in a field. Ownership and references are
 * different paths: WalkRecords follows both, while ForEachRecord stays with the records that the
 * database holds. Broken or missing references are learned from FieldType::referred, which gives
 * null for an id without a record.
 */
#include "protostore/records/record_walk.h"

#include <set>
#include <unordered_set>

#include "protostore/records/field_access.h"

namespace grindle {
namespace {

// Calls visit with each field, those of the base last.
template <class Visit>
void ForEachField(const ProtoItem& item, Visit visit) {
    for (const RecordType* type = &item.Type(); type; type = type->base) {
        for (const FieldType& field : type->fields) visit(field);
    }
}

// Calls visit with each record in the field, null for an empty place.
template <class Visit>
void ForEachNested(const ProtoItem& item, const FieldType& field, Visit visit) {
    if (field.encoding != Encoding::Record) return;
    const auto visitBox = [&](const void* box) { visit(static_cast<const AnyBox*>(box)->Item()); };
    const void* value = ValueOf(item, field);
    if (field.list) {
        ForEachElement(value, field, visitBox);
    } else {
        visitBox(value);
    }
}

// A record's id as text; empty for a record without one.
std::string IdOf(const ProtoItem& item) {
    const RecordType& type = item.Type();
    // A derived kind without an id of its own uses that of its base.
    const FieldType* id = type.id || !type.base ? type.id : type.base->id;
    if (!id) return {};
    const void* value = ValueOf(item, *id);
    return id->encoding == Encoding::String ? *static_cast<const std::string*>(value)
                                            : std::to_string(Load<uint32_t>(value));
}

std::string NameOf(const ProtoItem& item) {
    const std::string id = IdOf(item);
    // A record of type Level with the id 7 becomes "Level 7", one without an id just "Level".
    return std::string(item.Type().name) + (id.empty() ? "" : " ") + id;
}

void VisitNested(const ProtoItem& item, const std::string& place, const VisitPlace& visit) {
    // The outer record comes before those inside it. Only boxes are followed here, never
    // references, so the depth is that of the nesting and a circle of references does no harm.
    visit(place, item);
    ForEachField(item, [&](const FieldType& field) {
        ForEachNested(item, field, [&](const ProtoItem* nested) {
            // Elements of one list share a place, since no index is added: both goals of "Level 7"
            // would be at "Level 7.goals".
            if (nested) VisitNested(*nested, place + "." + std::string(field.name), visit);
        });
    });
}

// Adds what is wrong with the ids in the record.
void CheckIds(const ProtoItem& item, const std::string& place, std::vector<std::string>& faults) {
    // An unset single id gives no entries and so no fault; a list gives one fault for each null in
    // it.
    ForEachField(item, [&](const FieldType& field) {
        if (!field.referred) return;
        for (const ProtoItem* record : field.referred(item)) {
            if (record) continue;
            faults.push_back(place + "." + std::string(field.name) +
                             " names a record that is not there");
        }
    });
}

}  // namespace

void WalkRecords(std::span<const ProtoItem* const> roots,
                 const std::function<void(const ProtoItem&)>& visit) {
    // The walk keeps a list instead of calling itself, because chains of references may be long.
    std::vector<const ProtoItem*> open(roots.rbegin(), roots.rend());
    std::unordered_set<const ProtoItem*> seen;
    while (!open.empty()) {
        const ProtoItem* item = open.back();
        open.pop_back();
        // Drops empty places and records already visited, which also ends the walk when references
        // form a circle.
        if (!item || !seen.insert(item).second) continue;
        visit(*item);
        ForEachField(*item, [&](const FieldType& field) {
            ForEachNested(*item, field, [&](const ProtoItem* nested) { open.push_back(nested); });
            if (!field.referred) return;
            const auto referred = field.referred(*item);
            // Nested and referred records wait in the same list, and the one added last is visited
            // next.
            open.insert(open.end(), referred.begin(), referred.end());
        });
    }
}

void ForEachRecord(const TesselDatabase& database, const VisitPlace& visit) {
    ForEachField(database, [&](const FieldType& field) {
        ForEachNested(database, field, [&](const ProtoItem* record) {
            if (record) VisitNested(*record, NameOf(*record), visit);
        });
    });
}

std::vector<std::string> FindFaults(const TesselDatabase& database) {
    std::vector<std::string> faults;
    ForEachField(database, [&](const FieldType& field) {
        // Made anew for each field, so the same id in two different lists is no fault.
        std::set<std::string> ids;
        ForEachNested(database, field, [&](const ProtoItem* record) {
            if (!record) return;
            const std::string id = IdOf(*record);
            // Two records with the id 0 give three faults: each lacks an id, and the second also
            // repeats the first.
            const bool isFirst = ids.insert(id).second;
            if (!field.record->id) return;
            if (id.empty() || id == "0") faults.push_back(NameOf(*record) + ".id is missing");
            if (!isFirst) faults.push_back(NameOf(*record) + " has the id of another one");
        });
    });
    // References are checked in a second pass that also reaches nested records, so these faults
    // follow those about ids.
    ForEachRecord(database, [&](const std::string& place, const ProtoItem& record) {
        CheckIds(record, place, faults);
    });
    return faults;
}

std::vector<std::string> FindUnmentioned(const TesselDatabase& database,
                                         const std::function<bool(const ProtoItem&)>& hasToBe) {
    std::unordered_set<const ProtoItem*> mentioned;
    ForEachRecord(database, [&](const std::string&, const ProtoItem& record) {
        ForEachField(record, [&](const FieldType& field) {
            if (!field.referred) return;
            for (const ProtoItem* other : field.referred(record)) {
                // A record that names itself does not count as mentioned. A record nested in it
                // that names it does, because the two are compared by address.
                if (other != &record) mentioned.insert(other);
            }
        });
    });
    std::vector<std::string> names;
    ForEachField(database, [&](const FieldType& field) {
        ForEachNested(database, field, [&](const ProtoItem* record) {
            // Only records directly in the database's fields are reported, and hasToBe is asked
            // only about those that nobody mentions.
            if (record && !mentioned.contains(record) && hasToBe(*record)) {
                names.push_back(NameOf(*record));
            }
        });
    });
    return names;
}

// Gives the path to the first field that differs, or an empty text when all are equal. Both
// records must be of the same type, since the fields of a are used to read b.
std::string FindDifference(const ProtoItem& a, const ProtoItem& b) {
    std::string place;
    ForEachField(a, [&](const FieldType& field) {
        // ForEachField cannot be stopped, so once a place is found the remaining fields just pass
        // by.
        if (!place.empty() || SameField(a, b, field)) return;
        place = field.name;
        // A list is named as a whole, without telling which element differs.
        if (field.encoding != Encoding::Record || field.list) return;
        const ProtoItem* before = static_cast<const AnyBox*>(ValueOf(a, field))->Item();
        const ProtoItem* after = static_cast<const AnyBox*>(ValueOf(b, field))->Item();
        // Going deeper needs two records of one type. If one is missing or the kinds differ, the
        // path ends at this field; otherwise it grows, as in "goal.count".
        const bool areAlike = before && after && &before->Type() == &after->Type();
        if (areAlike) place += "." + FindDifference(*before, *after);
    });
    return place;
}

}  // namespace grindle
