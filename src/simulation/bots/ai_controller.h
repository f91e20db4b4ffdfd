#pragma once

namespace grindle {

class Entity;
struct AiTemplate;

// The computer's mind that plays an entity. Only Start sets a stopped one going.
class AIController {
  public:
    virtual ~AIController() = default;
    virtual void Start(const AiTemplate& bot) = 0;
    virtual void Stop() = 0;
    virtual bool IsActive() const = 0;
    virtual void ResetCurrentGoals() = 0;
    // Makes the bot attack this entity now; null: look around.
    virtual void ForceSetTarget(Entity* target) = 0;
    // Makes the bot move to objectives only, without fighting on the way.
    virtual void ForceSetObjectiveOnlyMode(bool on) = 0;
};

}  // namespace grindle
