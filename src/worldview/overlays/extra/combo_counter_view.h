#pragma once

#include <vector>

#include "engine/objects/scene_object.h"
#include "foundation/core/ref.h"
#include "simulation/entities/entity.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class EntityView;
class GameAssetLoader;

// One step of a combo.
class ComboCounterViewElement : public Component {
  public:
    std::vector<SceneObject*> toEnable;
    UIAnimSequence* enableSequence = nullptr;  // plays whenever the combo changes

    void SetEnabled(bool enabled) const;

    static constexpr auto Fields() {
        return FieldsOf<&ComboCounterViewElement::toEnable,
                        &ComboCounterViewElement::enableSequence>();
    }
};

// How far the combo of an entity has come: as many pips as it can have steps.
class ComboCounterView : public Component {
  public:
    SceneObject* container = nullptr;
    ComboCounterViewElement* prototype = nullptr;
    std::vector<SceneObject*> enabledWhenAtCap;

    void Init(Entity& entity, EntityView& view);
    void CleanUp();

    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnDestroy() override { entity_ = nullptr; }

    static constexpr auto Fields() {
        using C = ComboCounterView;
        return FieldsOf<&C::container, &C::prototype, &C::enabledWhenAtCap>();
    }

  private:
    void MakePips(int count);
    void Show(int count);

    GameAssetLoader* assets_ = nullptr;
    Ref<Entity> entity_;
    std::vector<ComboCounterViewElement*> counterList_;
    int shown_ = -1;
};

}  // namespace grindle
