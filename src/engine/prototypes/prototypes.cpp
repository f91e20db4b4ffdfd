#include "engine/prototypes/prototypes.h"

#include "engine/prototypes/extend.h"
#include "engine/prototypes/prototype_reader.h"
#include "foundation/core/errors.h"

namespace grindle {

std::optional<std::string> Prototypes::Text(std::string_view id) const {
    const auto bytes = resources_.Read(std::string(kFolder) + std::string(id));
    if (!bytes) return std::nullopt;
    return std::string(bytes->begin(), bytes->end());
}

SceneObject* Prototypes::Find(std::string_view id) {
    const auto known = prototypes_.find(id);
    if (known != prototypes_.end()) return known->second.get();
    if (!Text(id)) return nullptr;

    const rapidjson::Document text = ReadExtended(
        [this](std::string_view wanted) {
            const auto found = Text(wanted);
            if (!found) throw Error("There is no prototype " + std::string(wanted) + ".");
            return *found;
        },
        id);
    PrototypeReader reader(*this, id);
    const auto made = prototypes_.emplace(id, reader.Build(id.substr(id.rfind('/') + 1), text));
    try {
        // The prototype is listed by now, should others refer back to it.
        reader.ReadFields();
    } catch (...) {
        prototypes_.erase(made.first);
        throw;
    }
    return made.first->second.get();
}

}  // namespace grindle
