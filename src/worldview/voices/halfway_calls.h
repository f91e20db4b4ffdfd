#pragma once

#include "engine/objects/component.h"

namespace grindle {

class GameWorld;
class IngameConversationSignal;

// The announcer on the race to the winning score: who is first half-way there, and when the other
// side has followed. Each is said once in a match, by whichever mode asks for it.
class HalfwayCalls : public Component {
  public:
    float silentInLastSeconds = 0;  // so late there is more to tell than that both are past it

    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    enum class Stage { Unknown, None, First, Both };
    Stage StageNow() const;
    bool IsLate() const;
    void Say(const char* line) const;

    GameWorld* world_ = nullptr;
    IngameConversationSignal* conversation_ = nullptr;
    Stage stage_ = Stage::Unknown;
};

}  // namespace grindle
