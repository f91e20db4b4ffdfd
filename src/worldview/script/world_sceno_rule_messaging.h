#pragma once

#include <vector>

#include "config/gameplay/level_rules.h"
#include "engine/ui/graphics/label.h"
#include "scenekit/pools/pooled_reference.h"

namespace grindle {

class FullTextUI;
class GameWorld;
class WorldScenoHooks;
class WorldView;

// Tells the players what the rules announce, in the colour of whom it is about, and counts down to
// the start.
class WorldScenoRuleMessaging : public Component {
  public:
    Label* countdownTxt = nullptr;  // optional

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;
    void OnDestroy() override;

    static constexpr auto Fields() { return FieldsOf<&WorldScenoRuleMessaging::countdownTxt>(); }

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnMessage(const LevelRuleMessage& message);
    struct News {
        LevelRuleMessage message;
        int team;  // the team that the message is about; 0: all
    };
    int TeamOf(const LevelRuleMessage& message) const;
    std::string WordsFor(const News& news) const;
    void Show(const News& news);
    void TakeBack();
    // Lets heroes and the announcer say something about it, on the user's hero.
    void Speak(const LevelRuleMessage& message) const;
    void CountDown(bool isLive);

    GameWorld* world_ = nullptr;
    const WorldScenoHooks* hooks_ = nullptr;
    WorldView* worldView_ = nullptr;
    FullTextUI* fullText_ = nullptr;
    std::vector<News> messages_;  // messages with the words for the user's team
    PooledReference shown_;
    int countedDownTo_ = -1;
};

}  // namespace grindle
