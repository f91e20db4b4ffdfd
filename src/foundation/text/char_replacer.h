#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/char_array.h"

namespace grindle {

enum class DelimiterType { SquareBracket, CurlyBracket, RoundBracket, AngleBracket };

// Values for the placeholders of a text that is filled again in every frame:
//
//     CharReplacer::CleanShared().Bind("minute", 3).Bind("name", hero.name)
//
// A value is written as CharArray::Write writes it, at once, so nothing has to outlive the call. Of
// two with the same key the later one counts.
class CharReplacer {
  public:
    // The calling thread's own replacer, without bindings.
    static CharReplacer& CleanShared();

    template <class... Value>
    requires requires(CharArray& texts, const Value&... value) { texts.Write(value...); }
    CharReplacer& Bind(std::string_view key, const Value&... value) {
        Start(key);
        texts_.Write(value...);
        return *this;
    }
    // A stretch of time as WriteLoc writes it.
    CharReplacer& Bind(std::string_view key, std::chrono::milliseconds time,
                       std::optional<std::string_view> fallback = {}, bool cutoffSeconds = false);
    void Clear();

    std::optional<std::string_view> Find(std::string_view key) const;

  private:
    struct Binding {
        size_t key;
        size_t value;
    };
    void Start(std::string_view key);

    std::vector<Binding> bindings_;
    CharArray texts_;  // key, value, key, value...
};

using Replacements = std::map<std::string, std::string, std::less<>>;

// Appends the text with each bound placeholder replaced, which is the key between the innermost
// pair of delimiters. Everything else is copied as it stands.
CharArray& WriteReplaced(CharArray& target, std::string_view text, const CharReplacer& replacements,
                         DelimiterType delimiters = DelimiterType::SquareBracket);
CharArray& WriteReplaced(CharArray& target, std::string_view text, const Replacements& replacements,
                         DelimiterType delimiters = DelimiterType::SquareBracket);

}  // namespace grindle
