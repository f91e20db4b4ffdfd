#pragma once

#include <functional>
#include <memory>
#include <shared_mutex>
#include <vector>

#include "foundation/core/errors.h"
#include "protostore/records/record_type.h"

namespace grindle {

struct TesselDatabase;

// A record asked for a database that its root does not have.
class NoTableException : public Error {
  public:
    using Error::Error;
};

// The databases that records find each other through, one of each type. Registered databases do not
// change, and a replaced one is kept, because records and running matches still point into it.
class TesselRoot {
  public:
    // The root of records that were made without one.
    static TesselRoot& Default();

    void Register(std::shared_ptr<TesselDatabase> database, bool replaceExisting);
    void Unregister(const RecordType& type);
    // The database of a type, or null when LazyLoadCallback does not bring one either.
    TesselDatabase* GetDb(const RecordType& type);

    // Called with the type of a missing database; may register one.
    std::function<void(const RecordType&)> LazyLoadCallback;

    // Frees the databases that were replaced. Only when the login session has ended and nothing
    // refers to their records.
    void ReleaseReplaced();

  private:
    TesselDatabase* Find(const RecordType& type) const;

    mutable std::shared_mutex mutex_;
    std::vector<std::shared_ptr<TesselDatabase>> databases_;
    std::vector<std::shared_ptr<TesselDatabase>> replaced_;
};

}  // namespace grindle
