#pragma once

#include "foundation/routines/routine.h"

namespace grindle {

class Entity;
class EntitySkinViewAnimator;
class SceneObject;

// What is seen of a hero who has died: he falls out of the arena, or is thrown back from who killed
// him. Then his view goes. Played by a component of that view.
Routine DeathSequence(SceneObject& view, const Entity& hero, EntitySkinViewAnimator& animator);

}  // namespace grindle
