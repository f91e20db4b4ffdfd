#pragma once

#include "net/match/matchmaking/match_player.h"

namespace grindle {

class Container;
class StandardSessionStringReplacer;
class UserProfile;
struct GameFeatures;

// The signed-in player, as others find him.
class ProfileMatchPlayer : public IMatchPlayer {
  public:
    void Inject(Container& session);

    std::string Varnel() const override;
    std::string Name() const override;
    int Trophies() const override;
    const TrophyDivision& Division() const override;
    MultiplayerMode Mode() const override;
    WorldPlayerTO CreateWorldPlayerTO(const ArenaTemplate* arena) const override;
    Replacements Descriptions() const override;
    bool MayEnter(const std::string& roomId) const override;
    bool AlwaysAlone() const override;

  private:
    UserProfile* user_ = nullptr;
    StandardSessionStringReplacer* texts_ = nullptr;
    const GameFeatures* features_ = nullptr;
};

}  // namespace grindle
