#pragma once

#include <memory>
#include <vector>

#include "engine/ui/graphics/ui_image.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

// Shows the state of a button: of the one that it names, or else the nearest on its object and
// above.
class ButtonDecorator : public Component {
  public:
    ButtonSymbol* button = nullptr;

    void OnStart() override;

    static constexpr auto Fields() { return FieldsOf<&ButtonDecorator::button>(); }

  protected:
    // The one of four looks that fits the state. An empty one gives way to the next:
    // disabledPressed, disabled, normal, or pressed, normal.
    template <class T>
    const T& Choose(const T& normal, const T& pressed, const T& disabled, const T& disablePressed,
                    const T& empty) const {
        const bool isPressed = button->InteractionState() == InteractionStates::Pressed;
        if (button->Interactivity() == Interactivities::Enabled) {
            return isPressed && !(pressed == empty) ? pressed : normal;
        }
        const bool answers = button->Interactivity() == Interactivities::DisabledInteractable;
        if (answers && isPressed && !(disablePressed == empty)) return disablePressed;
        return disabled == empty ? normal : disabled;
    }

  private:
    virtual void Update() = 0;
    void OnStateChanged(ButtonSymbol&) { Update(); }
};

// Shows the state by colours; one that is wholly transparent black counts as none. The normal one
// is what the graphic has.
class ButtonColorSwap : public ButtonDecorator {
  public:
    Graphic* graphic = nullptr;
    Colour PressedColor;
    Colour DisabledColor;
    Colour DisablePressedColor{0, 0, 0, 0};

    // To be called after the graphic got another colour.
    void UpdateNormalColor();

    void OnStart() override;

    static constexpr auto Fields() {
        using B = ButtonColorSwap;
        return FieldsOf<&B::graphic, &B::PressedColor, &B::DisabledColor, &B::DisablePressedColor>(
            ButtonDecorator::Fields());
    }

  private:
    void Update() override;

    Colour normal_;
};

// Shows the state by objects, of which one is switched on.
class ButtonObjectSwap : public ButtonDecorator {
  public:
    SceneObject* normal = nullptr;
    SceneObject* pressed = nullptr;
    SceneObject* disabled = nullptr;
    SceneObject* disablePressed = nullptr;

    static constexpr auto Fields() {
        using B = ButtonObjectSwap;
        return FieldsOf<&B::normal, &B::pressed, &B::disabled, &B::disablePressed>(
            ButtonDecorator::Fields());
    }

  private:
    void Update() override;
};

// Shows the state by icons. The normal one is what the image has.
class ButtonImageSwap : public ButtonDecorator {
  public:
    UiImage* image = nullptr;
    std::string PressedSprite;
    std::string DisabledSprite;
    std::string DisablePressedSprite;

    void OnStart() override;

    static constexpr auto Fields() {
        using B = ButtonImageSwap;
        return FieldsOf<&B::image, &B::PressedSprite, &B::DisabledSprite, &B::DisablePressedSprite>(
            ButtonDecorator::Fields());
    }

  private:
    void Update() override;

    std::shared_ptr<const Sprite> normal_;
    std::shared_ptr<const Sprite> pressed_;
    std::shared_ptr<const Sprite> disabled_;
    std::shared_ptr<const Sprite> disablePressed_;
};

// Shows by lists of objects whether the button is enabled. What one of the lists hides is hidden in
// both cases.
class ButtonStateDisplay : public Component {
  public:
    ButtonSymbol* button = nullptr;
    std::vector<SceneObject*> enabledShow;
    std::vector<SceneObject*> enabledHide;
    std::vector<SceneObject*> disabledShow;
    std::vector<SceneObject*> disabledHide;

    void OnWake() override;

    static constexpr auto Fields() {
        using B = ButtonStateDisplay;
        return FieldsOf<&B::button, &B::enabledShow, &B::enabledHide, &B::disabledShow,
                        &B::disabledHide>();
    }

  private:
    void Update(ButtonSymbol& changed);
};

}  // namespace grindle
