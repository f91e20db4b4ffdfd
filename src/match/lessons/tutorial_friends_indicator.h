#pragma once

#include "match/lessons/tutorial_entity_pointer.h"

namespace grindle {

class GameWorld;

// Shows a newcomer who is on his side, for the first seconds in which he sees them.
class TutorialFriendsIndicator : public Component,
                                 public TutorialEntityPointer::PositionsPopulator {
  public:
    float showForSeconds = 8;
    TutorialEntityPointer* friendsPointer = nullptr;

    void PopulatePositions(std::vector<glm::vec3>& positions) override;

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnStart() override;

    static constexpr auto Fields() {
        return FieldsOf<&TutorialFriendsIndicator::showForSeconds,
                        &TutorialFriendsIndicator::friendsPointer>();
    }

  private:
    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    bool wasSeen_ = false;
};

}  // namespace grindle
