#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/objects/component.h"
#include "foundation/core/ref.h"
#include "foundation/signals/connection.h"
#include "worldview/views/world_signals.h"

namespace grindle {

class GameWorld;
class WorldScenoHooks;
class WorldView;
struct IngameConversationSettings;

// Decides who says what in a match, the announcer or a hero, so that nobody talks while another
// does. What cannot be said at once is said a little later, or not at all.
class InGameConversationsController : public Component {
  public:
    static constexpr const char* AnnouncerVOName = "vo-announcer";

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

  private:
    // A death, noted in the middle of a frame of the match.
    struct Death {
        Ref<Entity> victim;
        Ref<Entity> killer;
        bool droppedFlag;
        bool wasOnFire;
    };
    void OnAnyEntityAdded(Entity& entity);
    void OnAnyEntityDied(Entity& entity);
    void OnUserKillAssisted(Entity&) { ++assists_; }
    bool IsLive() const;

    void OnConversationSignal(const std::string& line, Entity* speaker,
                              IngameConversationPlayMode mode);
    Routine WaitForStartAndPlayTeamVo();
    void FollowUser();
    void Tell(const Death& death);
    void TellOfUsersKill();
    bool TryDoUserOnFire();
    void SayNext();

    // Lets somebody speak; null is the announcer. False when nothing is heard.
    bool PostVo(const std::string& line, const Entity* speaker);
    bool PostVoIfFree(const std::string& line, const Entity* speaker);
    void PostVoQueued(const std::string& line, Entity* speaker, float upToSeconds);
    bool IsLastVoActive() const;
    bool IsNearUser(const Entity& entity) const;

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    const IngameConversationSettings* settings_ = nullptr;

    struct QueuedVO {
        Ref<Entity> speaker;
        std::string line;
        float validTime;
    };
    std::deque<QueuedVO> queuedVos_;
    std::string lastEvent_;
    Weak<SceneObject> lastSpeaker_;  // on whom the last line was posted
    bool lastWasAnnouncer_ = true;

    std::vector<Death> deaths_;
    int assists_ = 0;
    Ref<Entity> userEntity_;
    Connection assisted_;
    int lastUserOnFireScore_ = 0;
    Ref<Entity> justRespawnedFriendly_;
};

}  // namespace grindle
