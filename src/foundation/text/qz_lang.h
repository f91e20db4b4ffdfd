#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "foundation/text/char_replacer.h"

namespace grindle {

// What to show for a text that has no translation.
using Fallback = std::optional<std::string_view>;

// Knows the texts of the game in the language of the player, for as long as it exists.
class Translator {
  public:
    virtual ~Translator();
    // The text in the player's language, good until the next call on this thread.
    virtual std::string_view Tran(std::string_view id, Fallback fallback) const = 0;
};

// The texts that players see, by id. Until a translator is installed, the fallbacks serve.
// Placeholders such as [hour] are filled in one pass, so whatever a value holds is shown as it is.
class QZLang {
  public:
    static void SetTranslator(const Translator* translator);

    static std::string Tran(std::string_view id, Fallback fallback = {});
    static std::string Tran(std::string_view id, const Replacements& replacements,
                            Fallback fallback = {});
    static std::string ReplaceString(std::string_view text, const Replacements& replacements);
};

// Writes a translated text into a buffer, without allocating.
CharArray& WriteLoc(CharArray& target, std::string_view id, Fallback fallback = {});
CharArray& WriteLoc(CharArray& target, std::string_view id, const CharReplacer& replacements,
                    Fallback fallback = {});

}  // namespace grindle
