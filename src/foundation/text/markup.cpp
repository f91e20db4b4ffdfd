/*
 * Doubles each "<", so that "a<b" becomes "a<<b"; other characters stay.
 */
#include "foundation/text/markup.h"

namespace grindle {

std::string EscapeMarkup(std::string_view text) {
    std::string escaped;
    for (const char character : text) escaped.append(character == '<' ? 2 : 1, character);
    return escaped;
}

}  // namespace grindle
