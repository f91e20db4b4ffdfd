#include "foundation/logging/console_logger.h"

#include <execinfo.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>

namespace grindle {
namespace {

std::string Now() {
    const auto now = std::chrono::system_clock::now();
    const std::time_t seconds = std::chrono::system_clock::to_time_t(now);
    const auto milliseconds =
        std::chrono::duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count() %
        1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d.%03d", local.tm_hour, local.tm_min,
                  local.tm_sec, static_cast<int>(milliseconds));
    return text;
}

std::string StackTrace() {
    void* frames[32];
    const int count = backtrace(frames, 32);
    char** names = backtrace_symbols(frames, count);
    std::string text;
    for (int i = 0; names && i < count; ++i) text += std::string(names[i]) + "\n";
    std::free(names);
    return text;
}

void Write(std::FILE* stream, char marker, std::string_view channel, LogMessage message) {
    std::string line = Now() + " " + marker + "\t";
    for (char c : channel) line += static_cast<char>(c >= 'a' && c <= 'z' ? c - 'a' + 'A' : c);
    line += "\t" + Logger::GetStringOf(message) + "\n";
    std::fputs(line.c_str(), stream);
}

}  // namespace

void ConsoleLogger::Log(LogMessage message) {
    Write(stdout, 'L', "", message);
}
void ConsoleLogger::Info(LogMessage message) {
    Write(stdout, 'I', "", message);
}
void ConsoleLogger::Warn(LogMessage message) {
    Write(stderr, 'W', "", message);
}
void ConsoleLogger::Error(int errorCode, LogMessage message) {
    ErrorCh("", errorCode, message);
}
void ConsoleLogger::LogCh(std::string_view channel, LogMessage message) {
    Write(stdout, 'L', channel, message);
}
void ConsoleLogger::DebugCh(std::string_view channel, LogMessage message) {
    Write(stdout, 'D', channel, message);
}
void ConsoleLogger::InfoCh(std::string_view channel, LogMessage message) {
    Write(stdout, 'I', channel, message);
}
void ConsoleLogger::WarnCh(std::string_view channel, LogMessage message) {
    Write(stderr, 'W', channel, message);
}
void ConsoleLogger::ErrorCh(std::string_view channel, int, LogMessage message) {
    Write(stderr, 'E', channel, message);
    std::fputs(StackTrace().c_str(), stderr);
}

}  // namespace grindle
