#include "engine/sample/sample_content.h"

#include <utility>

#include "engine/animation/animator.h"
#include "engine/render/stage/stage_components.h"
#include "engine/sample/sample_components.h"
#include "foundation/files/write_file_safely.h"

namespace grindle {
namespace {

std::optional<std::string> ReadText(const std::filesystem::path& path) {
    const std::optional<std::vector<uint8_t>> bytes = ReadWholeFile(path);
    if (!bytes) return std::nullopt;
    return std::string(bytes->begin(), bytes->end());
}

}  // namespace

SampleContent::SampleContent(std::filesystem::path folder)
    : folder_(std::move(folder)),
      moves_(std::make_shared<AnimatorController>(
          ReadText(folder_ / "animations/hero.json").value_or(""))),
      prototypes_([this](std::string_view id) { return ReadPrototype(id); }) {
    RegisterStageComponents(prototypes_);
    prototypes_.Register<Animator, Spin, SideMark, AimCone>();
}

std::optional<std::string_view> SampleContent::ReadPrototype(std::string_view id) {
    const auto known = texts_.find(id);
    if (known != texts_.end()) return known->second;
    std::optional<std::string> text =
        ReadText(folder_ / "prototypes" / (std::string(id) + ".json"));
    if (!text) return std::nullopt;
    return texts_.emplace(id, std::move(*text)).first->second;
}

const SceneObject& SampleContent::Find(std::string_view id) {
    const SceneObject* found = prototypes_.Find(id);
    if (!found) throw Error("There is no prototype " + std::string(id) + ".");
    return *found;
}

}  // namespace grindle
