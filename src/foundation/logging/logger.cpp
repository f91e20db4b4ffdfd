#include "foundation/logging/logger.h"

#include <cstdlib>

#include "foundation/logging/console_logger.h"
#include "foundation/logging/hide_secrets.h"
#include "foundation/logging/log_text.h"
#include "foundation/text/unicode.h"
#include "foundation/threads/shared_slot.h"

namespace grindle {
namespace {

using Sinks = std::vector<std::shared_ptr<Loggable>>;

// The sinks are replaced as a whole: a call that runs meanwhile uses the old or the new ones. They
// are never destroyed, because whatever ends last may still log.
SharedSlot<const Sinks>& TheSinks() {
    static auto& sinks = *new SharedSlot<const Sinks>(
        std::make_shared<const Sinks>(Sinks{std::make_shared<ConsoleLogger>()}));
    return sinks;
}

// An error's hash is made of UTF-16 code units, in 32 bits that wrap.
int HashOf(std::u16string_view text) {
    uint32_t hash = 0;
    for (char16_t unit : text) hash = hash * 31 + unit;
    return static_cast<int>(hash);
}
int Magnitude(int value) {
    return value == INT32_MIN ? value : std::abs(value);
}

}  // namespace

void Logger::Init(std::vector<std::shared_ptr<Loggable>> loggers) {
    TheSinks().Store(std::make_shared<const Sinks>(std::move(loggers)));
}

std::string Logger::GetStringOf(std::span<const LogValue> values) {
    std::string text;
    for (const LogValue& value : values) {
        if (&value != &values.front()) text += ' ';
        AppendText(value, text);
    }
    return text;
}

int Logger::CreateErrorHash(std::optional<std::string_view> text) {
    constexpr int kBase = 900'000'000;
    constexpr size_t kPrefix = 10;
    if (!text) return kBase;
    const std::u16string units = ToUtf16(*text);
    const int prefix =
        units.size() > kPrefix
            ? Magnitude(HashOf(std::u16string_view(units).substr(0, kPrefix))) % 1000 * 100'000
            : 0;
    return kBase + prefix + Magnitude(HashOf(units)) % 100'000;
}

void Logger::Send(LogMessage message) {
    const auto withoutSecrets = HideSecrets(message.values);
    if (withoutSecrets) message.values = *withoutSecrets;
    const std::shared_ptr<const Sinks> sinks = TheSinks().Load();
    for (const auto& sink : *sinks) sink->Log(message);
}

}  // namespace grindle
