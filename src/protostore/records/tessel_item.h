#pragma once

#include <atomic>
#include <vector>

#include "protostore/records/proto_item.h"
#include "protostore/records/tessel_root.h"

namespace grindle {

// A record that belongs to a root, through which it finds the records that it names by id.
struct TesselItem : ProtoItem {
    TesselItem() = default;

    TesselRoot& Root() const { return *root_; }
    void SetRoot(TesselRoot& root) final { root_ = &root; }

    // The database of that type, loaded if need be; throws NoTableException when there is none.
    template <class Database>
    const Database& GetDb() const {
        return static_cast<const Database&>(GetDb(Database::kType));
    }

  private:
    const TesselDatabase& GetDb(const RecordType& type) const;

    TesselRoot* root_ = &TesselRoot::Default();
};

// The record that an id field names. Looked up on first use and remembered; a lookup that finds
// nothing is tried again. Two threads may look at once. A copy of the record starts afresh.
template <class T>
class Reference {
  public:
    Reference() = default;
    Reference(const Reference&) {}
    Reference& operator=(const Reference&) {
        Set(nullptr);
        return *this;
    }

    const T* Found() const { return record_.load(std::memory_order_acquire); }
    void Set(const T* record) const { record_.store(record, std::memory_order_release); }

  private:
    mutable std::atomic<const T*> record_{nullptr};
};

// The records that a list of ids names; ids that name nothing give null elements.
template <class T>
class ReferenceList {
  public:
    using Records = std::vector<const T*>;

    ReferenceList() = default;
    ReferenceList(const ReferenceList&) {}
    ReferenceList& operator=(const ReferenceList&) {
        delete records_.exchange(nullptr);
        return *this;
    }
    ~ReferenceList() { delete records_.load(); }

    const Records* Found() const { return records_.load(std::memory_order_acquire); }
    // Two threads may find the records at the same time; the first one's list stays.
    const Records& Keep(Records found) const {
        auto* made = new Records(std::move(found));
        const Records* kept = nullptr;
        if (records_.compare_exchange_strong(kept, made, std::memory_order_acq_rel)) return *made;
        delete made;
        return *kept;
    }

  private:
    mutable std::atomic<const Records*> records_{nullptr};
};

}  // namespace grindle
