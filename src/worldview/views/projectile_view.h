#pragma once

#include <string>

#include "engine/objects/fields.h"
#include "worldview/views/entity_view_component.h"
#include "worldview/views/line_renderer_helper.h"

namespace grindle {

class GameWorld;
class ScenoObjectPooling;

// A shot flies in an arc, the higher the farther it goes, looks where it flies, and bursts where it
// ends.
class ProjectileView : public AbstactEntityViewComponent {
  public:
    float MinCurveHeight = 0.5f;
    float MaxCurveHeight = 2;
    bool RotateAlongCurve = true;
    float BaseHeight = 0;
    float DelayedAppear = -1;            // seconds for which its children are hidden
    SceneObject* burst = nullptr;        // the prototype of what is seen when it bursts
    LineRendererHelper* line = nullptr;  // ends at the shot

    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using P = ProjectileView;
        return FieldsOf<&P::MinCurveHeight, &P::MaxCurveHeight, &P::RotateAlongCurve,
                        &P::BaseHeight, &P::DelayedAppear, &P::burst, &P::line>();
    }

  private:
    void Init(Entity& entity) override;
    void CleanUp() override;
    void Follow();
    void ComeToRest();
    float GetCurveHeight(FixedNumber timeSpent) const;

    GameWorld* world_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    float curveHeight_ = 0;
    float flightSeconds_ = 1;
    float hiddenFor_ = 0;
};

}  // namespace grindle
