/*
 * Removes symbols and outer blanks before the cut, so they use up none of the limit, then trims
 * again.
 */
#include "config/rules/text_limits.h"

#include "foundation/text/character_classes.h"

namespace grindle {

std::string TidyName(std::string_view name) {
    return std::string(Trim(OneLine(Trim(RemoveSymbols(name)), TextLimits::PlayerName)));
}

}  // namespace grindle
