#include "foundation/logging/hide_secrets.h"

#include <algorithm>
#include <string>
#include <string_view>

namespace grindle {
namespace {

constexpr std::string_view kStars = "***";

char ToLower(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
}

// Whether the last word names a secret. Quotes may close it, which JSON inside JSON escapes.
bool EndsWithSecretName(std::string_view text) {
    constexpr std::string_view kNames[] = {"ticket", "token",       "password",
                                           "ruvel",  "authpayload", "lastpayload"};
    text = text.substr(0, text.find_last_not_of(" \t\"'\\") + 1);
    return std::ranges::any_of(kNames, [=](std::string_view name) {
        return text.size() >= name.size() &&
               std::ranges::equal(text.substr(text.size() - name.size()), name, {}, ToLower);
    });
}

struct Range {
    size_t begin;
    size_t end;
};

// The value that begins after the position, without its quotes.
Range FindValue(std::string_view text, size_t position) {
    const auto skip = [&](std::string_view characters) {
        position = std::min(text.find_first_not_of(characters, position), text.size());
    };
    skip(" \t");
    const size_t before = position;
    skip("\\");
    const bool escaped = position > before;
    const char quote = position < text.size() ? text[position] : ' ';
    if (quote != '"' && quote != '\'') {
        return {position,
                std::min(text.find_first_of(" \t\r\n\"',;&<>()[]{}", position), text.size())};
    }
    const size_t begin = ++position;
    while (position < text.size() && text[position] != quote) {
        position += text[position] == '\\' && !escaped ? 2 : 1;
    }
    size_t end = std::min(position, text.size());
    while (escaped && end > begin && text[end - 1] == '\\') --end;  // they belong to the quote
    return {begin, end};
}

// The text with its secrets hidden, or nothing when it has none.
std::optional<std::string> HideIn(std::string_view text) {
    std::string hidden;
    size_t copied = 0;
    for (size_t i = 0; (i = text.find_first_of(":=", i)) < text.size(); ++i) {
        if (text.substr(i, 2) == "::") {  // a name in C++
            ++i;
            continue;
        }
        if (!EndsWithSecretName(text.substr(0, i))) continue;
        const Range value = FindValue(text, i + 1);
        if (value.begin == value.end) continue;
        hidden.append(text, copied, value.begin - copied).append(kStars);
        copied = value.end;
        i = value.end - 1;
    }
    if (copied == 0) return std::nullopt;
    return hidden.append(text, copied);
}

}  // namespace

std::optional<std::vector<LogValue>> HideSecrets(std::span<const LogValue> message) {
    std::optional<std::vector<LogValue>> hidden;
    const auto replace = [&](size_t i, LogValue value) {
        if (!hidden) hidden.emplace(message.begin(), message.end());
        (*hidden)[i] = std::move(value);
    };
    bool secretFollows = false;
    for (size_t i = 0; i < message.size(); ++i) {
        const std::optional<std::string_view> text = message[i].Text();
        // What is written in the source is no secret, and neither is a number.
        if (secretFollows && text && !message[i].IsLiteral()) {
            replace(i, kStars);
        } else if (text) {
            if (std::optional<std::string> clean = HideIn(*text)) replace(i, std::move(*clean));
        }
        secretFollows =
            text && EndsWithSecretName(text->substr(0, text->find_last_not_of(":= ") + 1));
    }
    return hidden;
}

}  // namespace grindle
