/*
 * Keeps one database for each record type and hands it out to the records that look others up.
 * Register and Unregister change the list under an exclusive lock and GetDb searches it under a
 * shared one, calling LazyLoadCallback in between when nothing is found. Databases taken out of
 * the list move to replaced_, so pointers handed out earlier stay valid until ReleaseReplaced.
 */
#include "protostore/records/tessel_root.h"

#include <algorithm>
#include <mutex>

#include "protostore/records/tessel_database.h"

namespace grindle {

TesselRoot& TesselRoot::Default() {
    static TesselRoot root;
    return root;
}

// Takes no lock itself; the caller must hold mutex_. Types are matched by address.
TesselDatabase* TesselRoot::Find(const RecordType& type) const {
    for (const auto& database : databases_) {
        if (&database->Type() == &type) return database.get();
    }
    return nullptr;
}

void TesselRoot::Register(std::shared_ptr<TesselDatabase> database, bool replaceExisting) {
    if (!database) return;
    // Done before the database enters the list, so other threads that get it from the root find
    // its indexes complete, and the lock is not held during the work.
    database->BuildIndexes();
    const std::unique_lock lock(mutex_);
    const TesselDatabase* existing = Find(database->Type());
    // Registering the same instance again changes nothing, even without replaceExisting.
    if (existing == database.get()) return;
    if (existing && !replaceExisting) {
        throw Error("Another instance of database " + database->Type().FullName() +
                    " already register in root (You must Unregister first)");
    }
    database->SetRoot(*this);
    // When there is no existing one, this looks for null, which the list never holds, and so ends
    // at end().
    const auto place = std::find_if(databases_.begin(), databases_.end(),
                                    [&](const auto& held) { return held.get() == existing; });
    if (place == databases_.end()) {
        databases_.push_back(std::move(database));
    } else {
        replaced_.push_back(std::exchange(*place, std::move(database)));
    }
}

void TesselRoot::Unregister(const RecordType& type) {
    const std::unique_lock lock(mutex_);
    for (auto place = databases_.begin(); place != databases_.end(); ++place) {
        if (&(*place)->Type() == &type) {
            replaced_.push_back(std::move(*place));
            databases_.erase(place);
            return;
        }
    }
}

TesselDatabase* TesselRoot::GetDb(const RecordType& type) {
    {
        const std::shared_lock lock(mutex_);
        if (TesselDatabase* found = Find(type)) return found;
    }
    // The shared lock is released by now, because the callback may call Register, which locks the
    // same mutex exclusively and would otherwise deadlock.
    if (!LazyLoadCallback) return nullptr;
    LazyLoadCallback(type);
    const std::shared_lock lock(mutex_);
    return Find(type);
}

void TesselRoot::ReleaseReplaced() {
    // Declared before the lock, so it is destroyed after it: the databases are freed once the
    // mutex is open again.
    std::vector<std::shared_ptr<TesselDatabase>> freed;
    const std::unique_lock lock(mutex_);
    freed.swap(replaced_);
}

const TesselDatabase& TesselItem::GetDb(const RecordType& type) const {
    if (const TesselDatabase* found = root_->GetDb(type)) return *found;
    throw NoTableException("Database '" + type.FullName() +
                           "' not found in TesselRoot, ensure database is registered to root for " +
                           Type().FullName());
}

}  // namespace grindle
