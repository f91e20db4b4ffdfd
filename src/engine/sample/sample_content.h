#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/animation/animator_controller.h"
#include "engine/prototypes/prototypes.h"

namespace grindle {

// The prototypes of the content folder, with the few components that only samples have.
class SampleContent {
  public:
    explicit SampleContent(std::filesystem::path folder);

    // Throws when there is no such prototype.
    const SceneObject& Find(std::string_view id);
    // How heroes move.
    const std::shared_ptr<const AnimatorController>& Moves() const { return moves_; }

  private:
    std::optional<std::string_view> ReadPrototype(std::string_view id);

    std::filesystem::path folder_;
    std::map<std::string, std::string, std::less<>> texts_;
    std::shared_ptr<const AnimatorController> moves_;
    Prototypes prototypes_;
};

}  // namespace grindle
