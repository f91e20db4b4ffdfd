/*
 * Compares the pair of Team and the user's team, at the start and at each update, with the pair
 * painted last, and by default paints only when they differ. A subclass can force a new painting
 * by forgetting the pair. The methods that read hooks_ without a check rely on CheckColorChange,
 * which stops when there are none.
 */
#include "worldview/views/colour/auto_team_color.h"

#include "engine/container/container.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void AutoTeamColor::Inject(Container& scope) {
    scope.Find(hooks_);
}

AutoTeamColor::Teams AutoTeamColor::Now() const {
    return {Team, hooks_->UserTeam()};
}

void AutoTeamColor::CheckColorChange() {
    if (!hooks_ || !RequiresUpdate()) return;
    shown_ = Now();
    UpdateColors();
}

int AutoTeamColor::GetTeamForThisView() const {
    return Team >= 0 ? Team : hooks_->UserOrSpectateTeam();
}

Colour AutoTeamColor::CalculateColor() const {
    const int team = GetTeamForThisView();
    return hooks_->GetTeamColor(Invert ? WorldPlayers::GetInvertedTeam(team) : team);
}

void AutoTeamColor::UpdateColors() {
    const bool isAlly = GetTeamForThisView() == hooks_->UserTeam();
    // Invert also swaps which switch counts: the user's own team with Invert set goes by
    // tintEnemyTeam.
    if (!(isAlly != Invert ? tintAllyTeam : tintEnemyTeam)) {
        for (TintParticle* particles : tintParticles) particles->RestoreOriginalColour(true);
        return;
    }
    const Colour colour = CalculateColor();
    for (Graphic* graphic : uiGraphics) graphic->SetColour(colour);
    for (Drawable* renderer : renderers) renderer->SetColour(colour);
    for (TintParticle* particles : tintParticles) particles->SetColour(colour, true);
    for (const MaterialColoring& part : materialColoring) {
        if (!part.renderer) continue;
        const float f = part.multi;
        // The factor scales alpha too: 0.5 halves all four channels.
        part.renderer->OwnMaterial().SetColour(part.colorPropertyName, colour * Colour(f, f, f, f));
    }
}

}  // namespace grindle
