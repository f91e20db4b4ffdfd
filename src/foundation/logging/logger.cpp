#include "foundation/logging/logger.h"

#include <atomic>
#include <cstdlib>

#include "foundation/logging/console_logger.h"
#include "foundation/text/unicode.h"

namespace grindle {
namespace {

using Sinks = std::vector<std::shared_ptr<Loggable>>;

// Replaced as a whole: a call that runs meanwhile uses the old sinks or the new ones.
std::atomic<std::shared_ptr<const Sinks>>& TheSinks() {
    static std::atomic<std::shared_ptr<const Sinks>> sinks{
        std::make_shared<const Sinks>(Sinks{std::make_shared<ConsoleLogger>()})};
    return sinks;
}
std::atomic<bool> initialised{false};

template <class Call>
void ForEach(Call call) {
    const std::shared_ptr<const Sinks> sinks = TheSinks().load();
    for (const auto& sink : *sinks) call(*sink);
}

// Of UTF-16 code units, in 32 bits that wrap.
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
    TheSinks().store(std::make_shared<const Sinks>(std::move(loggers)));
    initialised = true;
    ForEach([](Loggable& sink) { sink.Init(); });
}
bool Logger::Initialised() {
    return initialised;
}

std::string Logger::GetStringOf(LogMessage message) {
    std::string text;
    for (size_t i = 0; i < message.size(); ++i) {
        if (i > 0) text += ' ';
        text += message[i].ToString();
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

void Logger::SendLog(LogMessage message) {
    ForEach([&](Loggable& sink) { sink.Log(message); });
}
void Logger::SendInfo(LogMessage message) {
    ForEach([&](Loggable& sink) { sink.Info(message); });
}
void Logger::SendWarn(LogMessage message) {
    ForEach([&](Loggable& sink) { sink.Warn(message); });
}
void Logger::SendError(int errorCode, LogMessage message) {
    ForEach([&](Loggable& sink) { sink.Error(errorCode, message); });
}
void Logger::SendLogCh(std::string_view channel, LogMessage message) {
    ForEach([&](Loggable& sink) { sink.LogCh(channel, message); });
}
void Logger::SendDebugCh(std::string_view channel, LogMessage message) {
    ForEach([&](Loggable& sink) { sink.DebugCh(channel, message); });
}
void Logger::SendInfoCh(std::string_view channel, LogMessage message) {
    ForEach([&](Loggable& sink) { sink.InfoCh(channel, message); });
}
void Logger::SendWarnCh(std::string_view channel, LogMessage message) {
    ForEach([&](Loggable& sink) { sink.WarnCh(channel, message); });
}
void Logger::SendErrorCh(std::string_view channel, int errorCode, LogMessage message) {
    ForEach([&](Loggable& sink) { sink.ErrorCh(channel, errorCode, message); });
}

}  // namespace grindle
