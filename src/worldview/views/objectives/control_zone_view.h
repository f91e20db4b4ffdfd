/*
 * Joins the optional display of a zone to a sound that follows the same zone, both bound in Init
 * and let go in CleanUp.
 */
#pragma once

#include <string>

#include "worldview/views/entity_view_component.h"
#include "worldview/views/objectives/control_zone_display.h"

namespace grindle {

class EntityControlZone;
class GameWorld;
class WorldSpaceUI;

// A control zone in the arena, with a sound that tells who holds it, or who is about to.
class ControlZoneView : public AbstactEntityViewComponent {
  public:
    ControlZoneDisplay* display = nullptr;
    // Names of audio events; an empty one means silence in that state.
    std::string ownedSound;
    std::string enemyOwnedSound;
    std::string winningSound;
    std::string enemyWinningSound;

    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using C = ControlZoneView;
        return FieldsOf<&C::display, &C::ownedSound, &C::enemyOwnedSound, &C::winningSound,
                        &C::enemyWinningSound>();
    }

  protected:
    void Init(Entity& entity) override;
    void CleanUp() override;

  private:
    // Needs controlZone_ to be set. The result refers to one of the fields above or to a static
    // empty string.
    const std::string& SoundNow() const;
    void SwitchTo(const std::string& sound);

    GameWorld* world_ = nullptr;
    WorldSpaceUI* worldUi_ = nullptr;
    const EntityControlZone* controlZone_ = nullptr;
    // The event posted last, or empty for none; it is needed to stop that very event.
    std::string lastSound_;
};

}  // namespace grindle
