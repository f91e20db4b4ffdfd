#pragma once

#include <deque>
#include <string>
#include <vector>

#include "foundation/core/live.h"
#include "match/hud/hud_page.h"
#include "simulation/level/achievement_detector.h"

namespace grindle {

class Audio;
class Entity;
class GameWorld;
class WorldScenoRunner;
class TouchControls;
class WorldPlayer;
class WorldScenoHooks;
struct LevelRuleMessage;

// Scores of both sides and the clock, at the top.
void DrawScores(const HudPage& page, const GameWorld& world, const WorldScenoHooks& hooks);
// Name and health above each hero.
void DrawNamePlates(const HudPage& page, const GameWorld& world, const WorldScenoHooks& hooks);
// At the edge of the screen: where team mates and goals are that it does not show.
void DrawEdgeBubbles(const HudPage& page, const GameWorld& world, const WorldScenoHooks& hooks);
// The user's weapons with what they wait for, and the sticks under his thumbs.
void DrawControls(const HudPage& page, const TouchControls& controls);
// The heroes to choose from, while the user may change, and at first how to play them.
void DrawHeroes(const HudPage& page, const GameWorld& world, const WorldScenoRunner& player);

// The last kills, one a line.
class KillStream : public Live {
  public:
    KillStream(GameWorld& world, const WorldScenoHooks& hooks);
    void Draw(const HudPage& page, double now);

  private:
    struct Kill {
        std::string killer;
        std::string victim;
        int killerTeam;
        int victimTeam;
        double time = -1;  // when it was first drawn
    };
    void OnEntityDied(Entity& entity);

    const WorldScenoHooks& hooks_;
    std::deque<Kill> kills_;
};

// What the player should know right now: the countdown, announcements, deeds, his own return.
class Notices : public Live {
  public:
    explicit Notices(GameWorld& world);
    void PlaySounds(Audio& audio);
    void Draw(const HudPage& page, double now);

  private:
    void OnMessage(const LevelRuleMessage& message);
    void OnAchievement(WorldPlayer&, const AchievementDetector::Achievement& achievement);
    std::string Standing() const;

    GameWorld& world_;
    std::string text_;
    double until_ = -1;
    double seconds_ = 0;  // of a text that nobody has seen yet
    std::vector<std::string> sounds_;
};

}  // namespace grindle
