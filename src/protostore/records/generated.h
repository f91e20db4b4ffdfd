/*
 * Templates that tie a concrete record struct to the descriptor tables and to its references.
 * Functions supplies the calls that make, copy and compare against a record whose type is known
 * only at run time. Resolve turns ids into records through the database and keeps the result,
 * Refer sets id and record together, and Referred offers the outcome to engines that know only
 * ProtoItem.
 */
#pragma once

// What the generated sources are made of; nobody else needs it.

#include <cstddef>

#include "protostore/records/tessel_database.h"

// Records derive from each other, so offsetof is only promised by the compilers that we use.
#pragma GCC diagnostic ignored "-Winvalid-offsetof"

namespace grindle {

template <class T>
inline constexpr RecordFunctions Functions{
    // The caller owns what the first two return. The copy casts without a check, so it must be
    // given a record that really is a T.
    []() -> ProtoItem* { return new T; },
    [](const ProtoItem& from) -> ProtoItem* { return new T(static_cast<const T&>(from)); },
    []() -> const ProtoItem& {
        // Built on first use and shared by all callers from then on.
        static const T defaults;
        return defaults;
    },
};

inline bool IsSet(const std::string& id) {
    return !id.empty();
}
// The number 0 counts as set; only an absent one does not.
inline bool IsSet(const std::optional<uint32_t>& id) {
    return id.has_value();
}
inline const std::string& ValueOfId(const std::string& id) {
    return id;
}
// Needs an id that IsSet has accepted, as there is no value to read otherwise.
inline uint32_t ValueOfId(const std::optional<uint32_t>& id) {
    return *id;
}

template <class T, class Id, class Database, class Key>
const T* Resolve(const TesselItem& item, const Reference<T>& reference, const Id& id,
                 const T* (Database::*find)(Key) const) {
    // A record found earlier or set by Refer ends the search here, without touching the database.
    if (const T* found = reference.Found()) return found;
    if (!IsSet(id)) return nullptr;
    const T* found = (item.GetDb<Database>().*find)(ValueOfId(id));
    reference.Set(found);
    return found;
}
template <class T, class Ids, class Database>
const std::vector<const T*>& Resolve(const TesselItem& item, const ReferenceList<T>& references,
                                     const Ids& ids,
                                     std::vector<const T*> (Database::*find)(const Ids&) const) {
    // Tests whether a list is kept, not whether it holds anything, so an empty list can count as
    // found.
    if (const auto* found = references.Found()) return *found;
    if (ids.empty()) return references.Keep({});
    return references.Keep((item.GetDb<Database>().*find)(ids));
}

template <class T>
void Refer(const Reference<T>& reference, std::string& id, const T* record) {
    id = record ? record->id : std::string();
    reference.Set(record);
}
template <class T>
void Refer(const Reference<T>& reference, std::optional<uint32_t>& id, const T* record) {
    if (record)
        id = record->id;
    else
        id.reset();
    reference.Set(record);
}
// A missing record leaves its place in a list of text ids, and none in a list of number ids.
template <class T>
void Refer(ReferenceList<T>& references, List<std::string>& ids,
           const std::vector<const T*>& records) {
    ids.clear();
    for (const T* record : records) ids.push_back(record ? record->id : std::string());
    references = {};
    references.Keep(records);
}
template <class T>
void Refer(ReferenceList<T>& references, List<uint32_t>& ids,
           const std::vector<const T*>& records) {
    ids.clear();
    for (const T* record : records) {
        if (record) ids.push_back(record->id);
    }
    references = {};
    references.Keep(records);
}

// The records that an id field names, for FieldType::referred.
template <class T, auto Getter, auto Ids>
std::vector<const ProtoItem*> Referred(const ProtoItem& item) {
    const T& record = static_cast<const T&>(item);
    // The getter's return type tells a single reference from a list of them.
    if constexpr (std::is_pointer_v<decltype((record.*Getter)())>) {
        if (!IsSet(record.*Ids)) return {};
        // A set id that finds nothing yields a list with one null, while an unset id yields an
        // empty list. That is how FindFaults tells a broken reference from an absent one.
        return {(record.*Getter)()};
    } else {
        const auto& found = (record.*Getter)();
        return {found.begin(), found.end()};
    }
}

}  // namespace grindle
