#include "meta/profile/proto_save_load.h"

#include "foundation/core/errors.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/clock.h"
#include "foundation/time/time_form.h"

namespace grindle {

std::filesystem::path AnyProtoSaveLoad::PathOf(const std::string& name) const {
    return folder_ / (name + ".bytes");
}

AnyBox AnyProtoSaveLoad::Load(const std::string& name, const RecordType& type) const {
    // The second time because it may have been unreadable for the moment only.
    for (int attempt = 0; attempt < 2; ++attempt) {
        try {
            return Read(name, type);
        } catch (const Error& error) {
            Logger::Warn("Error loading", name, ":", error);
        }
    }
    SetAside(name);
    return {};
}

AnyBox AnyProtoSaveLoad::Read(const std::string& name, const RecordType& type) const {
    auto bytes = folder_.empty() ? std::nullopt : ReadWholeFile(PathOf(name));
    if (!bytes) bytes = resources_.Read(resPathPrefix_ + name);
    if (!bytes) return {};
    AnyBox record = FromBytes(*bytes, type);
    Logger::Info("LOADED from", name, bytes->size(), "bytes.");
    return record;
}

// Whatever takes its place must not destroy it.
void AnyProtoSaveLoad::SetAside(const std::string& name) const {
    const std::string date = UtcText("%Y-%m-%d_%H-%M-%S", SystemClock().UtcNow());
    const std::filesystem::path kept = PathOf(name + "_" + date);
    std::error_code error;
    std::filesystem::rename(PathOf(name), kept, error);
    Logger::Warn("The unreadable file is kept as", kept.string(), error.message());
}

void AnyProtoSaveLoad::Save(const ProtoItem& record, const std::string& name) const {
    if (folder_.empty()) return;
    const Bytes bytes = record.ToBytes();
    WriteFileSafely(PathOf(name), bytes);
    Logger::Info("SAVED @", PathOf(name).string(), bytes.size(), "bytes.");
}

}  // namespace grindle
