/*
 * Keeps the effects on a view in step with a wanted count for each set: how often the entity's
 * visual lists it, plus how often it is in own_. Update stops the sets whose count fell to zero,
 * raises the others, and then hangs up effects that waited for their bone. Init must have given a
 * view with a bound entity before Update runs, as the counts are read from it.
 */
#include "worldview/views/lasting_vfx.h"

#include <algorithm>
#include <utility>

#include "config/gameplay/entities.h"
#include "config/gameplay/visuals.h"
#include "engine/frame/engine.h"
#include "scenekit/pools/pooled_particle.h"
#include "worldview/views/ability_vfx.h"
#include "worldview/views/effects_on_view.h"
#include "worldview/views/entity_view.h"

namespace grindle {

void LastingVfx::Toggle(const VfxSet& set, bool on) {
    if (on) {
        own_.push_back(&set);
    } else if (const auto found = std::find(own_.begin(), own_.end(), &set); found != own_.end()) {
        // Takes out one entry only: a set switched on twice is still on after one switch off.
        own_.erase(found);
    }
}

void LastingVfx::Update() {
    std::erase_if(shown_, [this](const ShownSet& shown) {
        if (CountOf(*shown.set) > 0) return false;
        Stop(shown);
        return true;
    });
    // A set may be listed several times here or in both lists. The first Show brings it to the
    // full count, and the later ones find nothing left to do.
    for (const VfxSet* set : view_->GetEntity()->Visual->ActiveVfxSets()) Show(*set);
    for (const VfxSet* set : own_) Show(*set);
    knowsSets_ = true;
    AttachWaiting();
}

void LastingVfx::StopAll() {
    for (const ShownSet& shown : std::exchange(shown_, {})) Stop(shown);
    knowsSets_ = false;
}

void LastingVfx::Clear() {
    own_.clear();
    shown_.clear();
    waiting_.clear();
    knowsSets_ = false;
}

size_t LastingVfx::CountOf(const VfxSet& set) const {
    const auto& active = view_->GetEntity()->Visual->ActiveVfxSets();
    return static_cast<size_t>(std::count(active.begin(), active.end(), &set) +
                               std::count(own_.begin(), own_.end(), &set));
}

void LastingVfx::Show(const VfxSet& set) {
    const size_t count = CountOf(set);
    auto shown = std::find_if(shown_.begin(), shown_.end(),
                              [&](const ShownSet& each) { return each.set == &set; });
    if (shown == shown_.end()) shown = shown_.insert(shown, {&set});
    if (count < shown->count && shown->canStack) {
        for (const PooledReference& effect : std::exchange(shown->effects, {})) StopEffect(effect);
    }
    for (size_t i = shown->count; i < count; ++i) {
        // For a new set with count 3, pass 0 starts it and learns whether it can stack; passes 1
        // and 2 start it again only if it can.
        if (i == 0 || shown->canStack) Start(*shown);
        // During the first Update after StopAll or Clear the sets were on before, so they show
        // without sounds.
        if (!knowsSets_) continue;
        for (const auto& group : set) {
            if (effects_.IsForUser(*group)) effects_.PostSounds(*group);
        }
    }
    shown->count = count;
}

void LastingVfx::Start(ShownSet& shown) {
    for (const auto& group : *shown.set) {
        if (!effects_.IsForUser(*group)) continue;
        SceneObject* point = effects_.FindAttachPoint(*group);
        PooledParticle* effect = effects_.Attach(group->vfx(), point ? *point : view_->Object());
        if (!effect) continue;
        effect->AutoRelease = false;
        const float scale = group->scaleVFX ? view_->GetEntity()->Template.vfxEffectScale : 0;
        // A scale of 0 leaves the effect's own size; otherwise it multiplies, so a local scale of
        // 2 with a factor of 1.5 becomes 3.
        if (scale > 0) {
            Transform& transform = effect->Object().transform;
            transform.SetLocalScale(transform.Local().scale * scale);
        }
        shown.canStack |= InitAbilityVfx(effect->Object(), *view_);
        shown.effects.push_back(ReferTo(*effect));
        // Without its attach point the effect sits hidden on the view's object until AttachWaiting
        // finds the bone.
        if (point) continue;
        effect->Object().SetActive(false);
        waiting_.push_back({shown.effects.back(), group->attachToBone});
    }
}

void LastingVfx::Stop(const ShownSet& shown) const {
    for (const PooledReference& effect : shown.effects) StopEffect(effect);
    for (const auto& group : *shown.set) {
        if (group->sfx.empty() || !effects_.IsForUser(*group)) continue;
        view_->GetEngine().audio.Post(
            {.event = group->sfx, .action = AudioAction::Stop, .parent = &view_->Object()});
    }
}

void LastingVfx::AttachWaiting() {
    std::erase_if(waiting_, [this](const WaitingEffect& waiting) {
        const PooledScenoObject* effect = waiting.effect.Target();
        SceneObject* bone = effect ? view_->Object().FindInChildren(waiting.bone) : nullptr;
        // Without a bone, the entry goes if its effect is gone, and else waits for the next
        // Update.
        if (!bone) return !effect;
        effect->Object().SetParent(bone, false);
        effect->Object().SetActive(true);
        return true;
    });
}

}  // namespace grindle
