#pragma once

#include <string>
#include <vector>

#include "engine/objects/component.h"
#include "engine/render/colour.h"
#include "foundation/core/ref.h"
#include "foundation/signals/connection.h"
#include "simulation/effects/effect_group.h"

namespace grindle {

class Container;
class WorldScenoHooks;

// Something that covers the user's screen while certain effects are on his hero. It belongs to that
// hero, and the next one gets another.
class ScreenEffectViewBase : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnDestroy() override;

  protected:
    // The colour of the screen, as the game's data writes it; null for an effect of another kind.
    virtual const std::string* ColourOf(const EffectGroup& group) const = 0;
    virtual void Show() = 0;
    virtual void SetColour(const Colour& colour) = 0;
    virtual void Hide() = 0;

    bool IsShown() const { return !held_.empty(); }

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnEffectAdded(EffectGroup& group);

    WorldScenoHooks* hooks_ = nullptr;
    Connection added_;
    std::vector<Ref<EffectGroup>> new_;
    std::vector<Ref<EffectGroup>> held_;
};

}  // namespace grindle
