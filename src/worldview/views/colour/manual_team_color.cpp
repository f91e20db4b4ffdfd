/*
 * Runs a fade through full transparency: half the time takes alpha down to 0, the colour changes
 * while nothing shows, and the other half raises alpha to that of the new colour.
 */
#include "worldview/views/colour/manual_team_color.h"

#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void ManualTeamColor::LerpToColorViaAlpha(int team, float seconds) {
    if (hooks_) LerpToColorViaAlpha(hooks_->GetTeamColor(team), seconds);
}

void ManualTeamColor::LerpToColorViaAlpha(const Colour& colour, float seconds) {
    // Two fades would both write current_ through Show, so the old one ends before the new one
    // starts.
    if (fade_) fade_->Kill();
    const Property<float> alpha{this, [this] { return current_.a; },
                                [this](float a) { Show(current_.WithAlpha(a)); }};
    const TweenSettings half{.seconds = seconds / 2, .ease = easeType};
    const auto fade = std::make_shared<Sequence>(this);
    fade->Append(To(alpha, 0, half));
    fade->Insert(fade->PassLength(), [this, colour] { Show(colour.WithAlpha(0)); });
    fade->Append(To(alpha, colour.a, half));
    fade_ = GetEngine().tweens.Start(fade);
}

void ManualTeamColor::Show(const Colour& colour) {
    current_ = colour;
    if (hooks_) UpdateColors();
}

}  // namespace grindle
