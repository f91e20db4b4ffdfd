#pragma once

#include <array>
#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "config/gameplay/enums.h"
#include "config/transfer/match.h"
#include "foundation/bytes/buffer_io.h"
#include "foundation/math/fvector.h"
#include "foundation/signals/fast_signal.h"
#include "foundation/signals/signal.h"
#include "simulation/core/component.h"
#include "simulation/io/user_player_input_duping.h"

namespace grindle {

class PlayersValidation;
class WorldPlayer;
struct EmoteTemplate;

// The only way into the simulation, and the only way out for what the user does. Nothing that a
// player does touches the world at once: it travels as a small message to the relay and comes back
// to everybody, the player included, in a numbered frame. io.md describes the bytes.
class WorldIO : public AbstractWorldComponent {
  public:
    // These messages come inside frames:
    static constexpr uint8_t CODE_JOIN_TEAM = 110;
    static constexpr uint8_t CODE_CHOOSE_HERO = 111;
    static constexpr uint8_t CODE_CONTROL_HERO = 112;
    static constexpr uint8_t CODE_HERO_USE_WEAPON = 113;
    static constexpr uint8_t CODE_HERO_START_WEAPON = 114;
    static constexpr uint8_t CODE_HERO_STOP_WEAPON = 115;
    static constexpr uint8_t CODE_VALIDATE_HASH = 116;
    static constexpr uint8_t CODE_EMOTE_INGAME = 117;
    static constexpr uint8_t CODE_PLAYER_ACTIVITY = 118;
    static constexpr uint8_t CODE_PLAYER_USED_CHEAT = 119;
    static constexpr uint8_t CODE_NODE_INTERACTION = 121;
    static constexpr uint8_t CODE_TEAM_WEAPON = 122;
    static constexpr uint8_t CODE_SERVER_STOPPED = 195;
    static constexpr uint8_t CODE_SERVER_PLAYER_LEFT = 196;
    static constexpr uint8_t CODE_SERVER_PLAYER_JOIN = 197;
    // These come around frames:
    static constexpr uint8_t CODE_SERVER_TIMELINE_ID_CODE = 198;
    static constexpr uint8_t CODE_SERVER_FRAME = 199;
    static constexpr uint8_t CODE_SERVER_GAME_OVER = 200;
    // These come outside of frames:
    static constexpr uint8_t CODE_EMOTE_ENDGAME = 11;
    static constexpr uint8_t CODE_ENDGAME_JOIN_NEXT_MATCH = 12;
    static constexpr uint8_t CODE_ENDGAME_UNJOIN_NEXT_MATCH = 13;
    static constexpr uint8_t CODE_GAME_RESULT = 94;

    const char* Name() const override { return "WorldIO"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void OnComponentsInstalled() override;

    // The ways out, set by the host of a live match; replays and worlds without a user have none.
    using Sender = std::function<void(uint8_t code, std::vector<uint8_t> message, bool reliable)>;
    Sender SendHandler;   // at once, outside of the frames
    Sender QueueHandler;  // into a coming frame

    // --- Frames, as they come from the relay or a recording

    // Begins a frame, whose entries follow message by message.
    void OnFrameStart(int frame, std::span<const uint8_t> entries);
    void OnFrameMessage(int senderPlayerId, uint8_t code, BufferIO& input);
    // Ends the frame, which steps the world.
    void OnFrameEnd();
    void OnMessage(int senderPlayerId, uint8_t code, BufferIO& input);
    void OnFramesCaughtUpToLive();
    // Whether the frames are live, and not what was missed before joining.
    bool CaughtUpToLive() const { return caughtUpToLive_; }

    FastSignal<int, std::span<const uint8_t>> FrameStartReceived;
    FastSignal<> FrameEnded;
    bool FramesPaused() const { return framesPaused_; }
    void SetFramesPaused(bool paused);
    Signal<bool> FramesPauseChanged;

    // A hash over all messages that were applied; a part of the world's state hash.
    int FrameMessagesProcessedHash() const { return static_cast<int>(messagesHash_); }

    // An error in the log about what a player has sent. One who sends nothing but nonsense is
    // reported a few times, and costs the others no more than that.
    template <class... T>
    void Report(int sender, const T&... pieces) {
        constexpr uint8_t kMostReports = 6;
        uint8_t& reports = reports_[static_cast<uint8_t>(sender)];
        if (reports >= kMostReports) return;
        ++reports;
        Error(pieces...);
    }

    // Reports something that no honest program sends, which costs the others little more than that:
    // after a few in one frame, the rest of what that player has sent there is not even read.
    template <class... T>
    void Refuse(int sender, const T&... pieces) {
        ++refused_[static_cast<uint8_t>(sender)];
        Report(sender, pieces...);
    }

    // Throws outside of a frame: for whatever must happen to all participants alike.
    void AssertTicking() const;
    bool Ticking() const { return ticking_; }

    // --- What the user does

    // Joins: a known player gets his old place, as long as nobody else has it. `maybeAnew` lets him
    // take another one instead, as somebody new with this record.
    void UserJoinTeam(const WorldPlayerTO& playerTO, int team, bool maybeAnew = false);
    void UserChooseHero(const CharacterTO& hero, bool debugMode);
    // Steers the hero; a target of zero stops it.
    void UserHeroControl(FVector viewPosition, FVector target, WeaponTypeAssignment aimingWeapon,
                         FVector aim);
    void UserHeroUseWeapon(WeaponTypeAssignment weapon, FVector from, FVector to, int startedFrame);
    void UserHeroStartWeapon(WeaponTypeAssignment weapon, FVector facing);
    void UserHeroStopWeapon(WeaponTypeAssignment weapon, FVector facing);
    // Fires the weapon that stands in the arena for the user's team.
    void UserTeamWeapon(FVector to);
    void UserEmote(const EmoteTemplate& emote);
    void UserActivity();
    void UserNodeInteraction(int nodeUid);
    void UserUseCheat(uint32_t command);
    void UserSendStateHash(int frame, int hash);

    bool IsUser(const WorldPlayer& player) const;

    // For views: how long the user's own messages took to come back.
    Signal<std::chrono::steady_clock::duration> LatencyReport;
    Signal<const CharacterTO&> UserChoseHero;
    Signal<WeaponTypeAssignment> UserUsedWeapon;
    Signal<WorldPlayer&, const EmoteTemplate&> EndGameEmoteReceived;

    int DebugBloatDataBy = 0;  // copies appended to every message, to see how the network bears it

  private:
    using Clock = std::chrono::steady_clock;

    void QueueOutput(uint8_t code, bool reliable = true);
    void QueueBuffer(uint8_t code, const BufferIO& message, bool reliable);
    void StartInput();
    void SendHoldWeapon(uint8_t code, WeaponTypeAssignment weapon, FVector facing);

    template <class Message, void (WorldIO::*Apply)(WorldPlayer&, const Message&)>
    void Handle(int sender, BufferIO& input);
    void HandleRelay(int sender, uint8_t code, BufferIO& input);
    template <class Message>
    std::optional<Message> TryRead(int sender, BufferIO& input);
    struct Handler {
        uint8_t code;
        void (WorldIO::*handle)(int sender, BufferIO& input);
    };
    static const Handler kHandlers[];

    void OnJoinTeam(int sender, BufferIO& input);
    void OnChooseHero(WorldPlayer& player, const struct ChooseHeroMessage& message);
    void OnControlHero(WorldPlayer& player, const struct ControlHeroMessage& message);
    void OnHeroUseWeapon(WorldPlayer& player, const struct UseWeaponMessage& message);
    void OnHeroStartWeapon(WorldPlayer& player, const struct HoldWeaponMessage& message);
    void OnHeroStopWeapon(WorldPlayer& player, const struct HoldWeaponMessage& message);
    void OnTeamWeapon(WorldPlayer& player, const struct TeamWeaponMessage& message);
    void OnStateHash(WorldPlayer& player, const struct StateHashMessage& message);
    void OnEmoteInGame(WorldPlayer& player, const struct EmoteMessage& message);
    void OnPlayerActivity(int sender, BufferIO& input);
    void OnPlayerUsedCheat(WorldPlayer& player, const struct CheatMessage& message);
    void OnNodeInteraction(int sender, BufferIO& input);
    bool Admit(int sender, WorldPlayerTO* player);
    void OnEmoteEndGame(int sender, BufferIO& input);

    bool ReceivedBefore(WorldPlayer& player, uint32_t inputIndex);
    bool MayUse(const WorldPlayer& player, WeaponTypeAssignment weapon) const;
    void ReportLatency(std::optional<Clock::time_point>& sent);

    BufferIO output_{128};
    std::unique_ptr<UserPlayerInputDuping> userInputDuping_;
    PlayersValidation* validation_ = nullptr;
    bool caughtUpToLive_ = false;
    bool ticking_ = false;
    bool framesPaused_ = false;
    uint32_t messagesHash_ = 0;
    std::array<uint8_t, 256> reports_{};  // by the relay's number
    std::array<uint8_t, 256> refused_{};  // in this frame
    std::optional<Clock::time_point> hashSentTime_;
    std::array<std::optional<Clock::time_point>, 255> controlSentTimes_;
};

}  // namespace grindle
