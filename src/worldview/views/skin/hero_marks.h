#pragma once

#include "worldview/views/entity_view_component.h"

namespace grindle {

class CastData;
class EntitySkinView;
class FloorShadow;
class SideMark;
class SwingMark;
class WorldScenoHooks;
struct AbilityTemplate;

// Tells the user whom he sees: the side of a hero, in the colour of his clothes and on the floor,
// and the ground that his blows reach.
class HeroMarks : public AbstactEntityViewComponent {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    void Init(Entity& hero) override;
    // Called in the middle of a frame of the match: only takes a note.
    void OnProducedAbility(CastData& cast);
    void WearTeamColour() const;
    bool IsBehindBlock() const;
    void ShowBlow();

    WorldScenoHooks* hooks_ = nullptr;
    EntitySkinView* skinView_ = nullptr;
    FloorShadow* shadow_ = nullptr;
    SideMark* side_ = nullptr;
    SwingMark* swing_ = nullptr;
    const AbilityTemplate* blow_ = nullptr;  // the last blow since the last picture
    FVector struck_;                         // the direction of that blow
};

}  // namespace grindle
