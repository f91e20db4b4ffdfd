#pragma once

#include "foundation/core/errors.h"

namespace grindle {

// The codes that the simulation logs and throws with.
struct WorldErrorCodes {
    static constexpr int Config = 5001;
    static constexpr int LevelRules = 5002;
    static constexpr int InGameAchievements = 5003;
    static constexpr int UltimateCharge = 5004;
    static constexpr int Effects = 5005;
    static constexpr int CallbackLeaks = 5006;
    static constexpr int StreamError = 5007;
};

// A match that cannot be played as it is configured.
class KavoException : public Error {
  public:
    KavoException(int errorCode, const std::string& message)
        : Error(message), ErrorCode(errorCode) {}
    const int ErrorCode;
};

}  // namespace grindle
