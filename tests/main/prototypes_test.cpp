#include <gtest/gtest.h>

#include <filesystem>

#include "devtools/samples/sample_scenes.h"
#include "engine/animation/animator.h"
#include "engine/prototypes/prototypes.h"
#include "foundation/platform/packed_resources.h"
#include "match/match_components.h"
#include "menus/menu_components.h"

namespace grindle {
namespace {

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
    }
}

}  // namespace
}  // namespace grindle
