#pragma once

#include <memory>
#include <optional>
#include <string>

#include "config/transfer/match.h"
#include "foundation/routines/routine.h"

namespace grindle {

class Container;
class GameWebService;
struct AppConfig;

// What the game service knows of how a match has ended.
class RoomResults {
  public:
    struct Answer {
        bool isSilent = false;  // nobody has said anything, which is not a no
        std::optional<WorldResultTO> result;
    };

    void Inject(Container& scope);
    bool HasService() const;
    // Ends with an answer in any case.
    Routine Ask(std::string roomId, std::shared_ptr<Answer> answer) const;

  private:
    GameWebService* web_ = nullptr;
    const AppConfig* deployment_ = nullptr;
};

}  // namespace grindle
