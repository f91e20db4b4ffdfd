#pragma once

#include <vector>

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "worldview/overlays/extra/health_bar_extra_element.h"
#include "worldview/overlays/per_entity_overlay_base.h"
#include "worldview/overlays/shy_words.h"
#include "worldview/views/colour/entity_view_team_color.h"

namespace grindle {

class AbilityState;
class DeviceSettings;
class GameWorld;
class TakenRoom;
class WorldScenoHooks;

// Name and health above an entity; above the user's hero also how far his main ability is charged.
// In a scuffle bars are enough: names, and what effects say, go where they would lie on the bars of
// others, on the HUD, or on the words of the user or of somebody nearer.
class HealthBarOverlay : public PerEntityOverlayBase {
  public:
    SceneObject* PlayerRoot = nullptr;  // for the user's hero only
    SceneObject* OtherRoot = nullptr;   // for all others
    std::vector<SegmentedBarElement*> healthBars;
    std::vector<SegmentedBarElement*> manaBars;  // one part for each use that is charged
    std::vector<Label*> nameTxts;
    EntityViewTeamColor* teamColors = nullptr;
    HealthBarExtraElement* extra = nullptr;
    CanvasGroup* effect = nullptr;  // what an effect says
    Colour abilityReadyColor;
    Graphic* abilityReadyColorTarget = nullptr;
    SceneObject* abilityReadyHolder = nullptr;
    SceneObject* ultimateActiveHolder = nullptr;  // while an ultimate waits for its aim
    SceneObject* ultimateActiveHideHolder = nullptr;
    float baseCamY = 20;      // so high the camera may be before the bar gets smaller
    float camYMulti = 0.05f;  // how fast it gets smaller then

    static glm::vec3 GetWorldOffset(const Entity& entity);

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnLateUpdate() override;
    void UpdateTracking() override;

    static constexpr auto Fields() {
        using H = HealthBarOverlay;
        return FieldsOf<&H::PlayerRoot, &H::OtherRoot, &H::healthBars, &H::manaBars, &H::nameTxts,
                        &H::teamColors, &H::extra, &H::effect, &H::abilityReadyColor,
                        &H::abilityReadyColorTarget, &H::abilityReadyHolder,
                        &H::ultimateActiveHolder, &H::ultimateActiveHideHolder, &H::baseCamY,
                        &H::camYMulti>();
    }

  protected:
    void Init() override;
    void CleanUp() override;
    glm::vec3 GetWorldOffset() const override { return GetWorldOffset(*GetEntity()); }

  private:
    void InitNames();
    void InitSliders();
    void UpdateHealthBars() const;
    void UpdateManaBars();
    void FadeWords();
    bool IsInTheWay(const Rect& words) const;
    void ShowReady(bool isReady, bool isAiming);

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    DeviceSettings* device_ = nullptr;
    Colour abilityOnCooldownColor_;
    const AbilityState* abilityState_ = nullptr;  // lives as long as the entity
    bool wasReady_ = true;
    const TakenRoom* taken_ = nullptr;
    float nameShare_ = 1;  // of its place that the name needs
    // Where they are on the screen, as far as they are seen.
    Rect barArea_;
    Rect nameArea_;
    Rect effectArea_;
    ShyWords name_;
    ShyWords effectWords_;
    float manaBlinkSecs_ = 0;
};

}  // namespace grindle
