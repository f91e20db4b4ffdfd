#pragma once

namespace grindle {

class Camera;
class SceneObject;
struct CharacterCardTemplate;

// Puts the model of a card's weapon before a camera: where designers have said, or turned a little,
// so that it fills the picture.
void PlaceWeapon(SceneObject& model, const CharacterCardTemplate& card, const Camera* camera);

}  // namespace grindle
