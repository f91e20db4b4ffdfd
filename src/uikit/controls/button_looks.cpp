/*
 * Makes the state of a button visible by colours, objects, icons or lists of objects.
 * ButtonDecorator finds the button, listens to it and calls Update, in which the derived classes
 * let Choose pick a look and then apply it. ButtonStateDisplay stands apart: it needs a given
 * button and heeds only its interactivity.
 */
#include "uikit/controls/button_looks.h"

#include "engine/frame/engine.h"
#include "engine/ui/graphics/icon_sheet.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ButtonDecorator::OnStart() {
    if (!button) button = GetComponentInParents<ButtonSymbol>(Object(), true);
    if (!button) return;
    // The look depends on both the press and the interactivity, so either change leads to the same
    // Update.
    button->InteractionStateChanged.Add(Bind<&ButtonDecorator::OnStateChanged>(this));
    button->InteractivityChanged.Add(Bind<&ButtonDecorator::OnStateChanged>(this));
    Update();
}

void ButtonColorSwap::OnStart() {
    if (!graphic) graphic = Object().Get<Graphic>();
    // Read before the base starts, as that ends with an Update which paints over the graphic.
    if (graphic) normal_ = graphic->GetColour();
    ButtonDecorator::OnStart();
}

void ButtonColorSwap::UpdateNormalColor() {
    if (!graphic) return;
    // Takes whatever colour is there now, so a pressed or disabled tint still showing would become
    // the normal one.
    normal_ = graphic->GetColour();
    if (button) Update();
}

void ButtonColorSwap::Update() {
    if (!graphic) return;
    graphic->SetColour(
        Choose(normal_, PressedColor, DisabledColor, DisablePressedColor, Colour{0, 0, 0, 0}));
}

void ButtonObjectSwap::Update() {
    SceneObject* const none = nullptr;
    SceneObject* const chosen = Choose(normal, pressed, disabled, disablePressed, none);
    // An object may stand for several states: it is on for each of them, as it is compared with
    // the chosen one and not by its field.
    for (SceneObject* each : {normal, pressed, disabled, disablePressed}) {
        SetActiveIfExists(each, each == chosen);
    }
}

void ButtonImageSwap::OnStart() {
    if (!image) image = Object().Get<UiImage>();
    const IconSheet* icons = GetEngine().ui.icons;
    // A missing sheet or an empty name gives null, which Choose passes over for the next look.
    const auto find = [&](const std::string& name) {
        return icons && !name.empty() ? icons->Find(name) : nullptr;
    };
    if (image) normal_ = image->GetSprite();
    pressed_ = find(PressedSprite);
    disabled_ = find(DisabledSprite);
    disablePressed_ = find(DisablePressedSprite);
    ButtonDecorator::OnStart();
}

void ButtonImageSwap::Update() {
    const std::shared_ptr<const Sprite> none;
    if (image) image->SetSprite(Choose(normal_, pressed_, disabled_, disablePressed_, none));
}

void ButtonStateDisplay::OnWake() {
    if (!button) return;
    button->InteractivityChanged.Add(Bind<&ButtonStateDisplay::Update>(this));
    Update(*button);
}

void ButtonStateDisplay::Update(ButtonSymbol& changed) {
    const bool enabled = changed.Interactivity() == Interactivities::Enabled;
    // Hiding comes after showing, so an object that is in both show lists ends up hidden. A button
    // that is disabled but still answers counts as disabled here.
    SetAllActive(true, enabled ? enabledShow : disabledShow);
    SetAllActive(false, enabled ? disabledShow : enabledShow);
    SetAllActive(false, enabledHide);
    SetAllActive(false, disabledHide);
}

}  // namespace grindle
