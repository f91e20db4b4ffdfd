/*
 * Holds the wait between emotes and the button that shows it. EmoteCooldown keeps the game time at
 * which sending is allowed again; each item reads it to fill its progress image, and reports a
 * pointer that enters it.
 */
#include "match/hud/emotes/emote_selection_item.h"

#include <algorithm>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void EmoteCooldown::Inject(Container& scope) {
    scope.Get(engine_);
}

void EmoteCooldown::Start(float seconds) {
    waitTime_ = seconds;
    unlockTime_ = engine_->time.game + seconds;
}

float EmoteCooldown::TimeLeft() const {
    return static_cast<float>(std::max(0.0, unlockTime_ - engine_->time.game));
}

float EmoteCooldown::PartLeft() const {
    // After a start with 2 s, 0.5 s left give 0.25. The lower bound keeps a wait of zero from
    // dividing by zero.
    return TimeLeft() / std::max(waitTime_, 0.1f);
}

void EmoteSelectionItem::Inject(Container& scope) {
    scope.Get(cooldown_);
}

void EmoteSelectionItem::Populate(const EmoteTemplate& emote) {
    for (EmoteItem* item : {emoteItem, aboveThumb}) {
        if (item) item->Populate(emote);
    }
    // A fresh item starts out untouched, which also hides the copy above the thumb.
    SetUnderPointer(false);
    ShowWait();
}

void EmoteSelectionItem::OnPointerEnter(const PointerEvent&) {
    SetUnderPointer(true);
    Entered.Dispatch(*this);
}

void EmoteSelectionItem::SetUnderPointer(bool isUnder) {
    isUnderPointer_ = isUnder;
    // Shown only for touch, where the finger covers the item itself.
    SetActiveIfExists(aboveThumb, isUnder && GetEngine().input.usesFingers);
    if (!btn) return;
    btn->SetInteractionState(isUnder ? InteractionStates::Pressed : InteractionStates::Normal);
}

void EmoteSelectionItem::ShowWait() const {
    if (!waitProgress) return;
    const float left = cooldown_->PartLeft();
    waitProgress->Object().SetActive(left > 0);
    waitProgress->SetFillAmount(left);
}

}  // namespace grindle
