/*
 * Builds objects from JSON prototypes and checks the meshes that their text describes. The texts
 * pass through MemoryResources and Prototypes, an Engine instantiates them, and the renderer on
 * each new object is asked for its bounds, bone names, vertex colours and bone links.
 */
#include "engine/render/mesh/authored_mesh.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/render/stage/stage_components.h"
#include "support/memory_resources.h"

namespace grindle {
namespace {

// The arm's box reaches from x 1.5 to 2.5 and its mirrored copy from -2.5 to -1.5. The hat is
// repeated at heights 3 and 5, so its top is 5.5.
constexpr const char* kDoll = R"({
    "SkinnedMeshRenderer": {"mesh": {
        "arms": [{"bone": "arm_r", "mirror": true, "box": 1, "at": [2, 0, 0]}],
        "hat": [{"paint": "#FF0000", "box": 1, "at": [0, 3, 0], "repeat": [1, 2, 1], "step": [0, 2, 0]}]
    }},
    "children": {"arm_l": {"position": [-1, 0, 0]}, "arm_r": {"position": [1, 0, 0]}}
})";
// Null takes the inherited group away; the arms stay, so the top falls to 0.5.
constexpr const char* kBald = R"({
    "extends": "doll", "SkinnedMeshRenderer": {"mesh": {"hat": null}}
})";

TEST(AuthoredMesh, IsMadeOfGroupsThatOthersMayTakeAway) {
    MemoryResources resources;
    resources.texts = {{"Managed/doll", kDoll}, {"Managed/bald", kBald}};
    Prototypes prototypes(resources);
    RegisterStageComponents(prototypes);
    Engine engine;
    const auto create = [&](std::string_view id) -> SkinnedMeshRenderer& {
        return *engine.Instantiate(*prototypes.Find(id)).Get<SkinnedMeshRenderer>();
    };

    SkinnedMeshRenderer& doll = create("doll");
    EXPECT_EQ(doll.mesh->Min(), glm::vec3(-2.5f, -0.5f, -0.5f));
    EXPECT_EQ(doll.mesh->Max(), glm::vec3(2.5f, 5.5f, 0.5f));
    EXPECT_EQ(create("bald").mesh->Max().y, 0.5f);
    EXPECT_EQ(create("doll").mesh, doll.mesh) << "copies share it";

    EXPECT_EQ(doll.mesh->Bones(), (std::vector<std::string>{"arm_r", "arm_l", ""}));
    for (const MeshVertex& vertex : doll.mesh->Vertices()) {
        // Arms begin at 1.5 and the hat ends at 0.5, so x = 1 parts them.
        const uint32_t bone = vertex.position.x > 1 ? 0 : vertex.position.x < -1 ? 1 : 2;
        EXPECT_EQ(vertex.bone, bone);
        EXPECT_EQ(vertex.colour.a, vertex.position.y < 1 ? 0 : 255) << "painted or the material's";
    }
    ASSERT_EQ(doll.bones.size(), 3u);
    EXPECT_EQ(doll.bones[0].object, doll.Object().FindInChildren("arm_r"));
    // A group without a bone has an empty name and follows the object itself.
    EXPECT_EQ(doll.bones[2].object, &doll.Object());
}

}  // namespace
}  // namespace grindle
