#pragma once

#include <string>
#include <vector>

#include "engine/objects/component.h"

namespace grindle {

class Entity;
class EntityControlZone;
class GameWorld;
class LevelPayloadManager;
class WorldView;
struct CrowdSoundSettings;

// The audience of a match: it cheers for the user's side, which is also seen, and boos the others.
// A louder reaction takes the place of a quieter one.
class CrowdSoundsManager : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

  private:
    struct Reaction {
        const char* sound;
        int priority;
        bool waits;     // whether it waits for the pause between two
        float joy = 0;  // from 0 to 1: how high people hop
    };
    // Called in the middle of a frame of the match: they only take notes.
    void OnEntityDied(Entity& victim);
    void ControlZoneCapture(EntityControlZone& zone, int newTeam);
    void ControlZoneNeutralize(EntityControlZone& zone, int newTeam, int oldTeam);
    void OnTeamScoreChanged(int team, int newScore);
    void Note(const Reaction& reaction);

    void CallOutScore(int team) const;
    bool IsUserNearPayload() const;
    bool CanTriggerNow() const;
    void PostEvent(const char* sound, int priority);
    int UserTeam() const;

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    const CrowdSoundSettings* settings_ = nullptr;
    const LevelPayloadManager* payload_ = nullptr;
    std::vector<Reaction> reactions_;
    std::vector<int> payloadScores_;  // the teams that have scored with it
    float lastTriggeredTime_ = -10;
    std::string lastSound_;
    int lastPriority_ = 0;
};

}  // namespace grindle
