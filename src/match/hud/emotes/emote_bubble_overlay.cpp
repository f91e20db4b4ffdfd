/*
 * Fills a pooled bubble with an emote's text and icon, ties it to the speaker's view and starts
 * its time. It goes back to the pool when that time is up or when the tracked transform is lost.
 */
#include "match/hud/emotes/emote_bubble_overlay.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/emotes.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/views/entity_view.h"
#include "scenekit/pools/pooled_sceno_object.h"

namespace grindle {
namespace {

// The user knows what he has said, and wants to see what is behind it.
float SecondsFor(float duration, bool isUser) {
    // The user's own bubble lasts three quarters as long, but not under 1.5 s unless the emote
    // itself is shorter: 4 s become 3, 1.8 become 1.5, and 1 stays 1.
    return isUser ? std::min(duration, std::max(1.5f, 0.75f * duration)) : duration;
}

}  // namespace

void EmoteBubbleOverlay::Inject(Container& scope) {
    scope.Get(assets_, hooks_);
}

void EmoteBubbleOverlay::Populate(EntityView& view, const EmoteTemplate& emote) {
    if (txtLbl) {
        txtLbl->SetText(emote.text);
        // Set both ways, since a reused bubble may still be hidden from an emote without text.
        txtLbl->Object().SetActive(!emote.text.empty());
    }
    if (image) {
        const auto icon = assets_->Load<Sprite>(emote.icon());
        image->SetSprite(icon);
        image->Object().SetActive(icon != nullptr);
    }
    if (teamColors) teamColors->Team = view.GetEntity()->Team();
    Track(view.Object(), ScreenOffset, WorldOffset);
    const bool isUser = view.GetEntity() == hooks_->UserEntity();
    StartRoutine(LeaveAfter(SecondsFor(emote.duration, isUser)));
}

Routine EmoteBubbleOverlay::LeaveAfter(float seconds) {
    co_await Seconds{seconds};
    PooledScenoObject::Release(&Object());
}

void EmoteBubbleOverlay::OnTrackingTransformLost() {
    PooledScenoObject::Release(&Object());
}

}  // namespace grindle
