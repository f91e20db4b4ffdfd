#pragma once

#include <string>

#include "engine/objects/fields.h"
#include "worldview/views/entity_view_component.h"

namespace grindle {

class Animator;

// Shows the end of whatever is no hero and moves, before its view goes.
class BasicEntityViewAnimator : public AbstactEntityViewComponent {
  public:
    // Triggers of its animator; one that is not named is not pulled.
    std::string deathToggle;
    std::string removedToggle;
    float removeDelay = 0;  // seconds; 0: the view goes at once

    void OnUpdate() override;

    static constexpr auto Fields() {
        using A = BasicEntityViewAnimator;
        return FieldsOf<&A::deathToggle, &A::removedToggle, &A::removeDelay>();
    }

  private:
    void Init(Entity& entity) override;
    // Called in the middle of a frame of the match: only takes a note.
    void OnRemoved(Entity&) { isRemoved_ = true; }
    Routine TakeAwayLater();

    bool isRemoved_ = false;
};

}  // namespace grindle
