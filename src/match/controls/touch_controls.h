#pragma once

#include <memory>
#include <vector>

#include "engine/objects/component.h"
#include "foundation/core/ref.h"
#include "match/controls/touch_button.h"
#include "simulation/entities/entity.h"

namespace grindle {

// The controls for two thumbs, as the hero's template lays them out: buttons for what it can do, a
// stick to walk with, and the ultimate, which a tap on the hero starts as well.
class TouchControls : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnDestroy() override;

    const std::vector<std::unique_ptr<TouchButton>>& Buttons() const { return buttons_; }
    const HeroActions& Actions() const { return *actions_; }
    // On a HUD of that size.
    static glm::vec2 RestOf(const ButtonControlPositionTemplate& position, glm::vec2 hud);
    static float RadiusOf(const ButtonControlPositionTemplate& position);

  private:
    void Build(Entity& hero);
    void AddMovement(const ButtonsControl& layout);
    void AddUltimate(Entity& hero, const ButtonsControl& layout);
    void Add(const ButtonControlConfig& config, const std::string& position);
    bool HasUse(const ButtonControlConfig& config) const;

    void TrackFingers(const TouchScale& scale);
    TouchButton* ButtonAt(glm::vec2 point, const TouchScale& scale) const;
    Rect AreaOf(const TouchButton& button, glm::vec2 hud) const;
    FVector ToGround(glm::vec2 drag) const;

    GameWorld* world_ = nullptr;
    std::unique_ptr<HeroActions> actions_;
    Ref<Entity> hero_;
    std::vector<std::unique_ptr<TouchButton>> buttons_;  // the later ones lie on top
    std::vector<std::unique_ptr<ButtonControlConfig>> made_;
    std::vector<int> fingers_;  // that were down in the last frame
};

}  // namespace grindle
