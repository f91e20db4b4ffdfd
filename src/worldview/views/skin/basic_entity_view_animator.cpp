#include "worldview/views/skin/basic_entity_view_animator.h"

#include "engine/animation/animator.h"
#include "scenekit/signals/auto_signal_detach.h"

namespace grindle {

void BasicEntityViewAnimator::Init(Entity& entity) {
    isRemoved_ = false;
    if (auto* animator = Object().Get<Animator>()) animator->Rebind();  // it may have ended before
    if (removeDelay > 0) View()->AutoRemove = false;
    AutoSignalDetach::Get(*this).Add(entity.Removed,
                                     Bind<&BasicEntityViewAnimator::OnRemoved>(this));
}

void BasicEntityViewAnimator::OnUpdate() {
    if (!std::exchange(isRemoved_, false)) return;
    const bool wasTaken = GetEntity()->WasRemovedBeforeDeath && !removedToggle.empty();
    const std::string& trigger = wasTaken || deathToggle.empty() ? removedToggle : deathToggle;
    auto* animator = Object().Get<Animator>();
    if (animator && !trigger.empty()) animator->SetTrigger(trigger);
    if (removeDelay > 0) StartRoutine(TakeAwayLater());
}

Routine BasicEntityViewAnimator::TakeAwayLater() {
    co_await Seconds{removeDelay};
    View()->TakeAway();
}

}  // namespace grindle
