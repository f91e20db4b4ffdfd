#pragma once

#include <string>

#include "engine/render/colour.h"
#include "engine/tweens/turn.h"
#include "engine/tweens/value_tween.h"

namespace grindle {

class CanvasGroup;
class Graphic;
class MeshDrawable;
class SceneObject;
class UiRect;

// The properties that are tweened most:
//
//     engine.tweens.Start(To(AlphaOf(*group), 0, {.seconds = 0.3}));
//     sequence->Append(Punch(AnglesOf(*object), {0, 0, 30}, 10, 1, {}));

Property<glm::vec3> PlaceOf(SceneObject& object);  // in its parent
Property<glm::vec3> WorldPlaceOf(SceneObject& object);
// Where the object stands: in the UI on its anchors, everything else in its parent.
Property<glm::vec3> StandOf(SceneObject& object);
Property<float> LocalXOf(SceneObject& object);
Property<glm::vec3> ScaleOf(SceneObject& object);
// The object's rotation in its parent, for tweens that take the shortest way to another and for
// those that swing around it.
Property<Turn> TurnOf(SceneObject& object);
Property<glm::vec3> AnglesOf(SceneObject& object);

Property<glm::vec2> AnchoredPlaceOf(UiRect& rect);
Property<glm::vec3> AnchoredPlace3DOf(UiRect& rect);
Property<glm::vec2> SizeOf(UiRect& rect);  // beyond its anchors

Property<float> AlphaOf(CanvasGroup& group);
Property<float> AlphaOf(Graphic& graphic);
Property<Colour> ColourOf(Graphic& graphic);
// The colour of a material of its own, by the names that content uses.
Property<Colour> ColourOf(MeshDrawable& drawable, std::string name);

// The opacity of whatever shows the object: its canvas group, which has no colour, or its graphic,
// or else its mesh. Empty, so without an owner, where there is none of them.
Property<float> AlphaOf(SceneObject& object);
Property<Colour> ColourOf(SceneObject& object);

}  // namespace grindle
