/*
 * Gives the entities of a match their scene objects. New entities are only noted when the
 * simulation adds them, and the next update instantiates a prototype for each that is still
 * active. Views are held weakly by entity number, so FindView gives null once an object is gone.
 */
#include "match/views/world_view.h"

#include "config/gameplay/entities.h"
#include "engine/animation/animator.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "match/runtime/world_view_utils.h"
#include "match/views/entity_vfx_view.h"
#include "match/views/entity_view.h"
#include "match/views/view_content.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/world_entities.h"

namespace grindle {

void WorldView::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(world_, content_);
}

void WorldView::OnInjected() {
    // Entities that were there before the subscription send no signal, so they are noted by hand.
    for (const Ref<Entity>& entity : world_->Entities->Entities()) added_.push_back(entity);
    world_->Entities->Added.Add(Bind<&WorldView::OnEntityAdded>(this));
}

void WorldView::OnDestroy() {
    // Without this the signal would go on calling a destroyed component.
    world_->Entities->Added.Remove(Bind<&WorldView::OnEntityAdded>(this));
    added_.clear();
}

void WorldView::OnUpdate() {
    // The list is swapped out first, so an entity added while others are shown waits for the next
    // update and does not disturb this loop.
    for (const Ref<Entity>& entity : std::exchange(added_, {})) {
        // It may have died between the note and this update.
        if (!entity->IsActive() || entity->NeedsRemoving) continue;
        try {
            Show(*entity);
        } catch (...) {  // the others are seen all the same
            GetEngine().Report(entity->ToString(), std::current_exception());
        }
    }
    std::erase_if(views_, [](const auto& entry) { return !entry.second; });
}

void WorldView::Show(Entity& entity) {
    const SceneObject* prototype = FindPrototype(entity);
    if (!prototype) return;
    SceneObject& object =
        GetEngine().Instantiate(*prototype, WorldViewUtils::ToVector3XZ(entity.Position()),
                                glm::quat(1, 0, 0, 0), &Object(), scope_);
    if (auto* animator = object.Get<Animator>()) animator->SetController(content_->HeroMoves());
    auto* view = object.Get<EntityView>();
    // An object without an EntityView stays in the scene, but FindView does not know it.
    if (!view) return;
    views_[entity.Uid] = view;
    view->Show(entity);
    object.Add<EntityVfxView>().Init(entity);
}

EntityView* WorldView::FindView(const Entity& entity) const {
    const auto found = views_.find(entity.Uid);
    return found == views_.end() ? nullptr : found->second.Get();
}

// A card may give its hero's shots a look of their own.
const SceneObject* WorldView::FindPrototype(Entity& entity) const {
    const Entity& root = entity.GetRootParent();
    // An entity that is its own root, as one without a parent, goes straight to its template's
    // prototype.
    if (&root != &entity) {
        const SceneObject* own = content_->Find(root.Gear->GetPrototypeForEntity(entity));
        if (own) return own;
    }
    return content_->Find(entity.Template.prototype());
}

}  // namespace grindle
