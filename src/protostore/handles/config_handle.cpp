/*
 * Loads a configuration database on first use and swaps in newer ones later. A first look goes
 * through Load, which prefers the kept download to the packaged copy, and Replace then registers
 * the result with the root before it tells the subclass and the listeners. Downloaded bytes reach
 * Replace by way of Set, while Save puts them on the disk in a separate step. The current and the
 * packaged database are both assigned under one recursive mutex.
 */
#include "protostore/handles/config_handle.h"

#include "foundation/bytes/digest.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/stack_trace.h"

namespace grindle {

const TesselDatabase& ConfigHandleBase::Current() {
    const std::lock_guard lock(mutex_);
    if (!data_) Replace(Load());
    return *data_;
}

const TesselDatabase& ConfigHandleBase::Baked() {
    const std::lock_guard lock(mutex_);
    if (!baked_) {
        baked_ = ReadPackaged(places_.bakedRoot);
        places_.bakedRoot.Register(baked_, true);
    }
    return *baked_;
}

void ConfigHandleBase::Replace(Database database) {
    const std::lock_guard lock(mutex_);
    // Stored before OnReplaced and ConfigChanged run, so that a listener asking for Current gets
    // the new database instead of starting another load.
    data_ = std::move(database);
    // A null database, as Reload passes, only clears the current one; nothing is announced until
    // the next look has loaded.
    if (!data_) return;
    places_.root.Register(data_, true);
    OnReplaced();
    ConfigChanged.Dispatch();
}

void ConfigHandleBase::Set(std::span<const uint8_t> bytes) {
    Database database = Parse(bytes, places_.root);
    // Parsing and checking come before the assignments, so a throw leaves the current database and
    // its checksum as they were.
    CheckUsable(*database);
    cachedChecksum_ = Md5Text(bytes);
    Replace(std::move(database));
}

void ConfigHandleBase::LookUpAgain() {
    const std::lock_guard lock(mutex_);
    if (data_) Replace(Parse(data_->ToBytes(), places_.root));
}

void ConfigHandleBase::Save(std::span<const uint8_t> bytes) {
    // Cleared first, so that a failed write does not leave the checksum of earlier bytes behind.
    cachedChecksum_.clear();
    const std::filesystem::path path = GetCachePath();
    if (path.empty()) return;
    try {
        WriteFileSafely(path, bytes);
        cachedChecksum_ = Md5Text(bytes);
    } catch (const std::exception& error) {
        Logger::WarnCh("config", "Error saving to " + path.string() + "\n" + error.what());
    }
}

void ConfigHandleBase::DeleteCached() {
    // With an error code, remove does not throw for a failure on the disk, and a file that is not
    // there counts as no error.
    std::error_code error;
    std::filesystem::remove(GetCachePath(), error);
    if (error) Logger::WarnCh("config", "DeleteCache error: " + error.message());
}

std::filesystem::path ConfigHandleBase::GetCachePath() const {
    if (places_.dataFolder.empty()) return {};
    return places_.dataFolder / (Name() + ".bytes");
}

ConfigHandleBase::Database ConfigHandleBase::Load() {
    // Collects the log text: for a handle named Shop it ends as "Shop -cached", "Shop -baked" or
    // "Shop -expired -baked".
    std::string how = Name();
    Database loaded;
    if (IsCacheExpired()) {
        Logger::DebugCh("config", Name() + ": CacheExpired, gonna try delete...");
        DeleteCached();
        how += " -expired";
    } else {
        loaded = LoadCache();
    }
    how += loaded ? " -cached" : " -baked";
    if (!loaded) loaded = ReadPackaged(places_.root);
    Logger::DebugCh("config", "Loaded " + how + " v" + loaded->GetVersion(), CallStack());
    return loaded;
}

ConfigHandleBase::Database ConfigHandleBase::LoadCache() {
    cachedChecksum_.clear();
    const std::filesystem::path path = GetCachePath();
    if (path.empty()) return nullptr;
    try {
        const auto bytes = ReadWholeFile(path);
        if (!bytes || bytes->empty()) return nullptr;
        Database cached = Parse(*bytes, places_.root);
        CheckUsable(*cached);
        // Set only after parsing and checking, so a rejected file leaves the checksum empty.
        cachedChecksum_ = Md5Text(*bytes);
        return cached;
    } catch (const std::exception& error) {
        // An unreadable download stays until the next one: perhaps the disk is only busy.
        Logger::WarnCh("config", error);
        return nullptr;
    }
}

// Reads the packaged database into a root: what is used beside newer data looks into that one.
ConfigHandleBase::Database ConfigHandleBase::ReadPackaged(TesselRoot& root) {
    try {
        if (const auto bytes = places_.resources.Read(Name())) {
            Database packaged = Parse(*bytes, root);
            bakedChecksum_ = Md5Text(*bytes);
            return packaged;
        }
    } catch (const std::exception& error) {
        Logger::WarnCh("config", error);
    }
    // Reached when the packaged bytes are absent or did not parse; parsing no bytes at all gives
    // an empty database instead.
    return Parse({}, root);
}

ConfigHandleBase::Database ConfigHandleBase::Parse(std::span<const uint8_t> bytes,
                                                   TesselRoot& root) const {
    Database database(static_cast<TesselDatabase*>(FromBytes(bytes, type_, &root).Release()));
    Complete(*database);
    return database;
}

}  // namespace grindle
