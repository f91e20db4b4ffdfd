#include "simulation/core/world.h"

#include <gtest/gtest.h>

#include <thread>

#include "config/gameplay/level_rules.h"
#include "config/transfer/match.h"
#include "simulation/core/world_log.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_tasks.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

TEST(World, HashesItsStateAsEverybodyDoes) {
    const TestMatch match({}, 0);
    WorldSetup setup(match.setupTO.Get(), &match.config.Cache());
    setup.LogErrorHandler = [](const std::string&) {};
    GameWorld world(setup);
    world.IO->OnFrameStart(1, {});
    world.IO->OnFrameEnd();
    EXPECT_EQ(GameWorld::CreateWorldHashString(world.GetStateHashCode()), "399DC.1D");
    EXPECT_EQ(GameWorld::CreateWorldHashString(-1), "FFFFF.FFF");
    EXPECT_THROW(world.AddComponent<WorldTasksRunner>(), Error);
}

TEST(World, RefusesWhatCannotBePlayed) {
    TestMatch match({}, 0);
    WorldSetupTO noLevel;
    EXPECT_THROW(WorldSetup(nullptr, &match.config.Cache()), Error);
    EXPECT_THROW(WorldSetup(&noLevel, &match.config.Cache()), Error);
    EXPECT_THROW(WorldSetup(match.setupTO.Get(), nullptr), Error);
    WorldSetup setup(match.setupTO.Get(), &match.config.Cache());
    EXPECT_THROW(GameWorld world(setup), Error) << "nobody hears of errors";
    TestContent noSteps;
    noSteps.Rules().steps.clear();
    EXPECT_THROW(TestMatch{noSteps}, Error);
}

// The log has the same text as ever, and also the objects that it is about.
TEST(World, TellsTheLogWhomItMeans) {
    struct Reader : Loggable {
        std::string text;
        std::vector<const Live*> objects;
        void Log(const LogMessage& message) override {
            text = Logger::GetStringOf(message.values);
            for (const LogValue& value : message.values) {
                const auto* object = std::get_if<LogValue::Object>(&value.Get());
                if (object) objects.push_back(object->live.Get());
            }
        }
    };
    TestMatch match;
    match.Start();
    const Entity& one = match[0].HeroOf(1);
    const Entity& two = match[0].HeroOf(2);
    WorldSetup& setup = match[0].setup;
    const auto before = setup.LogHandler;
    const auto reader = std::make_shared<Reader>();
    Logger::Init({reader});
    LogWorld(setup);
    match[0].world.Scores->Log(one, " met ", two, " (", one, "), ", 3, " times");
    Logger::Init({CapturedLog::Usual});
    setup.LogHandler = before;
    EXPECT_EQ(reader->text,
              one.ToString() + " met " + two.ToString() + " (" + one.ToString() + "), 3 times");
    EXPECT_EQ(reader->objects, (std::vector<const Live*>{&one, &two}));
}

TEST(World, EndsOnceWithItsResult) {
    TestMatch match;
    match.Start();
    GameWorld& world = match[0].world;
    world.Scores->SetTeamScore(2, 3);
    match[1].world.Scores->SetTeamScore(2, 3);
    match.Run(60 * 16);
    ASSERT_TRUE(world.HasEnded()) << "the time is up";
    const int lastFrame = world.Frame();
    match.Run();
    EXPECT_EQ(world.Frame(), lastFrame);
    const WorldResultTO& result = *world.EndResult();
    EXPECT_EQ(result.scoresByTeam, (List<int>{0, 3}));
    ASSERT_EQ(result.teams.size(), 2u);
    ASSERT_EQ(result.teams[1]->players.size(), 1u);
    EXPECT_EQ(result.teams[1]->players[0]->varnel, "account2");
}

TEST(WorldRandom, DrawsTheKnownNumbers) {
    WorldRandom random;
    random.SetSeed(1);
    EXPECT_EQ(random.State(), (std::array{36969, 176904000}));
    for (int known : {1661456011, 467032730, 407686298, 1583167885}) {
        EXPECT_EQ(random.GetNext(), known);
    }
    random.SetSeed(-7);
    EXPECT_EQ(random.State(), (std::array{-1872425696, 574487999}));
    EXPECT_EQ(random.GetNext(), 943106029);
    random.SetSeed(1);
    EXPECT_EQ(random.Range(FixedNumber::FromInt(10), FixedNumber::FromInt(20)).RawValue, 1184110);
    const auto state = random.State();
    random.Range(5, 5);
    random.NextIndex(0);
    random.Chance(FixedNumber::One);
    random.Chance(FixedNumber::Zero);
    random.Chance2dp(100);
    EXPECT_EQ(random.State(), state) << "nothing is drawn where nothing is open";
}

Routine Note(GameWorld& world, std::vector<int>& frames) {
    frames.push_back(world.Frame());
    co_await NextFrame{};
    frames.push_back(world.Frame());
    co_await FixedNumber::One;
    frames.push_back(world.Frame());
}
Routine Nest(GameWorld& world, std::vector<int>& frames) {
    co_await Note(world, frames);
    frames.push_back(world.Frame());
}

TEST(WorldTasks, WaitInFrames) {
    TestMatch match;
    GameWorld& world = match[0].world;
    std::vector<int> frames;
    world.Tasks->Start(Note(world, frames), nullptr);
    match.Run(25);
    EXPECT_EQ(frames, (std::vector{1, 2, 19})) << "a second is 17 frames later";

    frames.clear();
    WorldTask& stopped = world.Tasks->Start(Note(world, frames), nullptr);
    stopped.Stop();
    world.Tasks->Start(Nest(world, frames), nullptr);
    match.Run(25);
    EXPECT_EQ(frames, (std::vector{27, 28, 45, 45})) << "goes on in the frame in which it ends";
}

TEST(WorldTasks, EndWithTheirEntity) {
    TestMatch match;
    match.Start();
    std::vector<int> frames;
    Entity& hero = match[0].Hero();
    match[0].world.Tasks->Start(Note(match[0].world, frames), &hero);
    hero.MarkForRemoval();
    match[1].HeroOf(1).MarkForRemoval();
    match.Run(5);
    EXPECT_TRUE(frames.empty());
}

// A match that everybody plays by the same script.
int PlayAlone() {
    TestMatch match;
    match.Start();
    for (int i = 0; i < 300 && !match[0].world.HasEnded(); ++i) {
        for (auto& client : match.clients) {
            const int side = client->playerId == 1 ? 1 : -1;
            client->world.IO->UserHeroUseWeapon(WeaponTypeAssignment::Primary, FVector(),
                                                FVector::FromWhole(20 * side, 0), 0);
        }
        match.Run();
    }
    return match[0].world.GetStateHashCode();
}

TEST(World, IsTheSameOnEveryThread) {
    int there = 0;
    std::thread other([&] { there = PlayAlone(); });
    const int here = PlayAlone();
    other.join();
    EXPECT_EQ(here, there);
}

}  // namespace
}  // namespace grindle
