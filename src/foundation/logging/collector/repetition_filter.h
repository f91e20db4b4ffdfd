#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "foundation/logging/log_message.h"

namespace grindle {

// Lets the same message in a row pass at its 1st, 10th, 100th, 1000th... time.
class RepetitionFilter {
  public:
    // How many times the message has come in a row by now, or 0 when it shall not pass.
    int64_t Admit(const LogMessage& message);

  private:
    // A message that outlives its call.
    struct Kept {
        explicit Kept(const LogMessage& message);
        bool operator==(const Kept&) const = default;

        LogLevel level;
        std::optional<std::string> channel;
        std::optional<int> errorCode;
        std::vector<LogValue> values;
    };

    std::optional<Kept> previous_;
    int64_t times_ = 0;
    int64_t nextToPass_ = 0;
};

}  // namespace grindle
