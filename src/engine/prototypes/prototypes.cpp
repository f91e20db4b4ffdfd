#include "engine/prototypes/prototypes.h"

#include "engine/prototypes/extend.h"
#include "engine/prototypes/prototype_reader.h"
#include "foundation/core/errors.h"

namespace grindle {

SceneObject* Prototypes::Find(std::string_view id) {
    const auto known = prototypes_.find(id);
    if (known != prototypes_.end()) return known->second.get();
    if (!source_(id)) return nullptr;

    const rapidjson::Document text = ReadExtended(
        [this](std::string_view wanted) {
            const auto found = source_(wanted);
            if (!found) throw Error("There is no prototype " + std::string(wanted) + ".");
            return *found;
        },
        id);
    PrototypeReader reader(*this, id);
    const auto made = prototypes_.emplace(id, reader.Build(id.substr(id.rfind('/') + 1), text));
    try {
        // It is listed by now, should other prototypes refer back to it.
        reader.ReadFields();
    } catch (...) {
        prototypes_.erase(made.first);
        throw;
    }
    return made.first->second.get();
}

}  // namespace grindle
