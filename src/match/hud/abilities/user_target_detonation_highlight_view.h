#pragma once

#include "worldview/views/ability_vfx.h"
#include "worldview/views/entity_view.h"

namespace grindle {

class HeroControls;

// A mark on what the user can set off from afar: tells whether the ability that he aims would do
// so. With a mouse he aims as soon as he can use it.
class UserTargetDetonationHighlightView : public Component,
                                          public IAbilityVfx,
                                          public IPoolableScenoObject {
  public:
    SceneObject* notInRange = nullptr;
    SceneObject* inRange = nullptr;

    void Init(EntityView& producerView) override { entityView_ = &producerView; }
    void Init(const CastData&, FVector, EntityView& producerView, EntityView*) override {
        Init(producerView);
    }
    void SetInRange(bool isInRange) const;

    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnPoolAwake() override;

    static constexpr auto Fields() {
        return FieldsOf<&UserTargetDetonationHighlightView::notInRange,
                        &UserTargetDetonationHighlightView::inRange>();
    }

  private:
    WorldScenoHooks* hooks_ = nullptr;
    const HeroControls* controls_ = nullptr;  // none where nobody plays
    Weak<EntityView> entityView_;
};

}  // namespace grindle
