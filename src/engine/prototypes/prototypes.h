#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/objects/component_class.h"
#include "engine/objects/scene_object.h"
#include "foundation/platform/resource_store.h"

namespace grindle {

// The object trees that designers write, as templates to make instances of. Each is a text:
//
//     {
//         "extends": "hud/panel",                // starts as this one; what follows changes it
//         "position": [0, 1, 0],                 // also rotation (degrees), scale, layer, active
//         "HealthBar": { "warnBelow": 0.25 },    // a component with its fields
//         "children": {
//             "fill": { "Image": { "colour": "#FF4040" } },
//             "name": { "extends": "hud/label" }
//         }
//     }
//
// A field that refers to another part is given by that part's name or path ("row/icon"), looked for
// first inside the component's object and then outwards; "." is that object itself, "@hud/button"
// the top of another prototype. Where nothing is written, it is the part inside that has the name
// of the field, and for a list the children of that part.
//
// "parts": true gives an object every part that its components have a field for and that nobody
// wrote, so a component alone makes a usable prototype.
class Prototypes {
  public:
    // Where the packaged text of a prototype is found, followed by its id.
    static constexpr std::string_view kFolder = "Managed/";

    explicit Prototypes(const ResourceStore& resources) : resources_(resources) {}

    // Classes of components that the texts may name.
    template <class... T>
    void Register() {
        (classes_.emplace(kComponentClass<T>.name, &kComponentClass<T>), ...);
    }

    // A prototype by its id, or null. One that cannot be read is an Error that says where.
    SceneObject* Find(std::string_view id);

  private:
    friend class PrototypeReader;

    std::optional<std::string> Text(std::string_view id) const;

    const ResourceStore& resources_;
    std::map<std::string_view, const ComponentClass*> classes_;
    std::map<std::string, std::unique_ptr<SceneObject>, std::less<>> prototypes_;
};

}  // namespace grindle
