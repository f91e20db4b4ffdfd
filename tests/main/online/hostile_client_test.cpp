// One player cannot disturb the match of another, whatever he sends. For longer than a moment:
//
//     GRINDLE_HOSTILE_SECONDS=600 build/asan/tests/main_tests --gtest_filter='HostileClient.*'
#include <gtest/gtest.h>

#include <cstdlib>
#include <random>
#include <sstream>

#include "config/gameplay/levels.h"
#include "config/gameplay/modifiers.h"
#include "config/rules/joining.h"
#include "foundation/text/base64.h"
#include "main/match/match_setup.h"
#include "main/match/scripted_player.h"
#include "main/online/online_game.h"
#include "net/match/matchmaking/match_player.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/services/encoded_records.h"
#include "net/match/services/services.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/frame_input.h"
#include "simulation/io/world_io.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;
using Bits = std::vector<uint8_t>;

// Sits in the room of somebody else, and sends there what no honest client would.
class Attacker {
  public:
    Attacker(TestServices& services, const WorldPlayerTO& victim, unsigned seed)
        : services_(services), victim_(victim), random_(seed) {}

    void Enter(const std::string& room) {
        room_ = room;
        JoinMatchRequest request;
        request.varnel = "mallory";
        request.roomId = room;
        request.profile = ToBase64(ForgedPlayer());
        const auto answer = services_.matches.Answer("/join", TesselJson::Serialize(&request));
        const auto seat = TesselJson::Deserialize<QuickMatchResponse>(*answer);
        line_ = std::make_shared<RelayLine>();
        line_->send = [](std::span<const uint8_t>) {};
        Tell(Codes::REQUEST_AUTHENTICATE, *FromBase64(seat->authPayload));
        Tell(Codes::REQUEST_SYNC_CODE, {0});
        number_ = line_->player;
    }
    int Number() const { return number_; }
    // What the others have sent, to be sent again.
    void Overhear(const FrameMessage& message) {
        overheard_[random_() % overheard_.size()] = message;
    }

    void Attack() {
        switch (Below(6)) {
            case 0:
                return Tell(WorldIO::CODE_JOIN_TEAM, JoinAs(ForgedPlayer()));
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
        BufferIO message;
        message.Write(code);
        message.WriteSized(payload);
        SendRaw(message.GetBytes(0));
    }
    void SendRaw(const Bits& bytes) {
        try {
            services_.matches.Receive(line_, bytes);
        } catch (const Error&) {  // the relay hangs up
            Enter(room_);
        }
    }

    // Not a right one by chance: he would simply play.
    uint8_t AnyCode() {
        const uint8_t code = Byte();
        return code == WorldIO::CODE_JOIN_TEAM || code == Codes::REQUEST_AUTHENTICATE ? 0 : code;
    }
    void Again(bool changed) {
        FrameMessage message = overheard_[Below(overheard_.size())];
        const bool mayChange = message.code != WorldIO::CODE_JOIN_TEAM && !message.payload.empty();
        if (changed && mayChange) message.payload[Below(message.payload.size())] = Byte();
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
    Bits JoinAs(const WorldPlayerTO& player) {
        BufferIO join;
        join.Write(static_cast<int>(Below(5)) - 1);
        join.Write(false);
        join.WriteSized(player.ToBytes());
        return join.GetBytes(0);
    }
    Bits JoinAsVictim() {
        BufferIO join;
        join.Write(static_cast<int>(Below(5)) - 1);
        join.Write(true);
        join.Write(victim_.varnel);
        return join.GetBytes(0);
    }

    TestServices& services_;
    const WorldPlayerTO& victim_;
    std::mt19937 random_;
    std::string room_;
    RelayLinePtr line_;
    int number_ = 0;
    std::vector<FrameMessage> overheard_{50};
};

// Plays the frames of a match without what one of the players sent.
class Undisturbed : public Live {
  public:
    Undisturbed(GameWorld& disturbed, Attacker& attacker)
        : disturbed_(disturbed), attacker_(attacker), setup_(disturbed.Setup.GetCopy()) {
        setup_->RecordIO = false;
        setup_->UserVarnel.clear();
        setup_->LogHandler = nullptr;
        world_ = std::make_unique<GameWorld>(*setup_);
        WorldComponentsInstaller::AddComponentsTo(*world_);
        disturbed.IO->FrameStartReceived.Add(Bind<&Undisturbed::OnFrameStart>(this));
        disturbed.IO->FrameEnded.Add(Bind<&Undisturbed::OnFrameEnd>(this));
    }
    int Frames() const { return frames_; }  // that were equal; -1 once one was not

  private:
    void OnFrameStart(int frame, std::span<const uint8_t> entries) {
        frame_ = frame;
        messages_.clear();
        BufferIO input(entries);
        while (const auto entry = TryReadSyncMessage(input)) {
            if (entry->sender == attacker_.Number()) continue;
            const auto payload = entry->payload.Unread();
            messages_.push_back({entry->sender, entry->code, {payload.begin(), payload.end()}});
            if (entry->code < 190) attacker_.Overhear(messages_.back());
        }
    }
    void OnFrameEnd() {
        ApplyFrame(*world_->IO, frame_, messages_);
        // The other bits count the bytes that came, his among them.
        const auto hash = [](const GameWorld& world) {
            return static_cast<uint32_t>(world.GetStateHashCode()) >> GameWorld::STATE_HASH_IO_BITS;
        };
        if (frames_ < 0) return;
        frames_ = hash(disturbed_) == hash(*world_) ? frames_ + 1 : -1;
        EXPECT_GE(frames_, 0) << "frame " << frame_;
    }

    GameWorld& disturbed_;
    Attacker& attacker_;
    std::unique_ptr<WorldSetup> setup_;
    std::unique_ptr<GameWorld> world_;
    int frame_ = 0;
    std::vector<FrameMessage> messages_;
    int frames_ = 0;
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

    // A friend's room, or so it seems. Either there is no match, or one that can be played.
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
        const auto joined = game.program.Matchmaking().JoinRoom({.roomToJoin = room});
        ASSERT_TRUE(game.RunUntil([&] { return joined->completed; }));
        if (joined->result != RoomResult::Success) return;
        const SetupPtr setup = game.program.Matchmaking().CurrentRoom()->setup;
        WorldSetup worldSetup(setup.get(), &game.program.config.Game.Cache());
        worldSetup.LogErrorHandler = [](const std::string& text) { ADD_FAILURE() << text; };
        GameWorld world(worldSetup);
        WorldComponentsInstaller::AddComponentsTo(world);
        for (int frame = 1; frame < 30; ++frame) ApplyFrame(*world.IO, frame, {});
    }

    // Returns how many of its frames were as they would have been without the attacker.
    int PlayAMatch(const std::string& level, int seed, Clock::time_point end) {
        game.Search(level, seed);
        LevelScene* match = nullptr;
        game.RunUntil([&] { return (match = game.Find<LevelScene>()) || game.Dialog(); });
        if (!match) return -1;
        Undisturbed undisturbed(match->World(), attacker);
        const WorldPlayerTO profile = game.Get<IMatchPlayer>().CreateWorldPlayerTO(nullptr);
        ScriptedPlayer hero(match->World(), profile);
        attacker.Enter(game.program.Matchmaking().CurrentRoom()->id);
        int seen = -1;
        while (!match->World().HasEnded() && Clock::now() < end) {
            // As much as a line carries: whoever chokes the relay itself is for the relay to stop.
            if (std::exchange(seen, match->World().Frame()) != match->World().Frame()) {
                for (int i = 0; i < 5; ++i) attacker.Attack();
            }
            game.Frame();
            hero.Step();
            if (undisturbed.Frames() < 0 || game.Dialog()) return -1;
            CheckLog();
        }
        game.Run(0.2);  // he tells the relay that he has finished
        return undisturbed.Frames();
    }

    CapturedLog log;
    int forgedRooms = 0;
    TestServices services{0, 20};
    OnlineGame game{services};
    Attacker attacker{services, game.program.profile, 1};
};

TEST_F(HostileClient, DisturbsNobody) {
    ASSERT_TRUE(game.ReachMenu());
    const Clock::time_point end = End();
    int frames = 0;
    for (int round = 0; round == 0 || Clock::now() < end; ++round) {
        for (const auto& level : game.program.config.Game.Data().levels) {
            if (IsPlayedOffline(*level) || (round + frames > 0 && Clock::now() >= end)) continue;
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

}  // namespace
}  // namespace grindle
