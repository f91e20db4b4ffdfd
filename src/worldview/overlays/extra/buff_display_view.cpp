/*
 * Picks one buff of an entity and shows its text, a bar and the remaining seconds. Init passes the
 * groups already present through the same handler that later ones reach by signal, and OnUpdate
 * redraws from active_ until that group ends.
 */
#include "worldview/overlays/extra/buff_display_view.h"

#include <algorithm>

#include "foundation/text/char_array.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/effects/simple_effects.h"

namespace grindle {

void BuffDisplayView::Init(Entity& entity, EntityView&) {
    // Drops the connection and the buff of an earlier entity, so Init may be called again.
    CleanUp();
    if (!prototype || !bar || !text || !time) return;
    added_ = Connection(entity.Effects->Added, Bind<&BuffDisplayView::OnEffectAdded>(this));
    for (const Ref<EffectGroup>& group : entity.Effects->Groups()) OnEffectAdded(*group);
}

void BuffDisplayView::CleanUp() {
    added_.Disconnect();
    active_ = nullptr;
    SetActiveIfExists(prototype, false);
}

void BuffDisplayView::OnEffectAdded(EffectGroup& group) {
    const auto* buff = group.Find<BuffDisplayEffect>();
    if (!buff) return;
    const auto* shown = active_ ? active_->Find<BuffDisplayEffect>() : nullptr;
    // At equal priority the later buff wins.
    if (!shown || buff->GetPriority() >= shown->GetPriority()) active_ = group;
}

void BuffDisplayView::OnUpdate() {
    if (active_ && active_->HasEnded()) active_ = nullptr;
    SetActiveIfExists(prototype, active_ != nullptr);
    if (!active_) return;
    constexpr float kWhole = 100;  // hundredths: the bar has whole numbers only
    const auto& buff = *active_->Find<BuffDisplayEffect>();
    const float left = buff.GetRemainingTime().FloatValue();
    // The total is never less than what is left, so the bar cannot overfill: 3 of 4 seconds gives
    // 75, and 6 of 5 gives 100.
    const float total = std::max(left, buff.GetTotalTime().FloatValue());
    const float shown = total > 0 ? left / total * kWhole : 0;
    bar->SetBars(shown, shown, kWhole);
    text->SetText(buff.GetText());
    time->SetText(CharArray::CleanShared().Write(left, 2, 2).Write("s").View());
}

}  // namespace grindle
