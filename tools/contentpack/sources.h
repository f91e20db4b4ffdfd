#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "foundation/core/errors.h"
#include "protostore/json/tessel_json.h"
#include "protostore/records/tessel_database.h"

namespace grindle {

// A database in JSON, cut into files by subject, and which file each record is from.
class Sources {
  public:
    explicit Sources(const std::filesystem::path& folder);

    template <class Database>
    std::shared_ptr<Database> Read() {
        auto whole = std::make_shared<Database>();
        for (const auto& [name, text] : texts_) {
            try {
                Add(*whole, *TesselJson::Deserialize<Database>(text, TesselJson::Unknown::Refuse),
                    name);
            } catch (const Error& error) {
                throw Error(name + ": " + error.what());
            }
        }
        return whole;
    }

    // A fault with the file of its record in front: "heroes/odo.json: AbilityTemplate thorn.output
    // names...".
    std::string WithFile(const std::string& fault) const;

  private:
    void Add(TesselDatabase& whole, const TesselDatabase& part, const std::string& file);

    std::map<std::string, std::string> texts_;  // by file
    std::map<std::string, std::string> files_;  // by place
};

std::string ReadText(const std::filesystem::path& file);

}  // namespace grindle
