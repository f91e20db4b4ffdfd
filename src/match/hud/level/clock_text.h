#pragma once

#include <string>

#include "foundation/text/qz_lang.h"
#include "simulation/level/level_rules.h"

namespace grindle {

// The clock between the scores of two teams. Lessons have none.
inline std::string ClockText(const LevelRules& rules) {
    std::string time = rules.GetTimeForDisplay();
    return time.empty() ? QZLang::Tran("hud-versus") : time;
}

}  // namespace grindle
