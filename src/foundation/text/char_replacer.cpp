/*
 * Fills placeholders from values that lie one behind the other in a single buffer. Start appends a
 * key and notes where it begins and ends; the value must be written right after it. Both forms of
 * WriteReplaced share Fill and differ only in how they look up a key.
 */
#include "foundation/text/char_replacer.h"

#include "foundation/core/errors.h"
#include "foundation/text/time_text.h"

namespace grindle {
namespace {

// Checked before adding, so 51 bindings fit and the next one throws.
constexpr size_t kMostBindings = 51;

template <class Find>
CharArray& Fill(CharArray& target, std::string_view text, DelimiterType delimiters, Find find) {
    // In the order of DelimiterType, whose value is the index.
    static constexpr char kDelimiters[][2] = {{'[', ']'}, {'{', '}'}, {'(', ')'}, {'<', '>'}};
    const auto [open, close] = kDelimiters[static_cast<size_t>(delimiters)];
    // Text before this place is written already. The text must not be a view of the target, which
    // may move as it grows.
    size_t copied = 0;
    size_t end = 0;
    while (true) {
        size_t start = text.find(open, end);
        end = text.find(close, start);
        if (end == std::string_view::npos) break;
        // Goes back to the innermost opening: in "[a [name]" the key is "name", and "[a " is
        // copied as plain text.
        start = text.rfind(open, end);
        const std::optional<std::string_view> value = find(text.substr(start + 1, end - start - 1));
        ++end;
        // An unknown key leaves copied where it was, so its placeholder goes out unchanged with
        // the next stretch.
        if (!value) continue;
        target.Write(text.substr(copied, start - copied)).Write(*value);
        copied = end;
    }
    return target.Write(text.substr(copied));
}

}  // namespace

CharReplacer& CharReplacer::CleanShared() {
    static thread_local CharReplacer shared;
    shared.Clear();
    return shared;
}

void CharReplacer::Start(std::string_view key) {
    if (bindings_.size() == kMostBindings) {
        throw Error("There are over 50 bindings. Are you not clearing them after each use?");
    }
    const size_t start = texts_.Length();
    texts_.Write(key);
    // Offsets rather than views, because the buffer may move when it grows.
    bindings_.push_back({start, texts_.Length()});
}

CharReplacer& CharReplacer::Bind(std::string_view key, std::chrono::milliseconds time,
                                 std::optional<std::string_view> fallback, bool cutoffSeconds) {
    Start(key);
    WriteLoc(texts_, time, fallback, cutoffSeconds);
    return *this;
}

void CharReplacer::Clear() {
    bindings_.clear();
    texts_.Clear();
}

std::optional<std::string_view> CharReplacer::Find(std::string_view key) const {
    const std::string_view texts = texts_.View();
    size_t end = texts.size();
    // Backwards, so that the latest binding wins and the end of a value is known from the key
    // behind it. After a=1 and b=23 the buffer is "a1b23"; looking for "a" passes "b", sets the
    // end to 2 and returns "1". That view holds only until the next Bind or Clear.
    for (auto binding = bindings_.rbegin(); binding != bindings_.rend(); ++binding) {
        if (texts.substr(binding->key, binding->value - binding->key) == key) {
            return texts.substr(binding->value, end - binding->value);
        }
        end = binding->key;
    }
    return std::nullopt;
}

CharArray& WriteReplaced(CharArray& target, std::string_view text, const CharReplacer& replacements,
                         DelimiterType delimiters) {
    return Fill(target, text, delimiters,
                [&](std::string_view key) { return replacements.Find(key); });
}

CharArray& WriteReplaced(CharArray& target, std::string_view text, const Replacements& replacements,
                         DelimiterType delimiters) {
    return Fill(target, text, delimiters,
                [&](std::string_view key) -> std::optional<std::string_view> {
                    const auto found = replacements.find(key);
                    if (found == replacements.end()) return std::nullopt;
                    return found->second;
                });
}

}  // namespace grindle
