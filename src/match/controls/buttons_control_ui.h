#pragma once

#include <glm/vec2.hpp>
#include <memory>
#include <optional>
#include <vector>

#include "config/gameplay/controls.h"
#include "engine/objects/fields.h"
#include "match/controls/button_control_item.h"
#include "match/controls/control_tooltip_ui.h"

namespace grindle {

class EntityView;
class GameAssetLoader;
class GameWorld;
class HeroActions;
class WorldScenoHooks;

// The touch controls of the user's hero for one life of his, as his template lays them out: buttons
// for what he can do, a stick to walk with, and the ultimate, which a tap on the hero starts as
// well.
class ButtonsControlUI : public Component {
  public:
    ButtonControlItem* ButtonControlItemPrototype = nullptr;  // for positions that name none
    ControlTooltipUi* controlTooltipPrototype = nullptr;
    SceneObject* controlTooltipsHolder = nullptr;
    SceneObject* cancelShoot = nullptr;  // while letting go would call the shot off

    // The buttons from the lowest to the topmost.
    const std::vector<ButtonControlItem*>& Buttons() const { return buttons_; }
    EntityView* PlayerView() const { return playerView_.Get(); }

    std::optional<glm::vec3> GetScreenToGroundPosition(glm::vec2 pixel) const;
    // The way over the ground as if the finger had moved from the middle of the screen: equal ways
    // anywhere on the screen are equal there, too.
    std::optional<glm::vec3> GetWorldVectorFromScreenPositions(glm::vec2 start,
                                                               glm::vec2 end) const;

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using B = ButtonsControlUI;
        return FieldsOf<&B::ButtonControlItemPrototype, &B::controlTooltipPrototype,
                        &B::controlTooltipsHolder, &B::cancelShoot>();
    }

  private:
    void AddMovement(const ButtonsControl& layout);
    void AddUltimate(const Entity& hero, const ButtonsControl& layout);
    // The new button; null when the hero has nothing for it.
    ButtonControlItem* AddBtn(const ButtonControlConfig& button);
    bool HasMappingAbilities(const ButtonControlConfig& button) const;
    ButtonControlConfig& MakeButton(const ButtonControlPositionTemplate& position);
    void AddTooltips(const Entity& hero) const;
    void UpdateCancelShoot();

    GameAssetLoader* assets_ = nullptr;
    GameWorld* world_ = nullptr;
    HeroActions* hero_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    Weak<EntityView> playerView_;
    std::vector<ButtonControlItem*> buttons_;
    std::vector<std::unique_ptr<ButtonControlConfig>> made_;
    bool hasAimed_ = false;
};

}  // namespace grindle
