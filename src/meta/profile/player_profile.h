#pragma once

#include <memory>
#include <string>
#include <vector>

#include "analytics/analytic_event_signal.h"
#include "config/root/game_config_cache.h"
#include "foundation/time/server_time.h"
#include "meta/profile/player_component.h"

namespace grindle {

class Chance;
class GameConfigHandle;
class PlayerActiveMatch;
class PlayerArenaSeasons;
class PlayerArenas;
class PlayerBoosters;
class PlayerCharacterCards;
class PlayerDailies;
class PlayerGuild;
class PlayerGuildSeasons;
class PlayerHeroes;
class PlayerInventory;
class PlayerLevel;
class PlayerLocalNotifications;
class PlayerMonies;
class PlayerOpenMatches;
class PlayerPlayedLevels;
class PlayerProfileStats;
class PlayerRoosters;
class PlayerShopCardRotations;
class PlayerTimedGachaBoxes;
class PlayerTournaments;
class PlayerTutorial;
class PlayerVideoAds;
struct DeviceFacts;
struct MatchJoinInfoTO;
struct WorldPlayerTO;
struct WorldSetupTO;

// All that the player has, and the rules for it. It is one record, which is saved as it is; each of
// its parts looks after a section. Rules change the profile, report what they did as an event and
// mark it for saving; they never save.
class PlayerProfile : public Live {
  public:
    PlayerProfile();
    ~PlayerProfile() override;

    // Takes the services of the session; once, before anything else.
    void Inject(Container& scope);

    // Takes the record over, in place of what there was.
    void PopulateFromTO(PlayerProfileTO profileTO);
    // The record that is to be saved, sections included that no part looks after.
    PlayerProfileTO PopulateToTO();
    bool IsLoaded() const { return loaded_; }
    PlayerProfileTO& Record() { return record_; }

    PlayerBasicInfoTO& BasicData() { return record_.basicInfo.Make(); }
    const std::string& Varnel() { return BasicData().varnel; }
    const std::string& Name() { return BasicData().name; }
    uint32_t AvatarId() { return BasicData().avatarId; }
    void SetName(const std::string& name);
    void SetAvatarId(uint32_t avatarId);
    Signal<> NameChanged;
    Signal<> AvatarChanged;

    // The player as he enters a match.
    WorldPlayerTO CreateWorldPlayerTO();

    // Events that the rules report. The session passes them on.
    AnalyticEventSignal AnalyticalEvent;

    // Whether something was changed that has not been saved yet.
    bool Dirty = false;
    void MarkDirty() {
        Dirty = true;
        ++Changes;
    }
    // Counts the changes, for who shows what follows from them.
    int Changes = 0;
    // Saves at once: what was given by chance has to be on the disk before anybody sees it.
    void SaveNow();
    Signal<> SaveWanted;

    // The game's data, where the rules live.
    const GameConfig& Config() const;
    const GameConfigCache& ConfigCache() const;
    // What he waits for goes by this time, which nobody can set; what begins and ends on a day, by
    // the date. What he is in ends by the date as it was when he entered: that far ahead of the
    // time.
    int64_t NowMs() const;
    DateTime Date() const;
    DateTime DateBy(int64_t dateAheadMsecs) const;
    int64_t DateAheadMsecs() const;
    // In each frame: a service may have told the time, or somebody set the device's clock.
    void FollowClock();
    Chance& Random() const { return *chance_; }

    // Adds a part that nobody needs by name.
    template <class T>
    T& AddComponent() {
        auto component = std::make_unique<T>();
        T& added = *component;
        Attach(std::move(component));
        return added;
    }
    const std::vector<std::unique_ptr<IPlayerComponent>>& Components() const { return components_; }
    void TellMatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack);

  private:
    void Attach(std::unique_ptr<IPlayerComponent> component);
    void CorrectTimes(const ClockStep& step);
    void KeepClock();

    PlayerProfileTO record_;
    bool loaded_ = false;
    int64_t loadedMs_ = 0;
    int64_t lastNowMs_ = 0;
    ServerTime::Corrections corrected_;
    Container* scope_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    ServerTime* time_ = nullptr;
    Chance* chance_ = nullptr;
    const DeviceFacts* device_ = nullptr;
    std::vector<std::unique_ptr<IPlayerComponent>> components_;

  public:
    // The parts, in the order in which they are made. Each has a line in the constructor, too.
    PlayerMonies& Monies;
    PlayerHeroes& Heroes;
    PlayerLevel& Level;
    PlayerProfileStats& Stats;
    PlayerPlayedLevels& PlayedLevels;
    PlayerInventory& Inventory;
    PlayerBoosters& Boosters;
    PlayerDailies& Dailies;
    PlayerLocalNotifications& LocalNotifications;
    PlayerRoosters& Roosters;
    PlayerArenas& Arenas;
    PlayerArenaSeasons& ArenaSeasons;
    PlayerTimedGachaBoxes& TimedGachas;
    PlayerCharacterCards& CharacterCards;
    PlayerTutorial& Tutorial;
    PlayerOpenMatches& OpenMatches;  // takes what ActiveMatch and Tournaments still know
    PlayerTournaments& Tournaments;  // asks ActiveMatch, and so comes before it
    PlayerActiveMatch& ActiveMatch;
    PlayerVideoAds& VideoAds;
    PlayerShopCardRotations& ShopCardRotations;
    PlayerGuild& Guild;
    PlayerGuildSeasons& GuildSeasons;
};

inline PlayerProfileTO& RecordOf(PlayerProfile& profile) {
    return profile.Record();
}
inline PlayerProfileTO& RecordToChange(PlayerProfile& profile) {
    profile.MarkDirty();
    return profile.Record();
}

}  // namespace grindle
