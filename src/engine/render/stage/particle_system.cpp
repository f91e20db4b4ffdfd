#include "engine/render/stage/particle_system.h"

#include "engine/frame/engine.h"

namespace grindle {
namespace {

template <class Visit>
void ForEachSystem(const SceneObject& object, bool withChildren, Visit visit) {
    for (Component* component : object.Components()) {
        if (auto* system = dynamic_cast<ParticleSystem*>(component)) visit(*system);
    }
    if (!withChildren) return;
    for (const SceneObject* child : object.Children()) ForEachSystem(*child, true, visit);
}

}  // namespace

void ParticleSystem::OnStart() {
    if (playOnStart) Play(false);
}

void ParticleSystem::OnUpdate() {
    particles_.Update(GetEngine().time.delta, Object().transform.Position());
}

void ParticleSystem::Play(bool withChildren) {
    ForEachSystem(Object(), withChildren, [](ParticleSystem& s) { s.particles_.Play(); });
}

void ParticleSystem::Stop(bool withChildren) {
    ForEachSystem(Object(), withChildren, [](ParticleSystem& s) { s.particles_.Stop(); });
}

void ParticleSystem::Clear(bool withChildren) {
    ForEachSystem(Object(), withChildren, [](ParticleSystem& s) { s.particles_.Clear(); });
}

bool ParticleSystem::Alive(bool withChildren) const {
    bool alive = false;
    ForEachSystem(Object(), withChildren,
                  [&](const ParticleSystem& s) { alive |= s.particles_.Alive(); });
    return alive;
}

}  // namespace grindle
