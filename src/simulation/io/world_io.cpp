/*
 * Connects the world with the message stream in both directions. Incoming frames run through
 * OnFrameStart(), their messages and OnFrameEnd(), which steps the world; ticking_ is set from the
 * first of these to the end of the step. For the way out, the User methods build a message in
 * output_ and usually pass it to QueueHandler. Inputs such as a weapon use also go through
 * userInputDuping_, which numbers them and can send them again. As output_ is shared, a message
 * must be finished before the next is begun.
 */
#include "simulation/io/world_io.h"

#include <algorithm>

#include "config/gameplay/emotes.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/io/players_validation.h"
#include "simulation/io/world_prediction.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void WorldIO::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    userInputDuping_ = std::make_unique<UserPlayerInputDuping>(
        [this](uint8_t code, const BufferIO& message) { QueueBuffer(code, message, true); });
}

void WorldIO::OnComponentsInstalled() {
    // Looked up only once the components are installed, so their order does not matter.
    validation_ = World->FindComponent<PlayersValidation>();
}

// --- Frames

void WorldIO::OnFrameStart(int frame, std::span<const uint8_t> entries) {
    ticking_ = true;
    refused_.fill(0);
    // The running sum takes in a frame's number and length, not its content: 10 bytes in frame 3
    // add 10 * 199 + 3 * 29 = 2077.
    messagesHash_ +=
        static_cast<uint32_t>(entries.size()) * 199 + static_cast<uint32_t>(frame) * 29;
    FrameStartReceived.TryDispatch(frame, entries);
}

void WorldIO::OnFrameEnd() {
    if (!ticking_) throw InvalidOperationError("Not expecting OnFrameEnd().");
    struct Ending {  // also when the frame throws
        bool& ticking;
        ~Ending() { ticking = false; }
    };
    {
        // The inner scope clears ticking_ before FrameEnded goes out, so its listeners can send
        // steering with a state hash, which throws during a tick. If Tick() throws, the flag is
        // cleared too, but FrameEnded and EndFrame() are skipped.
        const Ending ending{ticking_};
        World->Tick(World->SecondsPerFrame());
    }
    FrameEnded.TryDispatch();
    World->lifetimes.EndFrame();
}

void WorldIO::OnFramesCaughtUpToLive() {
    if (!World->HasEnded()) caughtUpToLive_ = true;
}

void WorldIO::SetFramesPaused(bool paused) {
    if (paused == framesPaused_) return;
    framesPaused_ = paused;
    FramesPauseChanged.Dispatch(paused);
}

void WorldIO::AssertTicking() const {
    // Before the first frame, and without a world, the check lets calls outside a tick pass.
    if (!ticking_ && World && World->Frame() > 0) {
        throw InvalidOperationError("World not ticking / syncing.");
    }
}

bool WorldIO::IsUser(const WorldPlayer& player) const {
    return &player == World->Players->User();
}

// --- What the user does

void WorldIO::QueueOutput(uint8_t code, bool reliable) {
    // Copied first, because output_ itself grows in the loop: with DebugBloatDataBy at 2 the
    // message goes out three times as long.
    const std::vector<uint8_t> message = output_.GetBytes(0);
    for (int i = 0; i < DebugBloatDataBy; ++i) output_.Write(std::span(message));
    QueueBuffer(code, output_, reliable);
}

void WorldIO::QueueBuffer(uint8_t code, const BufferIO& message, bool reliable) {
    if (QueueHandler && !World->HasEnded()) QueueHandler(code, message.GetBytes(0), reliable);
}

void WorldIO::UserJoinTeam(const WorldPlayerTO& playerTO, int team, bool maybeAnew) {
    if (Setup->UserVarnel.empty()) throw InvalidOperationError("No user in this world.");
    // An account found among the active or departed players is sent as its varnel alone, unless
    // maybeAnew asks for the full record. The flag written after the team tells which form
    // follows.
    const bool known = !maybeAnew && World->Players->FindActiveOrLeftByVarnel(Setup->UserVarnel);
    output_.ResetPositionAndLength();
    output_.Write(team);
    output_.Write(known);
    if (known) {
        output_.Write(playerTO.varnel);
    } else {
        output_.WriteSized(playerTO.ToBytes());
    }
    QueueOutput(CODE_JOIN_TEAM);
}

// Input numbers go on from the player's last one, maybe from an earlier run of his program.
void WorldIO::StartInput() {
    if (World->Players->IsUserIn()) {
        userInputDuping_->GoOnAfter(World->Players->User()->LastInputIndex());
    }
    userInputDuping_->StartWritingNextDupedInput(output_);
}

void WorldIO::UserChooseHero(const CharacterTO& hero, bool debugMode) {
    World->Players->OnUserStartedChooseEntity();
    StartInput();
    output_.WriteSized(hero.ToBytes());
    output_.Write(debugMode);
    userInputDuping_->EndWritingNextDupedInput(CODE_CHOOSE_HERO);
}

void WorldIO::UserHeroControl(FVector viewPosition, FVector target,
                              WeaponTypeAssignment aimingWeapon, FVector aim) {
    if (!World->Players->User()) return;
    const auto frame =
        static_cast<uint32_t>(std::max(World->Frame(), World->Prediction->PredictedFrame()));
    output_.ResetPositionAndLength();
    GameWorldUtils::WritePosition(output_, viewPosition);
    // A target without magnitude stands for none; subtracting the view position from it would give
    // a false direction.
    GameWorldUtils::WriteFacing(output_, target.HasMagnitude() ? target - viewPosition : FVector());
    output_.Write(static_cast<uint8_t>(aimingWeapon));
    if (aimingWeapon != WeaponTypeAssignment::None) GameWorldUtils::WriteFacing(output_, aim);
    output_.Write(frame);
    // Frames 255 apart share a slot: frame 300 is stored at 45. The hash test below uses the same
    // reduced number, so frame 255 counts as 0 and carries a hash.
    controlSentTimes_[frame % 255] = Clock::now();
    if (PlayersValidation::IsValidationHashSendControl(frame % 255)) {
        PlayersValidation::AddUserFrameValidationToOutput(*World, output_);
    }
    // Steering is neither numbered nor kept for resending, unlike the inputs that go through
    // StartInput().
    QueueOutput(CODE_CONTROL_HERO, false);
}

void WorldIO::UserHeroUseWeapon(WeaponTypeAssignment weapon, FVector from, FVector to,
                                int startedFrame) {
    StartInput();
    output_.Write(static_cast<int>(weapon));
    GameWorldUtils::WritePosition(output_, from);
    GameWorldUtils::WritePosition(output_, to);
    output_.Write(startedFrame);
    userInputDuping_->EndWritingNextDupedInput(CODE_HERO_USE_WEAPON);
}

void WorldIO::UserHeroStartWeapon(WeaponTypeAssignment weapon, FVector facing) {
    SendHoldWeapon(CODE_HERO_START_WEAPON, weapon, facing);
}
void WorldIO::UserHeroStopWeapon(WeaponTypeAssignment weapon, FVector facing) {
    SendHoldWeapon(CODE_HERO_STOP_WEAPON, weapon, facing);
}
void WorldIO::SendHoldWeapon(uint8_t code, WeaponTypeAssignment weapon, FVector facing) {
    StartInput();
    output_.Write(static_cast<int>(weapon));
    GameWorldUtils::WriteFacing(output_, facing);
    userInputDuping_->EndWritingNextDupedInput(code);
}

void WorldIO::UserTeamWeapon(FVector to) {
    StartInput();
    GameWorldUtils::WritePosition(output_, to);
    output_.Write(World->Prediction->PredictedFrame());
    userInputDuping_->EndWritingNextDupedInput(CODE_TEAM_WEAPON);
}

void WorldIO::UserEmote(const EmoteTemplate& emote) {
    output_.ResetPositionAndLength();
    output_.Write(emote.id);
    if (World->HasEnded()) {
        // QueueBuffer() drops messages once the world has ended, so this emote goes through
        // SendHandler instead, and without a hero's Uid.
        if (SendHandler) SendHandler(CODE_EMOTE_ENDGAME, output_.GetBytes(0), true);
    } else if (const Entity* hero = World->Players->UserEntity()) {
        output_.Write(hero->Uid);
        QueueOutput(CODE_EMOTE_INGAME);
    }
}

void WorldIO::UserActivity() {
    // The message stays empty, as its code says everything.
    output_.ResetPositionAndLength();
    QueueOutput(CODE_PLAYER_ACTIVITY);
}

void WorldIO::UserNodeInteraction(int nodeUid) {
    output_.ResetPositionAndLength();
    output_.Write(nodeUid);
    QueueOutput(CODE_NODE_INTERACTION);
}

void WorldIO::UserUseCheat(uint32_t command) {
    if (!World->Players->User()) return;
    output_.ResetPositionAndLength();
    output_.Write(command);
    QueueOutput(CODE_PLAYER_USED_CHEAT);
}

void WorldIO::UserSendStateHash(int frame, int hash) {
    hashSentTime_ = Clock::now();
    // PlayersValidation::Tick() comes here in the middle of a frame's step, so a message left half
    // written in output_ across a frame would be lost.
    output_.ResetPositionAndLength();
    output_.Write(frame);
    output_.WriteInt32R(hash);
    QueueOutput(CODE_VALIDATE_HASH);
}

}  // namespace grindle
