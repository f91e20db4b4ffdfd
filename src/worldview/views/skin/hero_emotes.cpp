#include "worldview/views/skin/hero_emotes.h"

#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/abilities.h"
#include "config/gameplay/emotes.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "gameui/heroes/entity_skin_view_animator.h"
#include "gameui/root/game_root_ui.h"
#include "scenekit/signals/auto_signal_detach.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_visual_hook.h"
#include "worldview/overlays/emote_bubble_overlay.h"
#include "worldview/views/entity_vfx_view.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void HeroEmotes::Inject(Container& scope) {
    scope.Get(world_, pool_, hooks_);
    scope.Find(ui_);
}

void HeroEmotes::Init(Entity& hero) {
    AutoSignalDetach::Get(*this)
        .Add(hero.Visual->EmoteDispatch, Bind<&HeroEmotes::OnEmote>(this))
        .Add(hero.Abilities->StartedPreProduceAbility, Bind<&HeroEmotes::OnCast>(this));
}

void HeroEmotes::OnCast(const AbilityTemplate& ability) {
    if (const EmoteTemplate* emote = ability.preCastEmote()) emotes_.push_back(emote);
}

void HeroEmotes::OnUpdate() {
    for (const EmoteTemplate* emote : std::exchange(emotes_, {})) {
        if (IsForUser(*emote)) Show(*emote);
    }
}

bool HeroEmotes::IsForUser(const EmoteTemplate& emote) const {
    const Entity& hero = *GetEntity();
    const int userTeam = hooks_->UserTeam();
    if (!hero.UserCanSeeEntity()) return false;
    if (emote.teamOnly && userTeam != 0 && userTeam != hero.Team()) return false;
    const Entity* user = hooks_->UserEntity();
    if (emote.range <= 0 || !user) return true;
    const float distance = (user->Position() - hero.Position()).SqrMagnitude().FloatValue();
    if (distance <= emote.range * emote.range) return true;
    Logger::Log("Ignored emote", emote.id, "by", hero.ToString(), "because it is too far.");
    return false;
}

void HeroEmotes::Show(const EmoteTemplate& emote) {
    if (auto* moves = Object().Get<EntitySkinViewAnimator>()) moves->TriggerEmote(emote);
    if (auto* voice = Object().Get<EntityVfxView>()) voice->PostVoiceEvent(emote.vo_id);
    GetEngine().audio.Post(emote.sound, &Object());
    if (!ui_) return;
    const ScenoAsset* own = emote.uiPrototype();
    const ScenoAsset* bubble = own ? own : world_->Setup.Gameplay.defaultEmotePrototype();
    if (auto* overlay = pool_->TryGetC<EmoteBubbleOverlay>(bubble, &ui_->BottomLayer())) {
        overlay->Populate(*View(), emote);
    }
}

}  // namespace grindle
