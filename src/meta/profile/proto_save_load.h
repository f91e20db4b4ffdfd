#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "foundation/platform/resource_store.h"
#include "protostore/records/proto_item.h"

namespace grindle {

// Keeps records in files of their own, by name. What is not there yet may have come with the
// program. What could not be written is kept for as long as the program runs. Without a folder
// nothing is kept.
class AnyProtoSaveLoad {
  public:
    AnyProtoSaveLoad(std::filesystem::path folder, const ResourceStore& resources,
                     std::string resPathPrefix)
        : folder_(std::move(folder)),
          resources_(resources),
          resPathPrefix_(std::move(resPathPrefix)) {}

    std::filesystem::path PathOf(const std::string& name) const;

  protected:
    AnyBox Load(const std::string& name, const RecordType& type,
                std::filesystem::path& oldFile) const;
    void Save(const ProtoItem& record, const std::string& name);

  private:
    AnyBox LoadPackaged(const std::string& name, const RecordType& type) const;

    const std::filesystem::path folder_;
    const ResourceStore& resources_;
    const std::string resPathPrefix_;
    std::map<std::string, Bytes> unwritten_;
};

template <class T>
class ProtoSaveLoad : public AnyProtoSaveLoad {
  public:
    using AnyProtoSaveLoad::AnyProtoSaveLoad;

    // Reads a record; null when there is none. A file that is no such record, or holds more than
    // this program knows, is kept under another name, which `oldFile` then is. Throws a FileError
    // for one that cannot be read now: nothing may replace that.
    Box<T> Load(const std::string& name, std::filesystem::path& oldFile) const {
        return Box<T>(AnyProtoSaveLoad::Load(name, T::kType, oldFile));
    }
    // Writes a record. Throws FileError, and then the old file is untouched.
    void Save(const T& record, const std::string& name) { AnyProtoSaveLoad::Save(record, name); }
};

}  // namespace grindle
