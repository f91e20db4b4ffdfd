/*
 * Shows one prompt at a time and reports each to the analytics when it first appears. SetTitle
 * compares records, fills the texts, colours the graphics and starts the animation; null empties
 * and hides the holder.
 */
#include "match/lessons/level_tutorial_indicator.h"

#include "analytics/analytic_event_signal.h"
#include "config/meta/tutorials.h"
#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/level/nodes/action_nodes.h"

namespace grindle {

void LevelTutorialIndicator::Inject(Container& scope) {
    analyticEvents_ = scope.Find<AnalyticEventSignal>();
}

void LevelTutorialIndicator::OnWake() {
    // Only the first graphic's colour is kept, and all of them return to it when a prompt brings
    // no tint.
    if (!colorGraphics.empty()) initialColor_ = colorGraphics[0]->GetColour();
    if (textAnim) textAnim->ActivationStyle = ActivationStyles::None;
    SetActiveIfExists(holder, false);
}

bool LevelTutorialIndicator::SetTitle(const TutorialPointerText* prompt,
                                      std::optional<Colour> tint) {
    // Asking again for the same record is cheap and does not restart the animation.
    if (prompt == showingText_) return false;
    showingText_ = prompt;
    SetActiveIfExists(holder, prompt != nullptr);
    texts->SetText(prompt ? QZLang::Tran(prompt->title, Names, prompt->title) : "", 0);
    texts->SetText(prompt ? QZLang::Tran(prompt->subTitle, Names, prompt->subTitle) : "", 1);
    if (!prompt) return true;
    for (Graphic* graphic : colorGraphics) graphic->SetColour(tint.value_or(initialColor_));
    if (textAnim) textAnim->OnTriggerSequence();
    // The insertion succeeds only once for each record, so a prompt that returns is shown again
    // but not reported again.
    if (reported_.insert(prompt).second) Report(*prompt);
    return true;
}

void LevelTutorialIndicator::Report(const TutorialPointerText& prompt) {
    if (!analyticEvents_ || !prompt.analytic || prompt.analytic->eventName.empty()) return;
    AnalyticEvent event(prompt.analytic->eventName);
    for (const auto& [name, value] : LvlActAnalyticNode::PopulateDictionary(*prompt.analytic, "")) {
        event.AddParam(name, value);
    }
    analyticEvents_->Dispatch(event);
}

}  // namespace grindle
