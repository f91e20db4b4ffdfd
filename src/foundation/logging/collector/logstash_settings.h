#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "foundation/logging/collector/log_record.h"
#include "foundation/logging/log_message.h"
#include "foundation/platform/clock.h"

namespace grindle {

struct LogstashLoggerSettings {
    std::string Host;
    int Port = 0;
    std::optional<bool> UseSsl;  // unless told, port 443 means TLS
    // Records wait here until they are sent, also from one run to the next. Empty: only in memory.
    std::filesystem::path TransactionDirectory;

    LogLevel MinErrorLevel = LogLevel::Error;  // the lowest that is sent
    size_t LogHistoryLength = 0;               // how many lines before it a record carries
    // Whether the values behind words such as "count=" become fields of their own.
    bool AutoExtractExtraParameters = false;
    size_t MaxFieldLength = 32768;  // of a text, in UTF-16 units
    // Adds what the program knows about itself to every record. Whatever thread logs calls it, so
    // it must not ask objects of the main thread.
    std::function<void(LogFields&)> ExtraFieldsPopulator;

    size_t MaxOfflineStorage = 4 << 20;  // bytes of records that wait in memory
    size_t MaxSpoolSize = 16 << 20;      // bytes of records that wait on the disk

    Ticks InitialReconnectDelay = std::chrono::seconds(10);
    Ticks MaximumReconnectDelay = std::chrono::minutes(3);
    float ReconnectDelayIncrease = 1.25f;
    Ticks LogSendInterval = std::chrono::milliseconds(100);
    Ticks LogSendWaitBeforeClosing = std::chrono::seconds(3);

    bool IsSSL() const { return UseSsl.value_or(Port == 443); }
};

}  // namespace grindle
