/*
 * Shows the level's objectives as lines of text and announces their progress. The objective nodes
 * are collected once, at injection. A change of a node only queues a message, and the next update
 * announces what is queued and rebuilds the lines. They are also rebuilt when the list of active
 * objectives differs from the one last drawn.
 */
#include "match/hud/objectives/objectives_hud.h"

#include <algorithm>
#include <iterator>

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/level_rules.h"
#include "foundation/text/qz_lang.h"
#include "gameui/texts/full_text_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/nodes/objective_nodes.h"
#include "simulation/level/nodes/world_nodes.h"

namespace grindle {

void ObjectivesHud::OnWake() {
    MatchPanel::OnWake();
    HideIfParented(titlePrototype);
    HideIfParented(objectivePrototype);
    HideIfParented(hintPrototype);
}

void ObjectivesHud::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    scope.Get(assets_, textUI_);
}

void ObjectivesHud::OnInjected() {
    for (const auto& node : world_->Nodes->AllNodes()) {
        if (auto* objective = dynamic_cast<LvlObjectiveNode*>(node.get())) {
            allObjectives_.push_back(objective);
        }
    }
    world_->Nodes->ObjectiveNodeChanged.Add(Bind<&ObjectivesHud::OnObjectiveNodeChanged>(this));
}

void ObjectivesHud::OnObjectiveNodeChanged(LvlObjectiveNode& objective) {
    const std::string name = QZLang::Tran(objective.ObjectiveName(), objective.ObjectiveName());
    // A count past the target is complete too, and so is a target of 0 with a count of 0.
    const bool isComplete = objective.Count() >= objective.TargetCount();
    const Replacements replacements{{"name", name},
                                    {"count", std::to_string(objective.Count())},
                                    {"target", std::to_string(objective.TargetCount())}};
    messages_.push_back(
        QZLang::Tran(isComplete ? "objective-complete" : "objective-progress", replacements));
}

// An announcement takes the place of the last one: both together could not be read.
void ObjectivesHud::Announce(const std::string& message) {
    // While the last announcement can still be reached, its text is replaced in place and nothing
    // new is shown.
    if (const PooledScenoObject* last = announced_.Target()) {
        return last->Object().Get<FullTextOverlay>()->Populate(message, 0);
    }
    const FullTextOverlay* text =
        textUI_->ShowAs(world_->Setup.Ruleset.objectiveCompleteOverlay(), message);
    // The overlay that the ruleset asks for comes first, and the plain one is used only when that
    // gives nothing.
    if (!text) text = textUI_->Show(message);
    if (text) announced_ = text->Object().Get<PooledScenoObject>();
}

void ObjectivesHud::OnUpdate() {
    std::vector<LvlObjectiveNode*> active;
    std::ranges::copy_if(allObjectives_, std::back_inserter(active),
                         [](const LvlObjectiveNode* objective) { return objective->Active(); });
    // The lists compare pointers in order, so a count that moves is not seen here. It is the
    // queued message that brings the redraw.
    if (messages_.empty() && active == drawnObjectives_) return;
    // The queue is emptied before the loop, so a message that arrives during it waits for the next
    // update.
    for (const std::string& message : std::exchange(messages_, {})) Announce(message);
    drawnObjectives_ = std::move(active);
    Redraw();
}

void ObjectivesHud::Redraw() {
    // The references are weak: a line that is already gone reads as null and is skipped.
    for (const auto& line : std::exchange(drawnItems_, {})) {
        if (line) line->Destroy();
    }
    bool foundCurrent = false;
    for (LvlObjectiveNode* objective : drawnObjectives_) {
        if (objective->TargetCount() <= 0) {
            AddText(titlePrototype, objective->ObjectiveName());
            continue;
        }
        // With 2 of 2, 1 of 3 and 0 of 1, the second is the current one and gets the hint. The
        // third is drawn only if its template does not ask to wait for its turn.
        if (foundCurrent && objective->NodeTemplate.showIfNextObjectiveOnly) continue;
        if (auto* item = AddLine(objectivePrototype)) item->Set(*objective);
        if (foundCurrent || objective->Count() >= objective->TargetCount()) continue;
        foundCurrent = true;
        if (!objective->ObjectiveHint().empty()) AddText(hintPrototype, objective->ObjectiveHint());
    }
}

template <class T>
T* ObjectivesHud::AddLine(const T* prototype) {
    T* made =
        assets_->InstantiateInjected(prototype, objectivesHolder ? objectivesHolder : &Object());
    if (!made) return nullptr;
    // OnWake hid the prototypes, so a copy has to be switched on.
    made->Object().SetActive(true);
    drawnItems_.emplace_back(&made->Object());
    return made;
}

void ObjectivesHud::AddText(const TextsSymbol* prototype, const std::string& id) {
    if (const TextsSymbol* line = AddLine(prototype)) line->SetText(QZLang::Tran(id, id));
}

}  // namespace grindle
