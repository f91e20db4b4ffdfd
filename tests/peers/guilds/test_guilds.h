#pragma once

#include <map>
#include <string>
#include <vector>

#include "net/backend/game/guild_season.h"
#include "net/backend/game/sync.h"
#include "peers/guilds/test_topics.h"
#include "social/guilds/guild_messages.h"

namespace grindle {

// The guilds, who is in them and what they have reached together. Members hear of all that happens
// there. A few guilds stand from the start: one that is open, one that wants to be asked, and one
// that is full.
class TestGuilds {
  public:
    explicit TestGuilds(TestTopics& topics);

    // What players ask for. What cannot be is a Refusal.
    CreateAllianceResponse Found(const CreateAllianceRequest& request, const TestAccount& player);
    JoinAllianceResponse Join(const JoinAllianceRequest& request, const TestAccount& player);
    LeaveAllianceResponse Leave(const LeaveAllianceRequest& request, const TestAccount& player);
    GetAllianceMembersResponse ListMembers(const GetAllianceMembersRequest& request);
    GetAllianceMembershipResponse GetMembership(const TestAccount& player);
    GetAllianceRecommendationsResponse Recommend() const;
    UpdatePlayerDataResponse Update(const UpdatePlayerDataRequest& request,
                                    const TestAccount& player);

    // Where players are: at home, or in that match.
    void SetOnline(const std::string& varnel, bool isOnline);
    void SetMatch(const std::string& varnel, const std::string& room);

    // The season. Points count up to a limit for each day.
    void Describe(const std::string& varnel, SyncResponse& response);
    SubmitGuildSeasonResponse Submit(int score, const TestAccount& player);
    void EndSeason();
    void EndDay();

  private:
    struct Guild {
        AllianceTO record;
        std::vector<AllianceMemberTO> members;
        int points = 0;
    };

    Guild& Open(const std::string& name, AllianceType type, int members, int most);
    Guild& GetGuild(const std::string& id);
    Guild* GuildOf(const std::string& varnel);
    AllianceMemberTO* FindMember(const std::string& varnel);
    AllianceMemberTO& Add(Guild& guild, const AllianceMemberDataTO& player,
                          const std::string& varnel);
    template <class Notice>
    void TellMembers(const Guild& guild, const Notice& notice);
    template <class Response>
    void WriteSeason(const std::string& varnel, Response& response);

    TestTopics& topics_;
    std::map<std::string, Guild> guilds_;
    int season_ = 1;
    int64_t seasonEnd_;
    int64_t dayEnd_;
};

// The guild service, which answers the same calls under two names.
class TestAllianceService : public BatchedService {
  public:
    TestAllianceService(std::string name, TestGuilds& guilds);
    std::string Name() const override { return name_; }

  private:
    const std::string name_;
};

}  // namespace grindle
