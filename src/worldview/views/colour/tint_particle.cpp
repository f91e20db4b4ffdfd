/*
 * Tints particle systems by overwriting the start and end colours of their style, and puts these
 * back from a copy taken at the first tint. Tinting restarts what was playing; taking the tint
 * back leaves flying particles alone.
 */
#include "worldview/views/colour/tint_particle.h"

namespace grindle {

// Tinted particles still fade as they were made to.
void TintParticle::ParticleSystemData::SetColour(const Colour& colour) {
    // A second tint keeps the first copy, or the end alpha would be scaled from colours already
    // tinted.
    if (!original_) original_ = system->style;
    const float f = colorScaleFactor;
    const Colour tint = colour * Colour(f, f, f, f);
    system->style.startColour = tint;
    // With a colour alpha of 0.8, a factor of 0.5 and an original end alpha of 0.5, this gives
    // 0.2.
    system->style.endColour = tint.WithAlpha(tint.a * original_->endColour.a);
}

void TintParticle::ParticleSystemData::RestoreOriginalColour() {
    if (!original_) return;
    system->style.startColour = original_->startColour;
    system->style.endColour = original_->endColour;
    original_.reset();
}

void TintParticle::SetColour(const Colour& colour, bool ensurePlaying) {
    for (ParticleSystemData& effect : ParticleEffects) {
        if (effect.system) effect.SetColour(colour);
    }
    Restart();
    if (ensurePlaying) EnsurePlaying();
}

void TintParticle::RestoreOriginalColour(bool ensurePlaying) {
    for (ParticleSystemData& effect : ParticleEffects) {
        if (effect.system) effect.RestoreOriginalColour();
    }
    if (ensurePlaying) EnsurePlaying();
}

void TintParticle::EnsurePlaying() {
    for (const ParticleSystemData& effect : ParticleEffects) {
        if (effect.system && !effect.system->Playing()) effect.system->Play();
    }
}

void TintParticle::Restart() {
    for (const ParticleSystemData& effect : ParticleEffects) {
        if (!effect.system) continue;
        // Asked before Clear, so that a stopped system stays stopped here.
        const bool plays = effect.system->Playing();
        effect.system->Clear();
        if (plays) effect.system->Play();
    }
}

}  // namespace grindle
