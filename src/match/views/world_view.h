#pragma once

#include <unordered_map>
#include <vector>

#include "engine/objects/component.h"
#include "foundation/core/ref.h"
#include "simulation/entities/entity.h"

namespace grindle {

class Container;
class EntityView;
class GameWorld;
class ViewContent;

// Shows the world of a match: one view for each entity that has a prototype.
class WorldView : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;
    void OnDestroy() override;

    // Null when it is not seen, or no longer.
    EntityView* FindView(const Entity& entity) const;

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnEntityAdded(Entity& entity) { added_.push_back(entity); }
    void Show(Entity& entity);
    const SceneObject* FindPrototype(Entity& entity) const;

    Container* scope_ = nullptr;
    GameWorld* world_ = nullptr;
    ViewContent* content_ = nullptr;
    std::vector<Ref<Entity>> added_;
    std::unordered_map<int, Weak<EntityView>> views_;  // by the entity's number
};

}  // namespace grindle
