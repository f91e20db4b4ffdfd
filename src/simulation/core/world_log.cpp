#include "simulation/core/world_log.h"

#include <utility>
#include <vector>

#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "simulation/core/world_setup.h"

namespace grindle {
namespace {

constexpr size_t kMostValues = 5;

bool IsAlive(const LogValue& piece) {
    const auto* object = std::get_if<LogValue::Object>(&piece.Get());
    return object && object->live;
}

// The log divides values by blanks. So an object that still exists stands alone between two of
// them, and the console leads to it; everything else is joined into text.
std::vector<LogValue> Divide(std::span<const LogValue> pieces) {
    std::vector<LogValue> values;
    std::string text;
    const auto standsAlone = [&](size_t i) {
        const bool follows = text.empty() ? values.empty() : text.back() == ' ';
        return IsAlive(pieces[i]) && follows && values.size() + 2 < kMostValues &&
               (i + 1 == pieces.size() || pieces[i + 1].ToString().starts_with(' '));
    };
    for (size_t i = 0; i < pieces.size(); ++i) {
        if (!standsAlone(i)) {
            const std::string words = pieces[i].ToString();
            const bool followsObject = text.empty() && !values.empty();
            text += followsObject && words.starts_with(' ') ? words.substr(1) : words;
            continue;
        }
        if (!text.empty()) {
            text.pop_back();
            values.emplace_back(std::exchange(text, {}));
        }
        values.push_back(pieces[i]);
    }
    if (!text.empty()) values.emplace_back(std::move(text));
    return values;
}

template <size_t... I>
void Write([[maybe_unused]] std::span<const LogValue> values, std::index_sequence<I...>) {
    Logger::LogCh(WorldSetup::CH, values[I]...);
}
template <size_t... Count>
void WriteAll(std::span<const LogValue> values, std::index_sequence<Count...>) {
    ((values.size() == Count ? Write(values, std::make_index_sequence<Count>()) : void()), ...);
}

}  // namespace

void LogWorld(WorldSetup& setup) {
    setup.LogHandler = [](std::span<const LogValue> pieces) {
        WriteAll(Divide(pieces), std::make_index_sequence<kMostValues + 1>());
    };
    setup.LogErrorHandler = [](const std::string& text) {
        Logger::ErrorCh(WorldSetup::CH, ErrorCodes::Engine, text);
    };
}

std::string JoinLog(std::span<const LogValue> pieces) {
    std::string message;
    for (const LogValue& piece : pieces) message += piece.ToString();
    return message;
}

}  // namespace grindle
