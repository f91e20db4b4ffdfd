#include "match/hud/level/kill_stream.h"

#include "app/pools/sceno_object_pooling.h"
#include "engine/tweens/properties.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/views/world_view.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_player.h"

namespace grindle {

void KillStreamItem::Inject(Container& scope) {
    scope.Get(hooks_);
}

void KillStreamItem::Populate(const Entity& killer, const Entity& victim) {
    const auto write = [this](Label* label, const Entity& hero) {
        if (!label) return;
        label->SetText(hero.Owner.Name());
        label->SetColour(hooks_->GetTeamColor(hero.Team()));
    };
    write(killerTxt, killer);
    write(victimTxt, victim);
    auto& group = AddMissingComponent<CanvasGroup>(Object());
    group.alpha = 1;
    const TweenPtr fade =
        GetEngine().tweens.Start(To(AlphaOf(group), 0.2f, {.seconds = 0.3, .delay = 6}));
    fade->onComplete.push_back([this] { PooledScenoObject::Release(&Object()); });
}

// Pushed out early, it must not end the next kill that it shows.
void KillStreamItem::OnPoolSleep() {
    GetEngine().tweens.Kill(Object().Get<CanvasGroup>());
}

void KillStream::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    scope.Get(pool_);
    HideIfParented(itemPrototype);
}

void KillStream::OnStart() {
    world_->Entities->Died.Add(Bind<&KillStream::OnEntityDied>(this));
}

void KillStream::OnEntityDied(Entity& victim) {
    if (const auto pair = GetVictimAndKiller(victim)) {
        kills_.push_back({pair->killer->GetRootParent(), *pair->victim});
    }
}

void KillStream::OnUpdate() {
    for (const Kill& kill : std::exchange(kills_, {})) Show(kill);
}

void KillStream::Show(const Kill& kill) {
    if (!itemPrototype) return;
    SceneObject& list = listContainer ? *listContainer : Object();
    auto* item = pool_->TryGetC(itemPrototype->Get<KillStreamItem>(), &list);
    if (!item) return;
    SetParentLocal(item->Object(), list);
    item->Populate(*kill.killer, *kill.victim);
    const std::vector<SceneObject*> lines(list.Children().begin(), list.Children().end());
    int excess = static_cast<int>(lines.size()) - MaxCount - (itemPrototype->Parent() == &list);
    for (SceneObject* line : lines) {
        if (MaxCount <= 0 || excess <= 0) return;
        if (line == itemPrototype) continue;
        PooledScenoObject::Release(line);
        --excess;
    }
}

}  // namespace grindle
