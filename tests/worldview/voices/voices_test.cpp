// What is heard of a fight: the announcer, the heroes and the crowd.
#include "config/gameplay/levels.h"
#include "config/meta/leaderboards.h"
#include "config/meta/levelling.h"
#include "config/meta/rewards.h"
#include "engine/render/stage/mesh_drawable.h"
#include "simulation/level/level_scores.h"
#include "worldview/arena/arena_look.h"
#include "worldview/arena/arena_plan.h"
#include "worldview/arena/audience.h"
#include "worldview/views/view_fixture.h"
#include "worldview/views/world_signals.h"
#include "worldview/voices/crowd_sounds_manager.h"
#include "worldview/voices/in_game_conversations_controller.h"

namespace grindle {
namespace {

// A fight of players 1 and 3 against 2 and 4.
class VoicesTest : public ViewTest {
  protected:
    // Builds a sound book in which each event has the same short tone, and writes down what is
    // posted. Voices are noted as event and item when their switch is set, the crowd as the event
    // alone when it plays.
    VoicesTest() {
        const char* const kTone = R"({"tones": [{"notes": "C4", "length": 0.4}]})";
        std::string book = "{";
        for (const char* event : {"vo-announcer", "vo-hero"}) {
            // The star lets one entry serve for whatever item a hero or the announcer says.
            book += '"' + std::string(event) + R"(": {"items": {"*": )" + kTone + "}},";
        }
        for (const char* event :
             {"cheer-high", "cheer-mid", "cheer-low", "boo-high", "boo-mid", "boo-low"}) {
            book += "\"crowd-" + std::string(event) + "\": " + kTone + ",";
        }
        // Replaces the comma after the last entry, which JSON does not allow.
        book.back() = '}';
        engine.audio.SetBook(SoundBook(book));
        engine.audio.observer = [this](const AudioPost& post) {
            const bool isLine = post.action == AudioAction::SetSwitch;
            if (isLine) heard += std::string(post.event) + ":" + std::string(post.item) + " ";
            if (post.event.starts_with("crowd") && post.action == AudioAction::Play) {
                heard += std::string(post.event) + " ";
            }
        };
        auto& hero = static_cast<CharacterEntityTemplate&>(content.Entity(TestContent::kHero));
        hero.voiceOverName = "vo-hero";
        content.Rules().maxPlayers = 4;
        // Heroes are back after one second, so a victim can be killed again by the next Kill.
        // Kills bring no score, which leaves the team scores to the tests that set them.
        content.Rules().steps[0]->respawnSeconds2dp = 100;
        content.Rules().steps[0]->scorePerKill = 0;
    }

    // Starts a match of four with just the one service that is tested. It is asked for once so
    // that it exists before the first kill.
    template <class Service>
    void Start() {
        StartScene(4, [&] {
            scope->BindSingle<IngameConversationSignal>();
            scope->BindComponent<Service>();
        });
        scope->Get<Service>();
        Run(30);
    }
    // Returns all that is heard from the kill until the frames are over. The usual 60 frames are
    // four seconds, longer than the respawn and the crowd's pause of three seconds, so one kill
    // does not silence the next.
    std::string Kill(int victim, int killer, int frames = 60) {
        heard.clear();
        match->Kill(victim, killer);
        Run(frames);
        return heard;
    }

    std::string heard;
};

class CrowdTest : public VoicesTest {
  protected:
    CrowdTest() {
        auto& crowd = content.Settings().crowdSounds.Make();
        crowd.enabled = true;
        crowd.secsBetweenEvents = 3;
        PlayerXpCalcsTemplate scoring;
        scoring.id = "scoring";
        scoring.topPlayerRows.emplace_back().Make();
        content.config.levelXpCals.emplace_back(std::move(scoring));
        content.config.levels[0]->scoring_id = "scoring";
    }
};

TEST_F(CrowdTest, IsOnTheUsersSide) {
    Start<CrowdSoundsManager>();
    // Kills in which player 1 has a part, as killer or victim, sound mid, and those between others
    // sound low. The side of the killer decides between cheer and boo.
    EXPECT_EQ(Kill(2, 1), "crowd-cheer-mid ");
    EXPECT_EQ(Kill(4, 3), "crowd-cheer-low ");
    EXPECT_EQ(Kill(3, 4), "crowd-boo-low ");
    EXPECT_EQ(Kill(1, 2), "crowd-boo-mid ");
    EXPECT_EQ(Kill(2, 2), "") << "his own fault";
    for (const int team : {1, 2}) {
        heard.clear();
        // Scores are set by hand, first 5 to 0 and then 5 to 5. Each frame of four seconds
        // outlasts the crowd's pause.
        World().Scores->SetTeamScore(team, 5);
        engine.RunFrame(4);
        EXPECT_EQ(heard, team == 1 ? "crowd-cheer-mid " : "crowd-boo-high ");
    }
}

TEST_F(CrowdTest, CatchesItsBreath) {
    Start<CrowdSoundsManager>();
    // The kills are two seconds apart. The second falls into the pause of three seconds and is
    // silent; the third comes four seconds after the first and is heard, so a silent kill does not
    // start the pause anew.
    Kill(2, 1, 30);
    EXPECT_EQ(Kill(4, 1, 30), "");
    EXPECT_EQ(Kill(2, 1, 30), "crowd-cheer-mid ");
}

TEST_F(CrowdTest, HopsWhileItCheersAndNotWhenItBoos) {
    Start<CrowdSoundsManager>();
    SceneObject& stands = engine.Create("stands");
    ArenaLook look;
    look.seats.x = 1;
    stands.Add<Audience>().TakeSeats(ArenaPlan{.half = {20, 12}}, look);
    // The crowd moves by a value of its material, so timeFill tells whether it hops.
    const Material& people = *stands.Children()[0]->Get<MeshRenderer>()->material;
    Kill(3, 4, 10);
    EXPECT_EQ(people.timeFill, 0);
    // Together with the ten frames before, this makes four seconds, so that the cheer is not lost
    // in the pause after the boo.
    Run(50);
    Kill(2, 1, 10);
    EXPECT_GT(people.timeFill, 0);
    Run(50);
    EXPECT_EQ(people.timeFill, 0) << "it calms down";
}

class ConversationsTest : public VoicesTest {
  protected:
    ConversationsTest() {
        auto& settings = content.Settings().conversationSettings.Make();
        for (auto* stats : {&settings.contributionStat, &settings.recentContributionStat}) {
            PlayerStatCalc kills;
            // Both scores count kills, one the killing blows and the other the recent kills. A
            // multiplier of 1000 in thousandths makes each kill worth 1.
            kills.stat = stats == &settings.contributionStat ? PlayerStatKey::KillingBlows
                                                             : PlayerStatKey::RecentKills;
            kills.multiplier3dp = 1000;
            stats->emplace_back(std::move(kills));
        }
        settings.onFireContributeScore = 3;
        settings.minRecentContribForCong = 2;
        settings.rangeCheckDistance = 5;
    }
};

// The lines build on each other, so their order matters. The second kill of player 1 reaches the 2
// needed for congratulations, and the third reaches the 3 for being on fire. His death ends the
// row, and the kill after it counts as a first one.
TEST_F(ConversationsTest, FollowTheUsersLife) {
    Start<InGameConversationsController>();
    EXPECT_EQ(Kill(3, 2), "vo-hero:respawn ");
    EXPECT_EQ(Kill(2, 1), "vo-hero:onKill vo-announcer:single-kill ");
    EXPECT_EQ(Kill(4, 1), "vo-hero:congratulate-team vo-announcer:heatingUp ");
    EXPECT_EQ(Kill(2, 1), "vo-hero:congratulate-team vo-announcer:onFire ");
    EXPECT_EQ(Kill(4, 1), "vo-hero:congratulate-team vo-announcer:triple-kill ");
    EXPECT_EQ(Kill(1, 2), "vo-hero:onShutDown vo-announcer:shut-down ");
    EXPECT_EQ(Kill(2, 1), "vo-hero:onKill vo-announcer:single-kill ") << "he begins anew";
}

}  // namespace
}  // namespace grindle
