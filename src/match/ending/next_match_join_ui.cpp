/*
 * Offers the next match for as long as it can be joined, with the time left and the number of
 * players. OnStart checks whether there is an offer and connects the buttons, and OnUpdate repeats
 * the check through UpdateState. When the offer ends, Leave disables the component and plays the
 * closing animation, whose end calls OnLeft to hide the object and let go of the lightbox lock.
 */
#include "match/ending/next_match_join_ui.h"

#include "app/config/game_config_handle.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "foundation/text/char_array.h"
#include "foundation/text/time_text.h"
#include "gameui/guidance/tutorial_lightbox.h"
#include "match/runtime/next_match_handler.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/level/level_rules.h"

namespace grindle {

void NextMatchJoinUi::OnCreate() {
    for (UIAnimSequence* animation : {timeRunningOutAni, timeRanOutAnim, joinedAnim}) {
        if (animation) animation->ActivationStyle = ActivationStyles::None;
    }
}

void NextMatchJoinUi::Inject(Container& scope) {
    scope.Get(gameConfig_);
    scope.Find(nextMatchHandle_);
    // Where nobody is signed in, there is nobody to guide.
    if (scope.Find<UserProfile>()) scope.Find(lightboxes_);
}

void NextMatchJoinUi::OnStart() {
    const bool isOffered = OrDefault(gameConfig_->Data().Settings).canRematchAfterMatchFromFrontEnd;
    // The handler is tested before UpdateState, which uses it unchecked. Without an offer the
    // panel goes at once, with no closing animation and no button connected.
    if (!isOffered || !nextMatchHandle_ || !UpdateState()) return OnLeft();
    // Keeps the lock for as long as the panel is open; OnLeft gives it back.
    if (lightboxes_) noLightbox_ = lightboxes_->Lock.Retain();
    if (timeRanOutAnim) {
        timeRanOutAnim->OnSequenceComplete.Add(Bind<&NextMatchJoinUi::OnLeft>(this));
    }
    if (joinBtn) joinBtn->Clicked.Add(Bind<&NextMatchJoinUi::OnJoinClicked>(this));
    if (cancelBtn) cancelBtn->Clicked.Add(Bind<&NextMatchJoinUi::OnCancelClicked>(this));
    if (hideBtn) hideBtn->Clicked.Add(Bind<&NextMatchJoinUi::OnHideClicked>(this));
}

void NextMatchJoinUi::OnUpdate() {
    if (!UpdateState()) Leave();
}

bool NextMatchJoinUi::UpdateState() {
    constexpr std::chrono::milliseconds kLeast(500);
    const auto left = nextMatchHandle_->GetTimeLeftToNextMatch();
    const bool hasJoined = nextMatchHandle_->UserJoinedNextMatch();
    SetActiveIfExists(joinBtn, !hasJoined);
    SetActiveIfExists(cancelBtn, hasJoined);
    // Who has joined keeps the panel to the end. With 400 milliseconds left it closes for somebody
    // undecided, but goes on counting for somebody who joined.
    if ((left <= kLeast || !nextMatchHandle_->MayGoOn()) && !hasJoined) {
        if (timeLeftTxt) timeLeftTxt->SetText("");
        if (joinBtn) joinBtn->SetInteractivity(Interactivities::Disabled);
        return false;
    }
    if (timeLeftTxt) {
        timeLeftTxt->SetText(WriteLoc(CharArray::CleanShared(), left, "").View());
    }
    const GameWorld* world = nextMatchHandle_->InitialWorld();
    if (playersTxt && world) {
        playersTxt->SetText(CharArray::CleanShared()
                                .Write(static_cast<int>(nextMatchHandle_->JoinedPlayers().size()))
                                .Write(" / ")
                                .Write(world->Rules->MaxNumberOfPlayers())
                                .View());
    }
    const bool isShort = std::chrono::duration<float>(left).count() < timeRunningOutSecs;
    // Asked every frame, so a running animation must not be started again. One that has finished
    // is repeated while time is short.
    if (isShort && timeRunningOutAni && !timeRunningOutAni->IsPlaying()) {
        timeRunningOutAni->OnTriggerSequence();
    }
    return true;
}

void NextMatchJoinUi::OnLeft() {
    noLightbox_ = nullptr;
    Object().SetActive(false);
}

// Who hides the panel does not come along, and the others are not kept waiting for him.
void NextMatchJoinUi::OnHideClicked(ButtonSymbol&) {
    // Somebody who has joined stays joined and only loses the panel.
    if (nextMatchHandle_->InitialWorld() && !nextMatchHandle_->UserJoinedNextMatch()) {
        nextMatchHandle_->UserExitedMatch();
    }
    Leave();
}

void NextMatchJoinUi::Leave() {
    // Join and cancel ask Enabled, so clicks during the closing animation do nothing.
    SetEnabled(false);
    if (!timeRanOutAnim) return OnLeft();
    timeRanOutAnim->OnTriggerSequence();
}

void NextMatchJoinUi::OnJoinClicked(ButtonSymbol&) {
    if (!Enabled() || nextMatchHandle_->UserJoinedNextMatch()) return;
    // A join that is refused closes the panel.
    if (!nextMatchHandle_->UserJoinNextMatch()) return Leave();
    if (joinedAnim) joinedAnim->OnTriggerSequence();
}

void NextMatchJoinUi::OnCancelClicked(ButtonSymbol&) {
    // The panel stays open, and the next UpdateState brings the join button back once the user no
    // longer counts as joined.
    if (Enabled()) nextMatchHandle_->UserCancelNextMatch();
}

}  // namespace grindle
