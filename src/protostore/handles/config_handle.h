#pragma once

#include <filesystem>
#include <mutex>

#include "foundation/platform/resource_store.h"
#include "foundation/signals/signal.h"
#include "protostore/records/tessel_database.h"

namespace grindle {

// The places that all config handles of a program share.
struct ConfigPlaces {
    TesselRoot& root;       // of the current databases
    TesselRoot& bakedRoot;  // of the copies that are packaged with the program
    const ResourceStore& resources;
    std::filesystem::path dataFolder;  // keeps what was downloaded; nothing does when it is empty
};

// Owns one configuration database. It is loaded on first use: from what was downloaded last, else
// from the copy that is packaged with the program, else it is empty. The first look may come from
// any thread, changes are for the main thread.
class ConfigHandleBase {
  public:
    ConfigHandleBase(const ConfigHandleBase&) = delete;
    ConfigHandleBase& operator=(const ConfigHandleBase&) = delete;
    virtual ~ConfigHandleBase() = default;

    std::string Name() const { return std::string(type_.name); }
    std::string Version() { return Current().GetVersion(); }
    virtual std::string PreferredVariant() const { return {}; }

    // Makes downloaded bytes the current database. Throws when they are none, and changes nothing.
    void Set(std::span<const uint8_t> bytes);
    // Keeps the bytes for the next start. What goes wrong is logged.
    void Save(std::span<const uint8_t> bytes);
    void DeleteCached();
    // Forgets the current database; the next use loads it again.
    void Reload() { Replace(nullptr); }
    // Called when a database was replaced that this one's records name: a copy takes the place of
    // this one, and looks them up again.
    void LookUpAgain();

    // MD5 of the bytes that were read, set or saved last; empty when that failed or never happened.
    const std::string& CachedChecksum() const { return cachedChecksum_; }
    const std::string& BakedChecksum() const { return bakedChecksum_; }

    // Dispatched for each new database, also after the first look, on that look's thread.
    Signal<> ConfigChanged;

  protected:
    using Database = std::shared_ptr<TesselDatabase>;

    ConfigHandleBase(const RecordType& type, ConfigPlaces places)
        : type_(type), places_(std::move(places)) {}

    const TesselDatabase& Current();
    const TesselDatabase& Baked();
    void Replace(Database database);

    // Fills in what the records hold but no file does. Called before anybody else sees the
    // database.
    virtual void Complete(TesselDatabase&) const {}
    // For what is derived from the database: called with each new one, before ConfigChanged.
    virtual void OnReplaced() {}
    // Throws for a download that the program cannot work with, however well it reads.
    virtual void CheckUsable(const TesselDatabase&) const {}
    // Whether the download on the disk is too old to be used.
    virtual bool IsCacheExpired() const { return false; }
    // Where the download is kept; empty for a database that is not.
    virtual std::filesystem::path GetCachePath() const;

  private:
    Database Load();
    Database LoadCache();
    Database ReadPackaged(TesselRoot& root);
    Database Parse(std::span<const uint8_t> bytes, TesselRoot& root) const;

    const RecordType& type_;
    const ConfigPlaces places_;
    std::recursive_mutex mutex_;  // recursive, because loading may lead to another look
    Database data_;
    Database baked_;
    std::string cachedChecksum_;
    std::string bakedChecksum_;
};

template <class T>
class ConfigHandle : public ConfigHandleBase {
  public:
    explicit ConfigHandle(ConfigPlaces places) : ConfigHandleBase(T::kType, std::move(places)) {}

    const T& Data() { return static_cast<const T&>(Current()); }
    const T& BakedConfig() { return static_cast<const T&>(Baked()); }

    using ConfigHandleBase::Set;
    void Set(std::shared_ptr<T> database) {
        if (database) Complete(*database);
        Replace(std::move(database));
    }
};

}  // namespace grindle
