#pragma once

#include <functional>

#include "gameui/heroes/entity_skin_view_animator.h"

namespace grindle {

class Animator;
class CharacterSkinGenerator;
class LoadedSkinSet;
class SceneObject;
class WorldPlayer;
struct CharacterTO;

// Whom a player plays or played last; or else who comes next. Null for who has not chosen yet.
const CharacterTO* HeroToPose(const WorldPlayer& player);

// Puts a model of the hero where he is to stand. Whoever waits for him is told in any case, also
// when there is no such model.
void PoseHero(CharacterSkinGenerator& generator, const CharacterTO& hero, LoadedSkinSet& set,
              SceneObject& place, EntitySkinViewAnimator::PoseMode pose,
              std::function<void(SceneObject*)> onDone = nullptr);

// Heroes beside each other neither hop nor blink in step: each is ahead of the one before.
void GoAhead(Animator& animator, size_t index);

}  // namespace grindle
