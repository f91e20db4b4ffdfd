#pragma once

#include <optional>
#include <vector>

#include "engine/render/stage/particle_system.h"

namespace grindle {

// Particles that can be given a colour, and their own back.
class TintParticle : public Component {
  public:
    class ParticleSystemData {
      public:
        ParticleSystem* system = nullptr;
        float colorScaleFactor = 1;

        void SetColour(const Colour& colour);
        void RestoreOriginalColour();

        static constexpr auto Fields() {
            return FieldsOf<&ParticleSystemData::system, &ParticleSystemData::colorScaleFactor>();
        }

      private:
        std::optional<ParticleStyle> original_;  // as long as it is tinted
    };
    std::vector<ParticleSystemData> ParticleEffects;

    // What flies in another colour is gone, and what plays begins anew.
    void SetColour(const Colour& colour, bool ensurePlaying);
    void RestoreOriginalColour(bool ensurePlaying);
    void EnsurePlaying();
    void Restart();

    static constexpr auto Fields() { return FieldsOf<&TintParticle::ParticleEffects>(); }
};

}  // namespace grindle
