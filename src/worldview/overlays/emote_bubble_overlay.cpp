/*
 * Puts an emote or a scripted message over an entity and takes it away again. The two fuller forms
 * of Populate fill the item and then call the short one, which sets the team, starts tracking and
 * starts the routine that waits. The bubble goes back to its pool when that routine finishes or
 * when the tracked object is lost.
 */
#include "worldview/overlays/emote_bubble_overlay.h"

#include <algorithm>

#include "config/gameplay/emotes.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "scenekit/pools/pooled_sceno_object.h"
#include "simulation/entities/entity.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

// The user knows what he has said, and wants to see what is behind it.
float SecondsFor(float duration, bool isUser) {
    // Three quarters of the time, but not under 1.5 seconds unless the emote itself is shorter: 4
    // becomes 3, 1.8 becomes 1.5, and 1 stays 1.
    return isUser ? std::min(duration, std::max(1.5f, 0.75f * duration)) : duration;
}

}  // namespace

void EmoteBubbleOverlay::Inject(Container& scope) {
    WorldTrackerWithOffscreen::Inject(scope);
    scope.Get(hooks_);
}

void EmoteBubbleOverlay::Populate(EntityView& view, const EmoteTemplate& emote) {
    if (emoteItem) emoteItem->Populate(emote);
    Populate(view, SecondsFor(emote.duration, view.GetEntity() == hooks_->UserEntity()));
}

void EmoteBubbleOverlay::Populate(EntityView& view, float duration, std::string_view message,
                                  const ScenoAsset* icon) {
    if (emoteItem) emoteItem->Populate(message, icon);
    Populate(view, duration);
}

void EmoteBubbleOverlay::Populate(EntityView& view, float duration) {
    if (teamColors) teamColors->Team = view.GetEntity()->Team();
    Track(view.Object(), ScreenOffset, WorldOffset);
    StartRoutine(LeaveAfter(&view, duration));
}

// A bubble leaves after its time, or with a speaker who hides.
Routine EmoteBubbleOverlay::LeaveAfter(Weak<EntityView> speaker, float seconds) {
    const FrameTime& time = GetEngine().time;
    const double end = time.game + static_cast<double>(seconds);
    const auto isHidden = [&] {
        // The speaker is held weakly and may vanish during the wait. That does not count as
        // hiding, so the time limit still applies.
        const Entity* hero = speaker ? speaker->GetEntity() : nullptr;
        return hero && !hero->UserCanSeeEntity();
    };
    while (time.game < end && !isHidden()) co_await NextFrame{};
    PooledScenoObject::Release(&Object());
}

void EmoteBubbleOverlay::OnTrackingTransformLost() {
    PooledScenoObject::Release(&Object());
}

}  // namespace grindle
