#pragma once

#include <string>

#include "foundation/text/qz_lang.h"
#include "simulation/level/level_rules.h"

namespace grindle {

// Between the scores of two teams. Lessons have no clock.
inline std::string ClockText(const LevelRules& rules) {
    std::string time = rules.GetTimeForDisplay();
    return time.empty() ? QZLang::Tran("hud-versus") : time;
}

}  // namespace grindle
