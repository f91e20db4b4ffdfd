#include "worldview/authoring/switchable_modules.h"

#include <array>

#include "foundation/logging/logger.h"

namespace grindle {

void SwitchableModuleSet::Verify() const {
    constexpr size_t kCount = static_cast<size_t>(ModuleID::Pit02) + 1;
    std::array<bool, kCount> has{};
    for (size_t i = 0; i < switchableModule.size(); ++i) {
        if (!switchableModule[i]) continue;
        if (const auto* module = switchableModule[i]->Get<SwitchableModule>()) {
            has[static_cast<size_t>(module->moduleId)] = true;
        } else {
            Logger::Log("set entry does not contain a switchable module component: " +
                        std::to_string(i));
        }
    }
    bool isComplete = true;
    for (size_t i = 0; i < kCount; ++i) {
        if (has[i]) continue;
        isComplete = false;
        Logger::Log("Module Set is incomplete: missing: " +
                    std::string(NameOf(static_cast<ModuleID>(i))));
    }
    if (isComplete) Logger::Log("Module Set appears to be complete");
}

}  // namespace grindle
