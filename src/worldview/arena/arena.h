#pragma once

namespace grindle {

class Camera;
class GameWorld;
class Prototypes;
class SceneObject;

// Builds the arena of a match: its floor, its walls and what is around. All of it is for looking
// at only.
void BuildArena(const GameWorld& world, Prototypes& prototypes, SceneObject& parent);

// Cameras see an arena from above, and no sky. One that stands on the floor sees the sky instead of
// what lies far outside.
void LookFromAbove(Camera& camera);
void LookFromFloor(Camera& camera);

}  // namespace grindle
