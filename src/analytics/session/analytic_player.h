#pragma once

#include <string>

#include "config/gameplay/enums.h"

namespace grindle {

// What events tell about who plays.
class AnalyticPlayer {
  public:
    virtual ~AnalyticPlayer() = default;
    virtual bool IsLoaded() const = 0;  // otherwise he is not known yet
    virtual const std::string& Varnel() = 0;
    virtual grindle::MultiplayerMode MultiplayerMode() = 0;
};

}  // namespace grindle
