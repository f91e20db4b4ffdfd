#include "engine/sample/sample_content.h"

#include "engine/animation/animator.h"
#include "engine/render/stage/side_mark.h"
#include "engine/render/stage/stage_components.h"
#include "engine/sample/sample_components.h"
#include "engine/ui/ui_components.h"
#include "foundation/core/errors.h"

namespace grindle {

namespace {

std::string TextOf(const ResourceStore& resources, std::string_view key) {
    const auto bytes = resources.Read(key);
    if (!bytes) throw Error("There is no resource " + std::string(key) + ".");
    return std::string(bytes->begin(), bytes->end());
}

}  // namespace

SampleContent::SampleContent(const ResourceStore& resources)
    : moves_(std::make_shared<AnimatorController>(TextOf(resources, "animations/hero"))),
      icons_(TextOf(resources, "icons/icons")),
      prototypes_(resources) {
    RegisterStageComponents(prototypes_);
    RegisterUiComponents(prototypes_);
    prototypes_.Register<Animator, Spin, SideMark, AimCone, Follow>();
}

const SceneObject& SampleContent::Find(std::string_view id) {
    const SceneObject* found = prototypes_.Find(id);
    if (!found) throw Error("There is no prototype " + std::string(id) + ".");
    return *found;
}

}  // namespace grindle
