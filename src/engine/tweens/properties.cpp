/*
 * Builds the getter and setter pairs through which tweens read and move scene objects, UI rects,
 * graphics and materials. Each pair works on the live object whenever it is called and carries
 * that object as its owner. The overloads for a scene object choose by the components it has at
 * the time of the call, and hand over to the more specific functions. Where none fits, the
 * property comes back without an owner.
 */
#include "engine/tweens/properties.h"

#include "engine/objects/scene_object.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

Property<glm::vec3> PlaceOf(SceneObject& object) {
    // The lambdas capture through this reference, so they refer to the object's own transform and
    // not to the local name. They stay valid after the return, for as long as the object exists.
    Transform& transform = object.transform;
    return {&object, [&] { return transform.Local().position; },
            [&](const glm::vec3& place) { transform.SetLocalPosition(place); }};
}

Property<glm::vec3> WorldPlaceOf(SceneObject& object) {
    Transform& transform = object.transform;
    return {&object, [&] { return transform.Position(); },
            [&](const glm::vec3& place) { transform.SetPosition(place); }};
}

Property<glm::vec3> StandOf(SceneObject& object) {
    // The choice is made once, here: a UiRect added later does not change a property that was
    // already built.
    UiRect* rect = object.Get<UiRect>();
    return rect ? AnchoredPlace3DOf(*rect) : PlaceOf(object);
}

Property<float> LocalXOf(SceneObject& object) {
    Transform& transform = object.transform;
    return {&object, [&] { return transform.Local().position.x; },
            [&](float x) {
                // Y and z are read anew at each call, so that something else can move the object
                // along those axes meanwhile.
                const glm::vec3 place = transform.Local().position;
                transform.SetLocalPosition({x, place.y, place.z});
            }};
}

Property<glm::vec3> ScaleOf(SceneObject& object) {
    Transform& transform = object.transform;
    return {&object, [&] { return transform.Local().scale; },
            [&](const glm::vec3& scale) { transform.SetLocalScale(scale); }};
}

Property<Turn> TurnOf(SceneObject& object) {
    Transform& transform = object.transform;
    // Reads and writes the same rotation as AnglesOf. The Turn type makes the difference: its
    // EndOf picks the shortest way to an absolute goal, where plain angles are just numbers.
    return {&object, [&] { return Turn{ToEuler(transform.Local().rotation)}; },
            [&](const Turn& turn) { transform.SetLocalRotation(FromEuler(turn.degrees)); }};
}

Property<glm::vec3> AnglesOf(SceneObject& object) {
    Transform& transform = object.transform;
    return {&object, [&] { return ToEuler(transform.Local().rotation); },
            [&](const glm::vec3& degrees) { transform.SetLocalRotation(FromEuler(degrees)); }};
}

Property<glm::vec2> AnchoredPlaceOf(UiRect& rect) {
    return {&rect, [&] { return rect.AnchoredPosition(); },
            [&](const glm::vec2& place) { rect.SetAnchoredPosition(place); }};
}

Property<glm::vec3> AnchoredPlace3DOf(UiRect& rect) {
    return {&rect, [&] { return rect.AnchoredPosition3D(); },
            [&](const glm::vec3& place) { rect.SetAnchoredPosition3D(place); }};
}

Property<glm::vec2> SizeOf(UiRect& rect) {
    return {&rect, [&] { return rect.GetPlacement().sizeDelta; },
            [&](const glm::vec2& size) { rect.SetSizeDelta(size); }};
}

Property<float> AlphaOf(CanvasGroup& group) {
    return {&group, [&] { return group.alpha; }, [&](float alpha) { group.alpha = alpha; }};
}

Property<float> AlphaOf(Graphic& graphic) {
    return PropertyOf<&Graphic::Alpha, &Graphic::SetAlpha>(&graphic);
}

Property<Colour> ColourOf(Graphic& graphic) {
    return PropertyOf<&Graphic::GetColour, &Graphic::SetColour>(&graphic);
}

Property<Colour> ColourOf(MeshDrawable& drawable, std::string name) {
    // The name is copied, as the parameter is gone when the lambdas run. Reading takes the
    // drawable's present material; only writing asks for one of its own.
    return {&drawable, [&, name] { return drawable.material->GetColour(name); },
            [&, name](const Colour& colour) { drawable.OwnMaterial().SetColour(name, colour); }};
}

Property<float> AlphaOf(SceneObject& object) {
    // The group goes first: an object with both a group and a graphic fades by its group, and the
    // graphic's own alpha stays as it is.
    if (auto* group = object.Get<CanvasGroup>()) return AlphaOf(*group);
    if (auto* graphic = object.Get<Graphic>()) return AlphaOf(*graphic);
    const Property<Colour> colour = ColourOf(object);
    if (!colour.owner) return {};
    // The colour is fetched again at each write, so a tween of the other channels is not undone by
    // this one.
    return {colour.owner, [=] { return colour.get().a; },
            [=](float alpha) { colour.set(colour.get().WithAlpha(alpha)); }};
}

Property<Colour> ColourOf(SceneObject& object) {
    if (auto* graphic = object.Get<Graphic>()) return ColourOf(*graphic);
    if (auto* mesh = object.Get<MeshDrawable>()) return ColourOf(*mesh, "_Color");
    return {};
}

}  // namespace grindle
