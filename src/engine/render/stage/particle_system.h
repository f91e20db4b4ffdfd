#pragma once

#include "engine/render/particles/particles.h"
#include "engine/render/stage/drawable.h"

namespace grindle {

// Particles that are born where its object is. An effect is often a tree of these; the whole tree
// is played, stopped and cleared together unless only this one is asked for.
class ParticleSystem : public Drawable {
  public:
    bool playOnStart = true;

    void Play(bool withChildren = true);
    void Stop(bool withChildren = true);
    void Clear(bool withChildren = true);

    bool Playing() const { return particles_.Playing(); }
    // Also after it was stopped, until its last particle is gone.
    bool Alive(bool withChildren = true) const;

    ParticleStyle& Style() { return particles_.Style(); }

    void OnStart() override;
    void OnUpdate() override;
    void Draw(DrawList& list) override { particles_.Draw(list); }

  private:
    Particles particles_{{}};
};

}  // namespace grindle
