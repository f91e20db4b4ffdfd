/*
 * Follows the effects on the user's hero and tells a subclass when to show, recolour or hide its
 * cover. The signal handler only queues groups in new_; OnUpdate drops the ended ones from held_
 * and then moves the queue over. Both lists hold only groups for which ColourOf gave a colour.
 */
#include "match/hud/screen/screen_effect_view_base.h"

#include <utility>

#include "engine/container/container.h"
#include "engine/render/colour_text.h"
#include "simulation/effects/entity_effects.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void ScreenEffectViewBase::Inject(Container& scope) {
    scope.Get(hooks_);
    const Entity* hero = hooks_->UserEntity();
    if (!hero) return;
    added_ = Connection(hero->Effects->Added, Bind<&ScreenEffectViewBase::OnEffectAdded>(this));
    // Effects that were on the hero before the connection raise no signal here, so they are queued
    // by hand.
    for (const Ref<EffectGroup>& group : hero->Effects->Groups()) OnEffectAdded(*group);
}

void ScreenEffectViewBase::OnDestroy() {
    added_.Disconnect();
    new_.clear();
    held_.clear();
}

void ScreenEffectViewBase::OnEffectAdded(EffectGroup& group) {
    if (ColourOf(group)) new_.emplace_back(group);
}

// An effect that was over before this picture is seen for a moment, too.
void ScreenEffectViewBase::OnUpdate() {
    const bool wasShown = !held_.empty();
    std::erase_if(held_, [](const Ref<EffectGroup>& group) { return group->HasEnded(); });
    for (const Ref<EffectGroup>& group : std::exchange(new_, {})) {
        SetColour(GetColorFromHexString(*ColourOf(*group)));
        held_.push_back(group);
    }
    // When one effect ends and another begins in the same update, only the colour changes, without
    // Hide and Show.
    if (held_.empty() == !wasShown) return;
    wasShown ? Hide() : Show();
}

}  // namespace grindle
