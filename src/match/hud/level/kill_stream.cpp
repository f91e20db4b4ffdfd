/*
 * Lists the kills of the match and shows notices for the user's own deaths, kills and assists. The
 * signals of the match only fill two queues, which OnUpdate empties to make lines and dialogs.
 * Lines and victim notices come from the pool, and a line returns there when its fade ends or when
 * the list is too long; the dialog for the user's death is instantiated each time. hero_ decides
 * whose assists are heard and which kills concern the user.
 */
#include "match/hud/level/kill_stream.h"

#include "app/pools/sceno_object_pooling.h"
#include "engine/tweens/properties.h"
#include "gameui/root/root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_player.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"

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
    // A pooled line may still have the group of its last use, which the fade left at 0.2.
    group.alpha = 1;
    // The line stands for 6 seconds, fades for 0.3, and is released after about 6.3.
    const TweenPtr fade =
        GetEngine().tweens.Start(To(AlphaOf(group), 0.2f, {.seconds = 0.3, .delay = 6}));
    fade->onComplete.push_back([this] { PooledScenoObject::Release(&Object()); });
}

// A line that was pushed out early must not end the next kill that it shows.
void KillStreamItem::OnPoolSleep() {
    GetEngine().tweens.Kill(Object().Get<CanvasGroup>());
}

void KillStream::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    scope.Get(ui_, assets_, pool_);
    HideIfParented(itemPrototype);
}

void KillStream::OnStart() {
    world_->Entities->Died.Add(Bind<&KillStream::OnEntityDied>(this));
}

void KillStream::OnEntityDied(Entity& victim) {
    if (!Running() || world_->HasEnded()) return;
    if (const auto pair = GetVictimAndKiller(victim)) {
        // The killer is stored as its root parent, since that is what Show compares with the
        // user's hero.
        kills_.push_back({pair->killer->GetRootParent(), *pair->victim});
    }
}

void KillStream::OnKillAssisted(Entity& victim) {
    if (Running() && !world_->HasEnded()) assisted_.push_back(victim);
}

void KillStream::OnUpdate() {
    // Goes first because Show compares each kill with hero_, which is set here.
    FollowAssists();
    // The exchange empties the queue before the loop, so a kill noted while lines are being made
    // waits for the next frame instead of changing the vector under the loop.
    for (const Kill& kill : std::exchange(kills_, {})) Show(kill);
    for (const Ref<Entity>& victim : std::exchange(assisted_, {})) ShowYouEliminated(*victim, true);
}

void KillStream::FollowAssists() {
    Entity* hero = hooks_->UserEntity();
    if (hero == hero_) return;
    const auto listener = Bind<&KillStream::OnKillAssisted>(this);
    // The old hero must be let go before hero_ is overwritten, or his assists would still be
    // reported here.
    if (hero_ && hero_->AssistTracking) hero_->AssistTracking->KillAssisted.Remove(listener);
    if (hero && hero->AssistTracking) hero->AssistTracking->KillAssisted.Add(listener);
    hero_ = hero;
}

// Things that a script has put into the arena have no name that a player knows.
void KillStream::Show(const Kill& kill) {
    if (!kill.victim->Owner.IsPveNpc()) AddLine(kill);
    if (kill.victim == hero_ && DiedDialogPrototype) {
        // A death by the user's own hand gets its line but no died dialog.
        if (kill.killer != kill.victim) ShowYouDied(kill);
    } else if (kill.killer == hero_ && !kill.victim->Owner.IsPveNpc()) {
        ShowYouEliminated(*kill.victim, false);
    }
}

void KillStream::AddLine(const Kill& kill) const {
    if (!itemPrototype || kill.victim->Owner.IsPveNpc()) return;
    SceneObject& list = listContainer ? *listContainer : Object();
    auto* item = pool_->TryGetC(itemPrototype->Get<KillStreamItem>(), &list);
    if (!item) return;
    SetParentLocal(item->Object(), list);
    item->Populate(*kill.killer, *kill.victim);
    if (MaxCount <= 0) return;
    // A copy, because releasing a line can change the children during the loop.
    const std::vector<SceneObject*> lines(list.Children().begin(), list.Children().end());
    // The prototype may be a child of the list too and is not a line. With MaxCount 5 and 7
    // children including it, 7 - 5 - 1 leaves one line to release, taken from the front.
    int excess = static_cast<int>(lines.size()) - MaxCount - (itemPrototype->Parent() == &list);
    for (SceneObject* line : lines) {
        if (excess <= 0) return;
        if (line == itemPrototype) continue;
        PooledScenoObject::Release(line);
        --excess;
    }
}

void KillStream::ShowYouDied(const Kill& kill) const {
    assets_->InstantiateInjected(DiedDialogPrototype, &ui_->GameUi().HudLayer())
        ->Populate(*kill.killer, *kill.victim);
}

void KillStream::ShowYouEliminated(const Entity& victim, bool onlyHelped) const {
    SceneObject& place =
        killedDialogsContainer ? *killedDialogsContainer : ui_->GameUi().HudLayer();
    auto* notice = pool_->TryGetC(KilledDialogPrototype, &place);
    if (!notice) return;
    SetParentLocal(notice->Object(), place);
    notice->Populate(victim, onlyHelped);
}

}  // namespace grindle
