/*
 * Loads a record from the first source that has it: bytes that could not be written earlier, then
 * the file, then the packaged resource. A file that cannot be understood is set aside and gives an
 * empty box, without a look at the packaged one.
 */
#include "meta/profile/proto_save_load.h"

#include "foundation/core/errors.h"
#include "foundation/files/set_aside.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/logging/logger.h"

namespace grindle {

std::filesystem::path AnyProtoSaveLoad::PathOf(const std::string& name) const {
    return folder_ / (name + ".bytes");
}

AnyBox AnyProtoSaveLoad::Load(const std::string& name, const RecordType& type,
                              std::filesystem::path& oldFile) const {
    if (const auto newer = unwritten_.find(name); newer != unwritten_.end()) {
        return FromBytes(newer->second, type);
    }
    // This stands outside the try, so an error in reading reaches the caller and the file is not
    // taken for a damaged one.
    const auto bytes = folder_.empty() ? std::nullopt : ReadWholeFile(PathOf(name));
    if (!bytes) return LoadPackaged(name, type);
    AnyBox record;
    Bytes understood;
    try {
        record = FromBytes(*bytes, type);
        // Writing the record out again shows what was lost in reading: fields that this program
        // does not know make the bytes differ.
        understood = record.Item()->ToBytes();
        if (understood.empty()) throw Error("It holds nothing.");
    } catch (const Error& error) {
        oldFile = SetAside(PathOf(name));
        Logger::Warn("Error loading", name, ":", error, "It is kept as", oldFile.string());
        return {};
    }
    if (understood != *bytes) {
        // The record is still used. The copy keeps what the next Save would drop.
        oldFile = CopyAside(PathOf(name));
        Logger::Warn("Not all of", name, "was understood. It is kept as", oldFile.string());
    }
    Logger::Info("LOADED from", name, bytes->size(), "bytes.");
    return record;
}

AnyBox AnyProtoSaveLoad::LoadPackaged(const std::string& name, const RecordType& type) const {
    const auto bytes = resources_.Read(resPathPrefix_ + name);
    if (!bytes) return {};
    try {
        return FromBytes(*bytes, type);
    } catch (const Error& error) {
        Logger::Warn("Error loading the packaged", name, ":", error);
        return {};
    }
}

void AnyProtoSaveLoad::Save(const ProtoItem& record, const std::string& name) {
    if (folder_.empty()) return;
    Bytes bytes = record.ToBytes();
    try {
        WriteFileSafely(PathOf(name), bytes);
    } catch (const FileError&) {
        // Load prefers these bytes to the older file until a later Save succeeds and erases them.
        unwritten_[name] = std::move(bytes);
        throw;
    }
    unwritten_.erase(name);
    Logger::Info("SAVED @", PathOf(name).string(), bytes.size(), "bytes.");
}

}  // namespace grindle
