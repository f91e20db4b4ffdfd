// One player cannot disturb the match of another, whatever he sends. For longer than a moment:
//
//     GRINDLE_HOSTILE_SECONDS=600 build/asan/tests/main_tests --gtest_filter='HostileClient.*'
#include <gtest/gtest.h>

#include <cstdlib>
#include <random>
#include <sstream>

#include "config/gameplay/emotes.h"
#include "config/gameplay/levels.h"
#include "config/gameplay/modifiers.h"
#include "config/meta/arenas.h"
#include "config/meta/gear_levels.h"
#include "foundation/text/base64.h"
#include "foundation/utils/lists.h"
#include "main/headless/scripted_player.h"
#include "main/online/seat.h"
#include "main/program/match_setup.h"
#include "main/support/online_game.h"
#include "net/match/matchmaking/match_player.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/services/encoded_records.h"
#include "net/match/services/services.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/io/frame_input.h"
#include "simulation/io/world_io.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;
using Bits = Seat::Bits;

// An attacker who sits in the room of somebody else, and sends there what no honest client would.
class Attacker {
  public:
    Attacker(TestServices& services, const WorldPlayerTO& victim, unsigned seed)
        : seat_(services), victim_(victim), random_(seed) {}

    void Enter(const std::string& room) {
        room_ = room;
        seat_.Enter(room, ForgedPlayer());
        number_ = seat_.Number();
    }
    int Number() const { return number_; }
    // Keeps what others have sent, to send it again; but not their record, with which he would
    // simply play.
    void Overhear(const FrameMessage& message) {
        if (message.code == WorldIO::CODE_JOIN_TEAM) return;
        overheard_[random_() % overheard_.size()] = message;
    }

    void Attack() {
        switch (Below(6)) {
            case 0:
                return Tell(WorldIO::CODE_JOIN_TEAM,
                            Seat::JoinAs(static_cast<int>(Below(5)) - 1, ForgedPlayer()));
            case 1:
                return Tell(WorldIO::CODE_JOIN_TEAM, JoinAsVictim());
            case 2:
                return Again(false);
            case 3:
                return Again(true);
            case 4:
                return Tell(AnyCode(), Noise(Below(5) == 0 ? 5000 : 40));
            default:
                if (Below(50) != 0) return;
                SendRaw(Noise(500));  // not even messages, after which nobody listens to him
                Enter(room_);
        }
    }

    // A setup that is nearly right, or not at all.
    Bits ForgedSetup(const WorldSetupTO& right) {
        Bits bytes = Copy(right.ToBytes());
        for (size_t i = Below(4); i > 0; --i) bytes[Below(bytes.size())] = Byte();
        if (Below(4) == 0) bytes.resize(Below(bytes.size()));
        return Below(10) == 0 ? Noise(100) : bytes;
    }

  private:
    size_t Below(size_t limit) { return random_() % limit; }
    uint8_t Byte() { return static_cast<uint8_t>(random_()); }
    Bits Noise(size_t most) {
        Bits noise(Below(most));
        std::ranges::generate(noise, [this] { return Byte(); });
        return noise;
    }
    static Bits Copy(std::span<const uint8_t> bytes) { return {bytes.begin(), bytes.end()}; }

    void Tell(uint8_t code, const Bits& payload) {
        try {
            seat_.Tell(code, payload);
        } catch (const Error&) {  // the relay hangs up
            Enter(room_);
        }
    }
    void SendRaw(const Bits& bytes) {
        try {
            seat_.SendRaw(bytes);
        } catch (const Error&) {
            Enter(room_);
        }
    }

    // Any code but the right one, with which he would simply play.
    uint8_t AnyCode() {
        const uint8_t code = Byte();
        return code == WorldIO::CODE_JOIN_TEAM || code == Codes::REQUEST_AUTHENTICATE ? 0 : code;
    }
    void Again(bool changed) {
        FrameMessage message = overheard_[Below(overheard_.size())];
        Bits& payload = message.payload;
        if (changed && !payload.empty()) payload[Below(payload.size())] = Byte();
        Tell(message.code, message.payload);
    }

    WorldPlayerTO ForgedPlayer() {
        WorldPlayerTO player = victim_;
        player.varnel = "mallory";
        switch (Below(4)) {
            case 0: {
                ValueModifier modifier;
                modifier.tag_id = 1;
                modifier.add3dp = 5'000'000;
                player.modifiers.emplace_back(std::move(modifier));
                break;
            }
            case 1:
                player.characters[0]->card->level = 1000;
                break;
            case 2:
                player.characters[0]->card->template_id = 4711;
                break;
            default:
                player.name.assign(100'000, 'x');
        }
        return player;
    }
    Bits JoinAsVictim() {
        BufferIO join;
        join.Write(static_cast<int>(Below(5)) - 1);
        join.Write(true);
        join.Write(victim_.varnel);
        return join.GetBytes(0);
    }

    Seat seat_;
    const WorldPlayerTO& victim_;
    std::mt19937 random_;
    std::string room_;
    int number_ = 0;
    std::vector<FrameMessage> overheard_{50};
};

// Plays the frames of a match again, in a world without views, and compares the two.
class SecondWorld : public Live {
  public:
    explicit SecondWorld(GameWorld& match, const std::string& user = {})
        : match_(match), setup_(match.Setup.GetCopy()) {
        setup_->RecordIO = false;
        setup_->UserVarnel = user;
        setup_->LogHandler = nullptr;
        if (!user.empty()) setup_->LogErrorHandler = [](const std::string&) {};
        world_ = std::make_unique<GameWorld>(*setup_);
        WorldComponentsInstaller::AddComponentsTo(*world_);
        match.IO->FrameStartReceived.Add(Bind<&SecondWorld::OnFrameStart>(this));
        match.IO->FrameEnded.Add(Bind<&SecondWorld::OnFrameEnd>(this));
    }
    GameWorld& World() { return *world_; }
    // Plays the noted frames between two pictures, which take no longer for it.
    void CatchUp() {
        for (const Frame& frame : std::exchange(frames_, {})) {
            ApplyFrame(*world_->IO, frame.number, WhatIsHeard(frame.entries));
            if (equal_ < 0) continue;
            equal_ = frame.hash == HashOf(*world_) ? equal_ + 1 : -1;
            EXPECT_GE(equal_, 0) << "frame " << frame.number;
        }
    }
    int Frames() const { return equal_; }  // that were equal; -1 once one was not

  protected:
    virtual bool Hears(const FrameMessage&) { return true; }

  private:
    void OnFrameStart(int frame, std::span<const uint8_t> entries) {
        frames_.push_back({frame, {entries.begin(), entries.end()}, 0});
    }
    void OnFrameEnd() { frames_.back().hash = HashOf(match_); }
    std::vector<FrameMessage> WhatIsHeard(const Bits& entries) {
        std::vector<FrameMessage> messages;
        BufferIO input(entries);
        while (const auto entry = TryReadSyncMessage(input)) {
            const auto payload = entry->payload.Unread();
            FrameMessage message{entry->sender, entry->code, {payload.begin(), payload.end()}};
            if (Hears(message)) messages.push_back(std::move(message));
        }
        return messages;
    }
    // The hash of a state without the bits that count the bytes that came, those left out here
    // among them.
    static uint32_t HashOf(const GameWorld& world) {
        return static_cast<uint32_t>(world.GetStateHashCode()) >> GameWorld::STATE_HASH_IO_BITS;
    }

    struct Frame {
        int number;
        Bits entries;
        uint32_t hash;
    };

    GameWorld& match_;
    std::unique_ptr<WorldSetup> setup_;
    std::unique_ptr<GameWorld> world_;
    std::vector<Frame> frames_;  // to be played
    int equal_ = 0;
};

// A second world without what one of the players sent.
class Undisturbed : public SecondWorld {
  public:
    Undisturbed(GameWorld& disturbed, Attacker& attacker)
        : SecondWorld(disturbed), attacker_(attacker) {}

  private:
    bool Hears(const FrameMessage& message) override {
        if (message.sender == attacker_.Number()) return false;
        if (message.code < 190) attacker_.Overhear(message);
        return true;
    }

    Attacker& attacker_;
};

// A cheater who has a hero, walks and shoots as everybody does, and tries to get more out of it.
class Cheater {
  public:
    Cheater(GameWorld& match, TestServices& services, const std::string& room,
            const WorldPlayerTO& victim)
        : victim_(victim), profile_(victim), seat_(services), mind_(match, "mallory") {
        profile_.varnel = "mallory";
        profile_.characters.clear();
        for (const auto& card : match.Setup.Config.characterCards) {
            CharacterTO character;
            character.card.Make().template_id = card->id;
            profile_.characters.emplace_back(std::move(character));
        }
        profile_.name.assign(128, '\n');
        profile_.name.append(128, '@');
        io_.QueueHandler = [this](uint8_t code, const Bits& message, bool) {
            seat_.Tell(code, message);
        };
        io_.OnFramesCaughtUpToLive();
        seat_.Enter(room, profile_);
    }
    int Frames() const { return mind_.Frames(); }
    const Entity* Hero() { return mind_.World().Players->UserEntity(); }
    int Heroes() const { return heroes_; }

    void Play() {
        mind_.CatchUp();
        if (std::exchange(lastHero_, Hero()) != Hero()) ++heroes_;
        hero_.Step();
    }

    // Cheats in every way. Nonsense comes last: nothing after it would be read.
    void Cheat() {
        UseWhatHeMayNot();
        const GameConfig& config = mind_.World().Setup.Config;
        for (int i = 0; i < 100; ++i) {
            io_.UserEmote(*config.emotes[i % config.emotes.size()]);
        }
        for (int i = 0; i < 100; ++i) {
            seat_.Tell(i % 2 == 0 ? WorldIO::CODE_CONTROL_HERO : 250, {1});
        }
    }

  private:
    // Takes over the accounts of others: everybody knows them. Each record that is kept costs the
    // others memory.
    void TakeOver() {
        WorldPlayerTO record = victim_;
        seat_.Tell(WorldIO::CODE_JOIN_TEAM, Seat::JoinAs(-1, record));
        record.varnel = profile_.varnel;
        for (int i = 0; i < 20; ++i) {
            record.avatarId = static_cast<uint32_t>(i);
            seat_.Tell(WorldIO::CODE_JOIN_TEAM, Seat::JoinAs(-1, record));
        }
    }
    void UseWhatHeMayNot() {
        const GameWorld& world = mind_.World();
        const GameConfig& config = world.Setup.Config;
        WorldPlayerTO strong = profile_;
        for (const auto& gem : config.gearGems) {
            for (int i = 0; i < 24; ++i) {
                strong.modifiers.insert(strong.modifiers.end(), gem->passiveModifiers.begin(),
                                        gem->passiveModifiers.end());
            }
        }
        seat_.Tell(WorldIO::CODE_JOIN_TEAM, Seat::JoinAs(-1, strong));
        TakeOver();
        const Entity* hero = Hero();
        if (!hero || !hero->IsAlive()) return;
        const FVector from = hero->Position();
        const FVector far = from + FVector::FromWhole(world.Frame() % 2 == 0 ? 25 : -25, 3);
        const size_t next = static_cast<size_t>(world.Frame()) % profile_.characters.size();
        io_.UserChooseHero(*profile_.characters[next], true);
        io_.UserHeroStartWeapon(WeaponTypeAssignment::Primary, FVector::FromWhole(1, 0));
        for (auto weapon : {WeaponTypeAssignment::StartUltimate, WeaponTypeAssignment::Ultimate,
                            WeaponTypeAssignment::Primary, WeaponTypeAssignment::Secondary}) {
            io_.UserHeroUseWeapon(weapon, from, far, std::max(1, world.Frame() - 5));
        }
        io_.UserHeroStartWeapon(WeaponTypeAssignment::Secondary, FVector::FromWhole(46'818, 1));
        io_.UserHeroControl(from, from + FVector::FromWhole(46'818, 1),
                            WeaponTypeAssignment::Primary, FVector::FromWhole(46'818, 1));
    }

    const WorldPlayerTO victim_;
    WorldPlayerTO profile_;
    Seat seat_;
    SecondWorld mind_;
    WorldIO& io_ = *mind_.World().IO;
    ScriptedPlayer hero_{mind_.World(), profile_};
    const Entity* lastHero_ = nullptr;
    int heroes_ = 0;
};

class HostileClient : public testing::Test {
  protected:
    using Clock = std::chrono::steady_clock;

    static Clock::time_point End() {
        const char* wanted = std::getenv("GRINDLE_HOSTILE_SECONDS");
        const std::chrono::duration<double> time(wanted ? std::atof(wanted) : 5);
        return Clock::now() + std::chrono::duration_cast<Clock::duration>(time);
    }

    // Exceptions that somebody caught have a hash for a number; nobody expects any.
    void CheckLog() {
        std::istringstream lines(log.Take());
        for (std::string line; std::getline(lines, line);) {
            EXPECT_LT(std::atoi(line.c_str()), 900'000'000) << line;
        }
    }

    // Visits a friend's room, or so it seems. Either there is no match, or one that can be played.
    void VisitForgedRoom(const WorldSetupTO& right) {
        const auto bytes = attacker.ForgedSetup(right);
        QuickMatchRequest forged;
        forged.varnel = "mallory" + std::to_string(++forgedRooms);
        forged.shard = "forged";
        forged.maxPlayers = 10;
        forged.levelSetup = ToBase64(bytes);
        const auto answer = services.matches.Answer("/quick", TesselJson::Serialize(&forged));
        const auto room = std::make_shared<MultiplayerRoom>();
        room->id = TesselJson::Deserialize<QuickMatchResponse>(*answer)->roomId;
        const auto joined = game.Matchmaking().JoinRoom({.roomToJoin = room});
        ASSERT_TRUE(game.RunUntil([&] { return joined->completed; }));
        if (joined->result != RoomResult::Success) return;
        const SetupPtr setup = game.Matchmaking().CurrentRoom()->setup;
        WorldSetup worldSetup(setup.get(), &game.config.Game.Cache());
        worldSetup.LogErrorHandler = [](const std::string& text) { ADD_FAILURE() << text; };
        GameWorld world(worldSetup);
        WorldComponentsInstaller::AddComponentsTo(world);
        for (int frame = 1; frame < 30; ++frame) ApplyFrame(*world.IO, frame, {});
    }

    LevelScene* FindMatch(const std::string& level, int seed) {
        game.Search(level, seed);
        LevelScene* match = nullptr;
        game.RunUntil([&] { return (match = game.Find<LevelScene>()) || game.Dialog(); });
        return match;
    }

    // Plays a match, and returns how many of its frames were as they would have been without the
    // attacker.
    int PlayAMatch(const std::string& level, int seed, Clock::time_point end) {
        LevelScene* match = FindMatch(level, seed);
        if (!match) return -1;
        Undisturbed undisturbed(match->World(), attacker);
        const WorldPlayerTO profile = game.Get<IMatchPlayer>().CreateWorldPlayerTO(nullptr);
        ScriptedPlayer hero(match->World(), profile);
        attacker.Enter(game.Matchmaking().CurrentRoom()->id);
        int seen = -1;
        // Some frames are played even where the way here has taken all the time, if any come.
        const Clock::time_point last = std::max(end, Clock::now() + std::chrono::minutes(1));
        const auto isOver = [&] { return Clock::now() >= (undisturbed.Frames() > 0 ? end : last); };
        while (!match->World().HasEnded() && !isOver()) {
            // The attacker sends as much as a line carries: whoever chokes the relay itself is for
            // the relay to stop.
            if (std::exchange(seen, match->World().Frame()) != match->World().Frame()) {
                for (int i = 0; i < 5; ++i) attacker.Attack();
            }
            game.Frame();
            hero.Step();
            undisturbed.CatchUp();
            if (undisturbed.Frames() < 0 || game.Dialog()) return -1;
            CheckLog();
        }
        game.Run(0.2);  // he tells the relay that he has finished
        return undisturbed.Frames();
    }

    // Plays a match to its end. Returns how long each picture took, the shortest first.
    std::vector<double> PlayWithACheater(bool cheats) {
        std::vector<double> pictures;
        LevelScene* match = FindMatch("scrapyard", 1);
        if (!match) ADD_FAILURE() << "no match";
        if (!match) return pictures;
        GameWorld& world = match->World();
        const WorldPlayerTO profile = game.Get<IMatchPlayer>().CreateWorldPlayerTO(nullptr);
        Cheater cheater(world, services, game.Matchmaking().CurrentRoom()->id, profile);
        ScriptedPlayer hero(world, profile);
        int seen = -1;
        constexpr double kLongest = 120;  // a match without frames never ends
        double time = 0;
        while (!world.HasEnded() && cheater.Frames() >= 0 && !game.Dialog() && time < kLongest) {
            if (std::exchange(seen, world.Frame()) != world.Frame()) {
                cheater.Play();
                if (cheats) cheater.Cheat();
            }
            time += game.Frame();
            hero.Step();
            pictures.push_back(game.pictureSeconds);
            CheckLog();
        }
        EXPECT_TRUE(world.HasEnded()) << "after " << time << " seconds";
        EXPECT_TRUE(world.Players->IsUserIn()) << "somebody else has his hero";
        EXPECT_GT(cheater.Heroes(), 0);
        std::cout << cheater.Frames() << " frames alike, " << cheater.Heroes() << " heroes\n";
        game.Run(0.2);  // he tells the relay that he has finished
        std::ranges::sort(pictures);
        return pictures;
    }

    CapturedLog log;
    int forgedRooms = 0;
    TestServices services{0, 20};
    OnlineGame game{services};
    Attacker attacker{services, game.profile, 1};
};

TEST_F(HostileClient, DisturbsNobody) {
    ASSERT_TRUE(game.ReachMenu());
    const Clock::time_point end = End();
    const GameConfig& data = game.config.Game.Data();
    int frames = 0;
    for (int round = 0; round == 0 || Clock::now() < end; ++round) {
        for (const auto& level : data.levels) {
            const bool isSearched = Contains(data.arenas.front()->levels(), level.Get());
            if (!isSearched || (round + frames > 0 && Clock::now() >= end)) continue;
            SCOPED_TRACE(level->id + " " + std::to_string(round));
            const auto wanted = MakeSetup(level->id, round + 1);
            for (int i = 0; i < 20; ++i) VisitForgedRoom(*wanted);
            const int played = PlayAMatch(level->id, round + 1, end);
            ASSERT_GT(played, 0);
            frames += played;
            game.Get<LoadMainMenuSignal>().Dispatch();
            ASSERT_TRUE(game.RunUntil([&] { return game.Find<MainMenu>() != nullptr; }));
        }
    }
    std::cout << frames << " frames as without the attacker\n";
}

// A match as with any other player, and one in which he cheats.
TEST_F(HostileClient, HoldsUpNobodyWithAHeroOfHisOwn) {
    constexpr double kWithDrawing = 5;  // times as long takes a picture that is also seen
    ASSERT_TRUE(game.ReachMenu());
    const std::vector<double> usual = PlayWithACheater(false);
    ASSERT_FALSE(HasFailure());
    game.Get<LoadMainMenuSignal>().Dispatch();
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<MainMenu>() != nullptr; }));
    const std::vector<double> disturbed = PlayWithACheater(true);
    ASSERT_FALSE(HasFailure());
    const auto slowest = [](const std::vector<double>& pictures, size_t percent) {
        return 1000 * pictures[(pictures.size() - 1) * percent / 100];
    };
    EXPECT_LT(slowest(disturbed, 99), 2 * kWithDrawing * slowest(usual, 99));
    EXPECT_FALSE(services.gameWeb.replays.empty());
    for (const auto& [room, replay] : services.gameWeb.replays) {
        EXPECT_LT(replay.size(), 1'000'000u) << "which everybody would upload";
    }
    for (size_t percent : {50, 99, 100}) {
        std::cout << percent << " % of pictures within " << slowest(usual, percent) << " ms, and "
                  << slowest(disturbed, percent) << " ms with the cheater\n";
    }
}

}  // namespace
}  // namespace grindle
