/*
 * Collects hits and effects while the match runs and turns them into pooled texts once per update.
 * The signal handlers only add to hits_, addedEffects_ and the count of pings; OnUpdate then
 * empties the lists, follows a change of hero and plays at most one ping. A hit is filtered,
 * merged into a recent number if possible, and otherwise given a free cell and a new text. texts_
 * holds what is on show, serves both merging and the search for cells, and shrinks when a text
 * signals its end.
 */
#include "worldview/overlays/combat_texts_manager.h"

#include <algorithm>
#include <cmath>

#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/effect_group.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_player.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

void CombatTextsManager::Inject(Container& scope) {
    scope.Get(world_, hooks_, worldView_, pool_);
    ended_ = Connection(scope.Get<CombatTextEndedSignal>(),
                        Bind<&CombatTextsManager::OnCombatTextEnded>(this));
    const auto& screens = InGameOf(world_->Setup.Config);
    look_ = &OrDefault(screens.overlay);
    feedback_ = &OrDefault(screens.feedback);
}

void CombatTextsManager::OnInjected() {
    constexpr int kMadeAhead = 5;
    constexpr int kMost = 10;
    pool_->PrePool(&prototype->Object(), kMadeAhead, kMadeAhead);
    // Limits how many texts are made. When the pool yields none, GetNextCombatText returns null
    // and the hit or the words are skipped.
    pool_->GetOrCreatePool(prototype->Object())->MaxCreateSize = kMost;
    effects_ =
        Connection(world_->Entities->EffectAdded, Bind<&CombatTextsManager::AddEffect>(this));
}

void CombatTextsManager::OnUpdate() {
    // What was noted is shown before FollowHero runs, so the last hits of a former hero still
    // appear.
    for (const Hit& hit : hits_) ShowHit(hit);
    hits_.clear();
    for (const EffectGroup* group : addedEffects_) ShowEffect(*group);
    addedEffects_.clear();
    FollowHero();
    PlayPings();
}

// --- What happens in the match

void CombatTextsManager::FollowHero() {
    Entity* hero = hooks_->UserEntity();
    // This runs every update, so the connections are renewed only when the hero has changed.
    // Without a hero they stay cut, and no hits are noted.
    if (hero == hero_) return;
    hero_ = hero;
    received_.Disconnect();
    produced_.Disconnect();
    childProduced_.Disconnect();
    if (!hero) return;
    EntityAbilities& abilities = *hero->Abilities;
    const auto onProduced = Bind<&CombatTextsManager::ProducedDmg>(this);
    received_ =
        Connection(abilities.PostReceiveDamage, Bind<&CombatTextsManager::ReceivedDmg>(this));
    produced_ = Connection(abilities.PostProducedDamage, onProduced);
    childProduced_ = Connection(abilities.ChildPostProducedDamage, onProduced);
}

void CombatTextsManager::ReceivedDmg(CastData& cast, CastDataTarget& target) {
    if (!worldView_->Playing()) return;
    // The target is kept as an index into the cast, whose Ref is held until ShowHit looks it up.
    hits_.push_back({cast, cast.IndexOf(target), true});
}

void CombatTextsManager::ProducedDmg(CastData& cast, CastDataTarget& target) {
    // A hit on its own producer is left out here. When that is the hero, ReceivedDmg notes it
    // already, and it would count twice.
    if (target.Target == cast.Producer || !worldView_->Playing()) return;
    hits_.push_back({cast, cast.IndexOf(target), false});
    // Pings are counted before ShowHit filters and merges, so a hit without a number of its own
    // can still be heard. Healing makes none.
    if (target.ReceivedDamage > 0) ++damagePingsLeft_;
}

void CombatTextsManager::AddEffect(EffectGroup& group) {
    // ConcernsHero reads the cast without a check, so groups without one must stop here.
    if (!group.Effect.displayText.empty() && group.Cast) addedEffects_.emplace_back(group);
}

// Pings never play two at once: they would only be louder.
void CombatTextsManager::PlayPings() {
    const double now = GetEngine().time.game;
    // Waiting pings are spread out over time. With a spacing of 0.1, three hits at 5.0 sound at
    // once, in the first update after 5.1, and again more than 0.1 after that one.
    if (damagePingsLeft_ == 0 || nextPingSound_ >= now) return;
    if (!feedback_->hitPingSound.empty()) GetEngine().audio.Post(feedback_->hitPingSound);
    nextPingSound_ = now + static_cast<double>(feedback_->hitPingMinTimeSpacing);
    --damagePingsLeft_;
}

// --- Numbers

void CombatTextsManager::ShowHit(const Hit& noted) {
    const CastData& cast = *noted.cast;
    const CastDataTarget& hit = cast.Targets[static_cast<size_t>(noted.target)];
    const AbilityOutputDamage* damage = cast.Output ? cast.Output->damage.Get() : nullptr;
    if (damage && damage->displayMode == DamageDisplayMode::Hide) return;
    // Judged by the raw amount, before what the target received: 0.9 is dropped, while 1 and -1
    // pass.
    if (hit.RawProducedDamage < FixedNumber::One && hit.RawProducedDamage > -FixedNumber::One) {
        return;
    }
    // A hit may be large in raw terms and still leave nothing to write, which would show as a bare
    // zero.
    constexpr float kLeastShown = 0.05f;
    if (std::abs((hit.ReceivedDamage + hit.OverflowDamage).FloatValue()) < kLeastShown) return;
    if (TryMerge(hit)) return;
    const Place place = GetFreePosition(hit.Target->Position());
    if (CombatText* text = GetNextCombatText(place)) {
        text->Populate(place.position, cast, hit, noted.receiving);
    }
}

// A hit is added to the last number of the same target while that is new. Healing stays apart.
bool CombatTextsManager::TryMerge(const CastDataTarget& hit) {
    constexpr double kRollUpTime = 0.2;
    // The search goes from the back, because texts_ is in order of beginning and only the newest
    // number of the target counts.
    const auto last = std::find_if(texts_.rbegin(), texts_.rend(), [&](const CombatText* text) {
        return text->Target() == hit.Target;
    });
    if (last == texts_.rend()) return false;
    CombatText& text = **last;
    // The time runs from the first hit, as merging does not renew it. Hits at 0, 0.15 and 0.25
    // seconds give one number for the first two and a new one for the third.
    if (GetEngine().time.game - text.StartedTime() > kRollUpTime) return false;
    if ((text.DamageValue() < 0) != (hit.ReceivedDamage < 0)) return false;
    text.SetDamageValue(text.DamageValue() +
                        (hit.ReceivedDamage + hit.OverflowDamage).FloatValue());
    return true;
}

// --- Words

void CombatTextsManager::ShowEffect(const EffectGroup& group) {
    const EntityView* view = ConcernsHero(group) ? worldView_->Get(group.entity) : nullptr;
    if (!view) return;
    // Only the cell of the place matters here: the words follow the view, but they still keep
    // numbers from beginning in that cell.
    if (CombatText* text = GetNextCombatText(GetFreePosition(group.entity->Position()))) {
        text->Populate(view->Object(), group.Effect.displayText);
    }
}

// An effect concerns the user's hero when he has cast it, or when it is on him.
bool CombatTextsManager::ConcernsHero(const EffectGroup& group) const {
    const Entity* producer = group.Cast->Producer;
    // Comparing the owner's entity lets effects count that come from something else the hero's
    // player owns.
    return hero_ && producer &&
           (producer->Owner.GetEntity() == hero_ || group.entity.Get() == hero_.Get());
}

// --- Where texts begin

CombatText* CombatTextsManager::GetNextCombatText(const Place& place) {
    CombatText* text = pool_->TryGetC(prototype, &Object());
    if (!text) return nullptr;
    SetParentLocal(text->Object(), Object());
    text->Cell = place.cell;
    texts_.push_back(text);
    return text;
}

// A text begins in a cell of the ground that no other text began in, the nearest squares first.
// Where all is full, texts overlap.
CombatTextsManager::Place CombatTextsManager::GetFreePosition(FVector position) const {
    const float size = GetCombatTextCellSize(*look_);
    const glm::vec2 wanted = WorldViewUtils::ToVector2(position) / size;
    // The conversion cuts off the fraction. With cells of size 2, a coordinate of 7 gives 3.5, so
    // cell 3, which is placed at 6.
    const glm::ivec2 middle(wanted);
    const auto placeOf = [&](glm::ivec2 cell) { return glm::vec3(cell.x, 0, cell.y) * size; };
    const auto isFree = [&](glm::ivec2 cell) {
        // A text without a cell never equals one, so overlapping texts block nothing.
        return std::none_of(texts_.begin(), texts_.end(),
                            [&](const CombatText* text) { return text->Cell == cell; });
    };
    // Each ring goes over its whole square, inner cells included. Those were found taken already,
    // so only the new border can yield a cell: ring 1 adds 8 cells, ring 2 adds 16.
    for (int ring = 0; ring <= look_->combatTextFindIterations; ++ring) {
        for (int x = -ring; x <= ring; ++x) {
            for (int y = -ring; y <= ring; ++y) {
                const glm::ivec2 cell = middle - glm::ivec2(x, y);
                if (isFree(cell)) return {placeOf(cell), cell};
            }
        }
    }
    return {placeOf(middle), std::nullopt};
}

}  // namespace grindle
