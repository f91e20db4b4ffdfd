#include <gtest/gtest.h>

#include <filesystem>
#include <map>

#include "devtools/samples/sample_scenes.h"
#include "engine/animation/animator.h"
#include "engine/objects/shown_value.h"
#include "engine/prototypes/prototypes.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/layout/layout_group.h"
#include "foundation/platform/packed_resources.h"
#include "match/match_components.h"
#include "menus/menu_components.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

// Parts of a screen that the engine could not place, for want of a UiRect. The whole may get its
// place from who extends it.
template <class Part>
std::string FindWithoutRect(const SceneObject& prototype) {
    std::string places;
    std::vector<Part*> parts;
    prototype.FindAll(parts, SceneObject::Search::All);
    for (const Part* part : parts) {
        const SceneObject& object = part->Object();
        if (&object == &prototype || object.Get<UiRect>()) continue;
        places += GetHierarchicalPath(object) + " ";
    }
    return places;
}

// Toggles that components listen to, and whether any prototype has them: "MainProfilePanel.music".
using KnownToggles = std::map<std::string, bool>;

void CollectToggles(const SceneObject& prototype, KnownToggles& toggles) {
    std::vector<Component*> components;
    prototype.FindAll(components, SceneObject::Search::All);
    for (Component* component : components) {
        for (const auto& field : component->Class().fields) {
            if (field.type->part != &kComponentClass<Toggle>) continue;
            ShownValue shown;
            field.type->show(field.address(*component), shown);
            toggles[std::string(field.declaredBy) + "." + std::string(field.name)] |=
                !shown.objects.empty();
        }
    }
}

TEST(Prototypes, AllOfTheGameLoad) {
    KnownToggles toggles;
    const PackedResources resources;
    Prototypes prototypes(resources);
    RegisterMatchComponents(prototypes);
    RegisterMenuComponents(prototypes);
    RegisterSampleComponents(prototypes);
    const std::filesystem::path folder = "content/prototypes";
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() != ".json") continue;  // films lie here, too
        const auto id = std::filesystem::relative(file.path(), folder).replace_extension();
        if (*id.begin() == "sample") continue;
        const SceneObject* prototype = nullptr;
        EXPECT_NO_THROW(prototype = prototypes.Find(id.string())) << id;
        ASSERT_TRUE(prototype) << id;
        std::vector<Animator*> animators;
        prototype->FindAll(animators, SceneObject::Search::All);
        for (const Animator* animator : animators) EXPECT_TRUE(animator->controller) << id;
        EXPECT_EQ(FindWithoutRect<LayoutGroup>(*prototype), "") << "need a UiRect in " << id;
        EXPECT_EQ(FindWithoutRect<Graphic>(*prototype), "") << "need a UiRect in " << id;
        CollectToggles(*prototype, toggles);
    }
    for (const auto& [toggle, isThere] : toggles) {
        EXPECT_TRUE(isThere) << toggle << " is set by no prototype, so nobody can switch it";
    }
}

}  // namespace
}  // namespace grindle
