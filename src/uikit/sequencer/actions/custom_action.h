#pragma once

#include "uikit/sequencer/ui_anim_action.h"

namespace grindle {

// What a sequencer can move although no action knows it: the component gets a value on its way from
// 0 to 1.
class UIAnimCustomActionComponent : public Component {
  public:
    virtual void CacheValues() {}
    virtual void ResetToCache() {}
    virtual void PrepareState() {}
    virtual void PerformAction(float easedValue) = 0;
};

class UIAnimCustomAction : public UIAnimAction {
  public:
    EaseSettings ease;
    std::vector<UIAnimCustomActionComponent*> customActions;

    void Cache(ObjectActionMap& resetMap) override;
    void Prepare(ObjectActionMap& preparationMap) override;
    void Perform(double time, Sequence& sequence) override;

    static constexpr auto Fields() {
        return FieldsOf<&UIAnimCustomAction::ease, &UIAnimCustomAction::customActions>();
    }
};

}  // namespace grindle
