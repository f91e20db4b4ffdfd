/*
 * Lets a test write a UI as JSON: the text is stored as a resource, found as a prototype and
 * instantiated under the root UI.
 */
#pragma once

#include "engine/prototypes/prototypes.h"
#include "engine/ui/ui_components.h"
#include "support/memory_resources.h"
#include "uikit/root_fixture.h"
#include "uikit/uikit_components.h"

namespace grindle {

// Shows what a test writes as prototypes do.
class PrototypeUiTest : public RootUiTest, public Live {
  protected:
    PrototypeUiTest() {
        RegisterUiComponents(prototypes);
        RegisterUiKitComponents(prototypes);
    }
    SceneObject& Show(const std::string& json) {
        // The number of stored texts makes each id new, so one test can show several trees.
        const std::string id = "shown" + std::to_string(resources.texts.size());
        resources.texts["Managed/" + id] = json;
        return engine.Instantiate(*prototypes.Find(id), &top);
    }
    template <class T = UiRect>
    static T& Part(const SceneObject& object, std::string_view name) {
        // The named child and its component must exist, as neither is checked.
        return *object.FindInChildren(name)->Get<T>();
    }

    MemoryResources resources;
    Prototypes prototypes{resources};
};

}  // namespace grindle
