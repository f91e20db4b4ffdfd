/*
 * Runs the user's side of a match on two tracks. LifeCycle waits until the world is live, joins a
 * team, and from then on checks once a frame whether a hero has to be asked for. Choose only notes
 * the wish; BecomeHero turns it into a request and reads the answer from UserChooseEntityResult,
 * which the world's players hold. Apart from that, the late update sends target and aim at the
 * pace of the match's frames.
 */
#include "match/runtime/local_player.h"

#include <algorithm>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"
#include "simulation/io/world_io.h"
#include "simulation/io/world_prediction.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LocalPlayer::Inject(Container& scope) {
    scope.Get(world_, multiplayer_, profile_);
}

void LocalPlayer::OnInjected() {
    Choose(0);
    StartRoutine(LifeCycle());
}

void LocalPlayer::Choose(size_t character) {
    if (character >= profile_->characters.size()) return;
    // The first choice, made in OnInjected, replaces nothing and is no wish for a change. Each
    // later one is, even if it names the same hero.
    wantsOther_ = chosen_ != nullptr;
    chosen_ = profile_->characters[character].Get();
}

Routine LocalPlayer::LifeCycle() {
    while (!world_->IO->CaughtUpToLive()) co_await NextFrame{};
    world_->IO->UserJoinTeam(*profile_, -1);
    while (true) {
        const WorldPlayer* user = world_->Players->User();
        if (user && user->Team > 0) {
            // Somebody who waits but has a DiedHeroTO is not new; here he is served only by way of
            // wantsOther_.
            const bool isNew = user->HeroWaitingToChoose && !user->DiedHeroTO;
            if (isNew || (wantsOther_ && user->CanChangeClassNow())) co_await BecomeHero();
        }
        co_await NextFrame{};
    }
}

// Asks until the answer is there; a refused hero is asked for again after a while.
Routine LocalPlayer::BecomeHero() {
    // Cleared before the wait, so that a Choose during it sets the flag again and leads to another
    // request.
    wantsOther_ = false;
    // Auto means no answer yet. It is set before the request, or the answer to the last one would
    // end the wait at once.
    world_->Players->UserChooseEntityResult = YesNoAuto::Auto;
    world_->IO->UserChooseHero(*chosen_, false);
    while (world_->Players->UserChooseEntityResult == YesNoAuto::Auto) co_await NextFrame{};
    if (world_->Players->UserChooseEntityResult == YesNoAuto::No) co_await Seconds{2};
}

// After all updates of the picture, so that the newest wishes go out.
void LocalPlayer::OnLateUpdate() {
    constexpr float kMostLag = 0.5f;
    const float interval = world_->SecondsPerFrame().FloatValue();
    if (!multiplayer_->FrameSync()->Connected() || world_->HasEnded() ||
        world_->Prediction->PredictedDeltaTime.FloatValue() >= kMostLag) {
        return;
    }
    timeSinceControl_ += GetEngine().time.delta;
    if (timeSinceControl_ < interval) return;
    // What is left over counts towards the next sending, but a long pause must not cause a burst.
    // With an interval of 0.05, a time of 0.06 leaves 0.01, while 0.2 would leave 0.15 and is cut
    // to 0.025.
    timeSinceControl_ = std::min(timeSinceControl_ - interval, interval / 2);
    SendControl();
}

void LocalPlayer::SendControl() {
    Entity* hero = world_->Players->UserEntity();
    if (!hero || !hero->IsAlive() || !hero->ControlInput) return;
    const int frame = std::max(world_->Frame(), world_->Prediction->PredictedFrame());
    // Each frame number gets one try. This stands before the pop below, so a target queued during
    // a frame already handled stays queued for the next.
    if (std::exchange(lastControlFrame_, frame) == frame) return;
    EntityCharacterInput& input = *hero->ControlInput;
    const auto target = input.PopQueuedTargetPosToSend();
    const FVector aim = input.UserInputAim();
    if (!target && !aim.HasMagnitude()) return;
    world_->IO->UserHeroControl(hero->Positioning->ViewPredictedPosition,
                                target.value_or(FVector()),
                                input.ActiveAimingWeaponWithUltimateSwap(), aim);
}

}  // namespace grindle
