/*
 * Sorts error messages by fixed pieces of text, either at the beginning or anywhere inside.
 * Capitals and blanks count, and each question is answered on its own, so a message may fit none
 * of them.
 */
#include "app/errors/error_texts.h"

#include <algorithm>
#include <initializer_list>

namespace grindle {
namespace {

using Texts = std::initializer_list<std::string_view>;

bool StartsWithAny(std::string_view message, Texts texts) {
    return std::any_of(texts.begin(), texts.end(),
                       [&](std::string_view text) { return message.starts_with(text); });
}

bool ContainsAny(std::string_view message, Texts texts) {
    return std::any_of(texts.begin(), texts.end(), [&](std::string_view text) {
        return message.find(text) != std::string_view::npos;
    });
}

}  // namespace

bool IsIgnoredError(std::string_view message) {
    return StartsWithAny(message, {"Stale touch detected"}) ||
           ContainsAny(message, {"invalid seek position"});
}

bool IsAppIntegrityError(std::string_view message) {
    // GameConfigHandle::CheckUsable throws "CONFIG NOT LOADED", so the two texts must change
    // together.
    return StartsWithAny(message, {"Inflate Error:"}) ||
           ContainsAny(message, {"CONFIG NOT LOADED"});
}

bool IsWriteError(std::string_view message) {
    return StartsWithAny(
        message, {"IOException", "UnauthorizedAccessException", "Failed to open file at path"});
}

bool IsConnectionError(std::string_view message) {
    // "Cannot send to: lobby" fits, but with other words in front of it the same text does not.
    return StartsWithAny(message, {"Cannot send to: "});
}

}  // namespace grindle
