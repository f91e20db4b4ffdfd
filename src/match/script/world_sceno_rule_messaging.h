#pragma once

#include <vector>

#include "config/gameplay/level_rules.h"
#include "engine/objects/component.h"
#include "scenekit/pools/pooled_reference.h"

namespace grindle {

class FullTextUI;
class GameWorld;
class WorldView;

// Tells the players what the rules announce, and counts down to the start.
class WorldScenoRuleMessaging : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;
    void OnDestroy() override;

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnMessage(const LevelRuleMessage& message);
    void Show(const LevelRuleMessage& message);
    void TakeBack();
    // What heroes and the announcer say about it, on the user's hero.
    void Speak(const LevelRuleMessage& message) const;
    void CountDown();

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    FullTextUI* fullText_ = nullptr;
    std::vector<LevelRuleMessage> messages_;  // with the words for the user's team
    PooledReference shown_;
    int countedDownTo_ = 0;
};

}  // namespace grindle
