#pragma once

namespace grindle {

class Entity;
struct AiTemplate;

// What plays an entity for the computer. Only Start sets a stopped one going.
class AIController {
  public:
    virtual ~AIController() = default;
    virtual void Start(const AiTemplate& bot) = 0;
    virtual void Stop() = 0;
    virtual bool IsActive() const = 0;
    virtual void ResetCurrentGoals() = 0;
    // Attack this one now; null: look around.
    virtual void ForceSetTarget(Entity* target) = 0;
    // Move to objectives only, without fighting on the way.
    virtual void ForceSetObjectiveOnlyMode(bool on) = 0;
};

}  // namespace grindle
