#include <gtest/gtest.h>

#include <filesystem>

#include "devtools/samples/sample_scenes.h"
#include "engine/animation/animator.h"
#include "engine/prototypes/prototypes.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/layout/layout_group.h"
#include "foundation/platform/packed_resources.h"
#include "match/match_components.h"
#include "menus/menu_components.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

// Parts of a screen that the engine could not place. The whole may get its place from who extends
// it.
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

TEST(Prototypes, AllOfTheGameLoad) {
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
    }
}

}  // namespace
}  // namespace grindle
