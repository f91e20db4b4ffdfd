/*
 * Keeps a screen mark over each world position that a populator names. A late update with a
 * prototype and a populator asks for the positions afresh, moves the marks there and switches off
 * those left over, so the pool grows to the largest number needed so far. Populators use AddMarker
 * to turn a hero into a position above him.
 */
#include "match/lessons/tutorial_entity_pointer.h"

#include "config/gameplay/entities.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/root/game_root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "worldview/views/world_view.h"

namespace grindle {

void TutorialEntityPointer::AddMarker(std::vector<glm::vec3>& positions, const WorldView& views,
                                      const Entity& hero) {
    const EntityView* view = views.Get(&hero);
    if (!view) return;
    const float height =
        ValueModifierUtils::GetInitialValue(hero.Template.height.Get()).FloatValue();
    positions.push_back(view->Position() + glm::vec3(0, height, 0));
}

void TutorialEntityPointer::Inject(Container& scope) {
    scope.Get(rootUi_);
}

void TutorialEntityPointer::OnWake() {
    HideIfParented(pointerPrototype);
}

void TutorialEntityPointer::OnLateUpdate() {
    if (!pointerPrototype || !Populator) return;
    positions_.clear();
    Populator->PopulatePositions(positions_);
    for (size_t i = 0; i < positions_.size(); ++i) {
        UiRect& pointer = PointerAt(i);
        pointer.Object().SetActive(true);
        pointer.SetAnchoredPosition(
            rootUi_->WorldToScreenAnchor(positions_[i], GetEngine().stage.MainCamera()));
    }
    // With three pointers made and one position now, pointers 1 and 2 are hidden and stay for
    // reuse.
    for (size_t i = positions_.size(); i < pointers_.size(); ++i) {
        pointers_[i]->Object().SetActive(false);
    }
}

UiRect& TutorialEntityPointer::PointerAt(size_t index) {
    // Only the next free index makes a pointer, so a caller has to count up from 0 without gaps,
    // as the loop does.
    if (index == pointers_.size()) {
        SceneObject& made = GetEngine().Instantiate(pointerPrototype->Object(), &Object());
        made.SetSiblingIndex(0);
        pointers_.push_back(made.Get<UiRect>());
    }
    return *pointers_[index];
}

}  // namespace grindle
