/*
 * Fills one objective's line: its texts, and a row of boxes that shows the target by how many are
 * visible and the count by how many are ticked.
 */
#include "match/hud/objectives/objectives_hud_item.h"

#include "foundation/text/qz_lang.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/level/nodes/objective_nodes.h"

namespace grindle {

void ObjectivesHudItemCheckbox::SetTicked(bool value) const {
    SetActiveIfExists(tick, value);
}

void ObjectivesHudItem::Set(const LvlObjectiveNode& objective) const {
    const auto show = [](Label* label, const std::string& id) {
        if (label) label->SetText(QZLang::Tran(id, id));
    };
    show(nameTxt, objective.ObjectiveName());
    show(hintTxt, objective.ObjectiveHint());
    // With five boxes, a target of 3 and a count of 2, three are visible and two ticked. A target
    // above the number of boxes shows them all.
    for (size_t i = 0; i < checkBoxes.size(); ++i) {
        const int number = static_cast<int>(i);
        checkBoxes[i]->Object().SetActive(number < objective.TargetCount());
        checkBoxes[i]->SetTicked(number < objective.Count());
    }
}

}  // namespace grindle
