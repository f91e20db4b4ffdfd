// What each message of a frame does to the world: everything that a player can do.
#include "config/gameplay/emotes.h"
#include "config/meta/cards.h"
#include "config/root/game_config.h"
#include "config/rules/joining.h"
#include "config/rules/text_limits.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/entity_visual_hook.h"
#include "simulation/io/frame_messages.h"
#include "simulation/io/players_validation.h"
#include "simulation/io/world_cheats.h"
#include "simulation/io/world_io.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/level/team_weapon.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

// How far a player can aim: further than any weapon reaches, and near enough for all calculations.
constexpr FixedNumber kReach = FixedNumber::FromInt(256);

// Limits each axis by itself, so the reach is a square around the shooter. With the shooter at x =
// 10, an x of 500 becomes 266 and one of -300 becomes -246.
FVector WithinReach(const Entity& shooter, FVector point) {
    const FVector reach(kReach, kReach);
    return FVector::Max(shooter.Position() - reach,
                        FVector::Min(point, shooter.Position() + reach));
}

// Some messages are for a living hero only.
template <class Message>
constexpr bool kNeedsHero =
    std::is_same_v<Message, ControlHeroMessage> || std::is_same_v<Message, UseWeaponMessage> ||
    std::is_same_v<Message, HoldWeaponMessage>;

}  // namespace

// Entries with Handle have their message read and their player looked up before the method runs.
// OnJoinTeam stands here bare, because Handle would drop a sender who has no active player yet.
// The relay's two codes are missing, since OnFrameMessage deals with them before it searches this
// table.
const WorldIO::Handler WorldIO::kHandlers[] = {
    {CODE_JOIN_TEAM, &WorldIO::OnJoinTeam},
    {CODE_CHOOSE_HERO, &WorldIO::Handle<ChooseHeroMessage, &WorldIO::OnChooseHero>},
    {CODE_CONTROL_HERO, &WorldIO::Handle<ControlHeroMessage, &WorldIO::OnControlHero>},
    {CODE_HERO_USE_WEAPON, &WorldIO::Handle<UseWeaponMessage, &WorldIO::OnHeroUseWeapon>},
    {CODE_HERO_START_WEAPON, &WorldIO::Handle<HoldWeaponMessage, &WorldIO::OnHeroStartWeapon>},
    {CODE_HERO_STOP_WEAPON, &WorldIO::Handle<HoldWeaponMessage, &WorldIO::OnHeroStopWeapon>},
    {CODE_TEAM_WEAPON, &WorldIO::Handle<TeamWeaponMessage, &WorldIO::OnTeamWeapon>},
    {CODE_VALIDATE_HASH, &WorldIO::Handle<StateHashMessage, &WorldIO::OnStateHash>},
    {CODE_EMOTE_INGAME, &WorldIO::Handle<EmoteMessage, &WorldIO::OnEmoteInGame>},
    {CODE_PLAYER_ACTIVITY, &WorldIO::OnPlayerActivity},
    {CODE_PLAYER_USED_CHEAT, &WorldIO::Handle<CheatMessage, &WorldIO::OnPlayerUsedCheat>},
    {CODE_NODE_INTERACTION, &WorldIO::OnNodeInteraction},
};

void WorldIO::OnFrameMessage(int sender, uint8_t code, BufferIO& input) {
    const auto orOne = [](int value) { return static_cast<uint32_t>(value == 0 ? 1 : value); };
    uint32_t hash = 67;
    const std::span<const uint8_t> payload = input.Unread();
    // Outside of dev mode only every fifth byte counts: of 12 bytes those at 0, 5 and 10. Sums
    // made in different modes can't be compared.
    const size_t step = Setup->DevMode() ? 1 : 5;
    for (size_t i = 0; i < payload.size(); i += step) hash += 3u * payload[i];
    // Added before anything is turned away, so messages that are dropped below count as well.
    messagesHash_ += orOne(code) + orOne(sender) + hash;

    if (sender == 0) {  // would speak for the neutral player
        return Report(sender, "Frame message without a sender: ", code);
    }
    // Stands ahead of the check for refusals, so that a player who is no longer listened to can
    // still leave or come back.
    if (code == CODE_SERVER_PLAYER_LEFT || code == CODE_SERVER_PLAYER_JOIN) {
        return HandleRelay(sender, code, input);
    }
    constexpr uint8_t kMostRefused = 3;
    if (refused_[static_cast<uint8_t>(sender)] >= kMostRefused) return;
    for (const Handler& handler : kHandlers) {
        if (handler.code == code) return (this->*handler.handle)(sender, input);
    }
    Refuse(sender, "Unknown frame message code: ", code);
}

template <class Message>
std::optional<Message> WorldIO::TryRead(int sender, BufferIO& input) {
    // The constructors throw on input they can't accept, so a caller gets either a whole message
    // or none.
    try {
        return Message(input, Setup->SetupTO.Root());
    } catch (const std::exception& error) {
        Refuse(sender, "Broken frame message by ", sender, ": ", error);
        return {};
    }
}

template <class Message, void (WorldIO::*Apply)(WorldPlayer&, const Message&)>
void WorldIO::Handle(int sender, BufferIO& input) {
    // Read before the player is looked up: a broken message is refused even when its sender has no
    // active player.
    const auto message = TryRead<Message>(sender, input);
    WorldPlayer* player = World->Players->FindActive(sender);
    // The handlers named in kNeedsHero use GetEntity() without asking whether it is null, and this
    // check is what allows it. A new handler that does the same has to be added there.
    if (!message || !player || (kNeedsHero<Message> && !player->HasActiveEntity())) return;
    (this->*Apply)(*player, *message);
}

void WorldIO::HandleRelay(int sender, uint8_t code, BufferIO& input) {
    // Leaving carries nothing to read, so it can't fail on its payload.
    if (code == CODE_SERVER_PLAYER_LEFT) return World->Players->OnPlayerLeftInput(sender);
    auto message = TryRead<RelayJoinMessage>(sender, input);
    // Admit has to come before the move below, as it judges and changes the record in place.
    if (!message || !Admit(sender, message->player.Get())) return;
    World->Players->OnRelayJoinInput(sender, std::move(message->player));
    const WorldPlayer* player = World->Players->FindActiveOrLeft(sender);
    if (player && IsUser(*player)) userInputDuping_->ResendRecentDupedInputs();
}

void WorldIO::OnJoinTeam(int sender, BufferIO& input) {
    auto message = TryRead<JoinTeamMessage>(sender, input);
    if (!message || !Admit(sender, message->player.Get())) return;
    // Taken before the join, so that inputs are sent again only when this very message brought the
    // user in.
    const bool wasIn = World->Players->IsUserIn();
    World->Players->OnJoinInput(sender, message->team, message->varnel, std::move(message->player));
    if (!wasIn && World->Players->IsUserIn()) userInputDuping_->ResendRecentDupedInputs();
}

// A player who writes himself a better hero than there is does not play. A name is only tidied up.
bool WorldIO::Admit(int sender, WorldPlayerTO* player) {
    // A join may come without a record, with just a varnel or with an empty relay payload; then
    // there is nothing to judge.
    if (!player) return true;
    if (!IsFair(*player, Config())) {
        Refuse(sender, "Player ", sender, " joins with a record that nobody can have.");
        return false;
    }
    player->name = TidyName(player->name);
    return true;
}

// A player who sends under another's account for a while must leave that one numbers to go on with.
bool WorldIO::ReceivedBefore(WorldPlayer& player, uint32_t inputIndex) {
    constexpr uint32_t kMostInAMatch = 10'000;
    // After input 50, number 10,050 still passes and 10,051 is refused. The refusal returns true
    // just as a repeated input does, because callers drop the message in both cases.
    if (inputIndex > player.LastInputIndex() + kMostInAMatch) {
        Refuse(player.Uid(), "Input ", inputIndex, " comes after ", player.LastInputIndex());
        return true;
    }
    if (!player.ReceivedDedupedInput(inputIndex)) return true;
    if (IsUser(player)) userInputDuping_->ReceivedDedupedInput(inputIndex);
    return false;
}

void WorldIO::OnChooseHero(WorldPlayer& player, const ChooseHeroMessage& message) {
    // ReceivedBefore also records the number, so a handler may ask only once for each message, and
    // before it changes anything.
    if (ReceivedBefore(player, message.index)) return;
    const CharacterCardTemplate* card =
        message.hero->card ? message.hero->card->template_() : nullptr;
    // The sender's wish for debug mode counts only where the match itself runs in dev mode.
    const bool debug = message.debugMode && Setup->DevMode();
    const CharacterTO* hero = World->Players->PlayerChooseEntity(player, card, debug);
    // The choice takes effect for every player; only the report is limited to the user, and to the
    // time after catching up.
    if (hero && caughtUpToLive_ && IsUser(player)) UserChoseHero.Dispatch(*hero);
}

void WorldIO::ReportLatency(std::optional<Clock::time_point>& sent) {
    if (sent) LatencyReport.Dispatch(Clock::now() - *sent);
    // Cleared so that one sending is measured once, even if a second answer arrives for it.
    sent.reset();
}

void WorldIO::OnControlHero(WorldPlayer& player, const ControlHeroMessage& message) {
    player.OnPlayerInput();
    Entity& hero = *player.GetEntity();
    // Messages may come late or twice: after frame 120, those for 119 and 120 no longer steer the
    // hero, and 121 does. The steps below this block run for them all the same.
    if (player.LastEntityControlledFrame < message.frame) {
        player.LastEntityControlledFrame = message.frame;
        const FVector target = message.position + message.direction;
        if (target.HasMagnitude()) hero.SetTargetPosition(WithinReach(hero, target));
        hero.Positioning->TargetDirection = message.direction;
        hero.SetFacing(message.aim);
        hero.Abilities->SetActiveAimingWeapon(message.aimingWeapon);
    }
    // Once live, the user's own message only ends a latency measurement. Those of others, and his
    // own while catching up, pass their aim on to ControlInput.
    if (caughtUpToLive_ && IsUser(player)) {
        ReportLatency(controlSentTimes_[message.FrameByte()]);
    } else if (hero.ControlInput) {
        hero.ControlInput->SetUserAim(message.aim, FixedNumber::Quarter);
    }
    // The same test decided in ControlHeroMessage whether a hash was read, so the two must stay
    // alike. The hash can still be empty here if its bytes were broken.
    if (validation_ && PlayersValidation::IsValidationHashSendControl(message.FrameByte())) {
        validation_->OnPlayerControlHero(player, message.hash);
    }
}

// A hero's ultimate has slots that are no weapons until it is active: StartUltimate is the way
// there. Slots that replace others are used through those, which count the uses. What attacks by
// itself is no weapon of the player's: his hero may not even have learned it.
bool WorldIO::MayUse(const WorldPlayer& player, WeaponTypeAssignment weapon) const {
    // Needs a player with an entity, which Handle has made sure of for the callers.
    if (weapon == WeaponTypeAssignment::AutoAttack) return false;
    const EntityUltimateCharge* ultimate = player.GetEntity()->UltimateCharge;
    const bool ofUltimate = weapon == WeaponTypeAssignment::Ultimate ||
                            weapon == WeaponTypeAssignment::Ultimate2 ||
                            weapon == WeaponTypeAssignment::Ultimate3;
    // Primary passes whatever the charge says. With a charge, Ultimate2 is turned down while the
    // ultimate is inactive, and also while it is active if that slot is a replacement. Without a
    // charge it passes.
    return !ofUltimate || !ultimate || (ultimate->Active() && !ultimate->IsReplacement(weapon));
}

void WorldIO::OnHeroUseWeapon(WorldPlayer& player, const UseWeaponMessage& message) {
    if (ReceivedBefore(player, message.index)) return;
    player.OnPlayerInput();
    Entity& hero = *player.GetEntity();
    const FVector to = WithinReach(hero, message.to);
    // Both ends are limited first, so they differ by at most 512 on an axis and the squared length
    // stays within 2 * 512 * 512 = 524,288.
    const FVector way = to - WithinReach(hero, message.from);
    // A way of (3, 4) has a square of 25 and turns the hero to (0.6, 0.8). One of (0.5, 0.5) has
    // 0.5 and leaves the facing alone, as does a zero way, which has no direction.
    if (way.SqrMagnitude() >= FixedNumber::One) hero.SetFacing(way.Normalized());
    // The order matters: UseWeapon must run for every player, and only the report depends on the
    // last two conditions. Asked earlier, they would keep the weapons of all others from firing.
    if (MayUse(player, message.weapon) &&
        hero.Abilities->UseWeapon(message.weapon, to, message.startedFrame) && caughtUpToLive_ &&
        IsUser(player)) {
        UserUsedWeapon.Dispatch(message.weapon);
    }
}

void WorldIO::OnHeroStartWeapon(WorldPlayer& player, const HoldWeaponMessage& message) {
    if (ReceivedBefore(player, message.index)) return;
    player.OnPlayerInput();
    // The hero turns even if the weapon is then turned down.
    player.GetEntity()->SetFacing(message.facing);
    if (MayUse(player, message.weapon)) {
        player.GetEntity()->Abilities->StartUsingWeapon(message.weapon);
    }
}

void WorldIO::OnHeroStopWeapon(WorldPlayer& player, const HoldWeaponMessage& message) {
    if (ReceivedBefore(player, message.index)) return;
    player.OnPlayerInput();
    player.GetEntity()->SetFacing(message.facing);
    // Doesn't ask MayUse, so that a weapon held since before its ultimate ended can still be let
    // go.
    player.GetEntity()->Abilities->StopUsingWeapon(message.weapon);
}

// A team's weapon may be fired by whoever plays for the team, as often as it is ready.
void WorldIO::OnTeamWeapon(WorldPlayer& player, const TeamWeaponMessage& message) {
    if (ReceivedBefore(player, message.index)) return;
    player.OnPlayerInput();
    // Teams count from one here; a player below that has no team weapon to look for.
    Entity* weapon = player.Team < 1 ? nullptr : TeamWeapon::Find(*World, player.Team);
    if (!weapon) return;
    // The reach is measured from the weapon and not from the player's hero, who may be dead at the
    // time.
    weapon->Abilities->UseWeapon(WeaponTypeAssignment::Primary, WithinReach(*weapon, message.to),
                                 message.startedFrame);
}

void WorldIO::OnStateHash(WorldPlayer& player, const StateHashMessage& message) {
    if (caughtUpToLive_ && IsUser(player)) ReportLatency(hashSentTime_);
    // Runs for every player's hash, whether or not the world has caught up.
    if (validation_) validation_->ValidatePlayerHash(player, message);
}

void WorldIO::OnEmoteInGame(WorldPlayer& player, const EmoteMessage& message) {
    const EmoteTemplate* emote = Config().GetEmoteById(message.emoteId);
    if (!emote || World->HasEnded()) return;
    player.OnPlayerInput();
    Entity* hero = player.GetEntity();
    // The uid drops an emote meant for a hero who has been replaced since. IsTooMuch comes last,
    // so it is asked only about emotes that would otherwise be shown.
    if (hero && hero->Uid == message.entityUid && !player.Emotes.IsTooMuch(Clock::now())) {
        hero->Visual->EmoteDispatch.TryDispatch(*emote);
    }
}

void WorldIO::OnPlayerActivity(int sender, BufferIO&) {
    if (WorldPlayer* player = World->Players->FindActive(sender)) player->OnPlayerInput();
}

void WorldIO::OnPlayerUsedCheat(WorldPlayer& player, const CheatMessage& message) {
    // In a world without the WorldCheats component the message does nothing.
    if (WorldCheats* cheats = World->FindComponent<WorldCheats>()) {
        cheats->OnPlayerUsedCheat(player, message.command);
    }
}

void WorldIO::OnNodeInteraction(int sender, BufferIO& input) {
    const auto message = TryRead<NodeMessage>(sender, input);
    // An active player is enough: nodes can be used without a living hero.
    if (message && World->Players->FindActive(sender)) {
        World->Nodes->OnPlayerInteraction(message->nodeUid, sender);
    }
}

// --- Outside of frames

void WorldIO::OnMessage(int sender, uint8_t code, BufferIO& input) {
    if (code == CODE_EMOTE_ENDGAME) return OnEmoteEndGame(sender, input);
    Log("OnMessage from ", sender, " code: ", code, " inputSize: ", input.Available());
}

void WorldIO::OnEmoteEndGame(int sender, BufferIO& input) {
    uint32_t id = 0;
    // Input that is too short gives no emote here, and is neither thrown nor refused.
    const EmoteTemplate* emote = input.TryReadUint(id) ? Config().GetEmoteById(id) : nullptr;
    WorldPlayer* player = sender == 0 ? nullptr : World->Players->FindActive(sender);
    // The counterpart of OnEmoteInGame, which stops at the end of the match, where this begins.
    if (player && emote && World->HasEnded() && !player->Emotes.IsTooMuch(Clock::now())) {
        EndGameEmoteReceived.Dispatch(*player, *emote);
    }
}

}  // namespace grindle
