#pragma once

#include <memory>

#include "foundation/routines/tasklets.h"
#include "foundation/time/date_time.h"
#include "meta/profile/player_component.h"

namespace grindle {

class DeviceSettings;
class GameAllianceService;
class GameWebService;
class Guild;
struct AppConfig;
struct GuildSeasonTemplate;
struct SyncResponse;

// The season in which the members of a guild add up their points. Each stage that the guild reaches
// pays everybody who was a member by then, once. Notices, which may be late or false, only change
// the numbers that are shown: what they promise the game service has to confirm.
class PlayerGuildSeasons : public AbstractPlayerTOComponent<&PlayerProfileTO::guildSeasons> {
  public:
    // The season that runs; null while there is none.
    const GuildSeasonTemplate* SeasonTemplate() const;
    int AllianceTotalizerScore() const { return guildScore_; }
    int MyContribution() const { return contribution_; }  // today
    int DailyContributionLimit() const { return dailyLimit_; }
    DateTime SeasonEndTime() const { return seasonEnd_; }
    DateTime DailyLimitResetTime() const { return dailyReset_; }

    int RoosterForChest() const;  // stages to claim, for badges
    bool HasSomethingToClaim() const { return RoosterForChest() > 0; }
    // Pays the oldest stage that was reached; null when there is none.
    std::shared_ptr<RewardingGroup> ClaimReward();

    // Takes what the login has told; the guild has to be known by then.
    void Sync(const SyncResponse& response);
    // Notices to the guild.
    void OnScoreChangedNotification(int score, const std::string& seasonId);
    void OnContributionNotification(std::string_view varnel, int contribution);
    void OnDailyResetNotification(int64_t millisToDailyLimitReset);
    void OnFinishedNotification(const std::string& newSeasonId, int64_t millisToTotalizerReset);

    void Inject(Container& scope) override;
    void MatchFinished(const MatchReport& match, RewardingGroup& rewards) override;

  private:
    // Stands until the service has told what the guild had when he joined: no stage lies above.
    static constexpr int kUnknownPoints = std::numeric_limits<int32_t>::max();

    void Take(const SyncResponse& response);
    template <class Response>
    void Show(const Response& response);
    void SetNewSeason(const std::string& id);
    void ForgetPoints();
    std::vector<int> NewStages() const;
    void ConsiderReward();
    void ResetContributions();
    DateTime TimeIn(int64_t milliseconds) const;

    void OnGuildChanged(Guild* guild);
    void AskService();
    Routine Resync();
    Routine Submit(int score);
    std::string Ticket() const;

    const AppConfig* deployment_ = nullptr;
    const DeviceSettings* device_ = nullptr;
    GameAllianceService* guildService_ = nullptr;
    GameWebService* web_ = nullptr;
    ITaskletRunner* tasklets_ = nullptr;
    TaskletPtr resyncingTask_;
    bool isInDoubt_ = false;  // something was told that the service has not confirmed
    int guildScore_ = 0;
    int contribution_ = 0;
    int dailyLimit_ = 0;
    DateTime seasonEnd_;
    DateTime dailyReset_;
};

}  // namespace grindle
