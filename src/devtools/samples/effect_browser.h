#pragma once

#include <string>
#include <vector>

#include "engine/objects/fields.h"
#include "engine/ui/events/pointer_event.h"
#include "engine/ui/graphics/label.h"

namespace grindle {

class EffectBrowser;
class Prototypes;

// One effect of the browser: a click plays it, and while the pointer is over it its name is shown.
class EffectButton : public Component, public ClickHandler, public HoverHandler {
  public:
    EffectBrowser* browser = nullptr;
    std::string effect;

    void OnClick(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
};

// Shows what the effects of the game look like, one by one.
class EffectBrowser : public Component {
  public:
    SceneObject* grid = nullptr;  // holds the buttons
    SceneObject* cell = nullptr;  // what each looks like
    Label* tooltip = nullptr;

    // The effects that there are, by the ids of their prototypes. Before the browser is in a scene.
    void Offer(Prototypes& prototypes, const std::vector<std::string>& effects) {
        prototypes_ = &prototypes;
        effects_ = effects;
    }
    void OnWake() override;
    void Play(const std::string& effect) const;

    static constexpr auto Fields() {
        using E = EffectBrowser;
        return FieldsOf<&E::grid, &E::cell, &E::tooltip>();
    }

  private:
    Prototypes* prototypes_ = nullptr;
    std::vector<std::string> effects_;
};

// Hides something, and shows it again at the next click.
class BackdropSwitch : public Component, public ClickHandler {
  public:
    SceneObject* backdrop = nullptr;

    void OnClick(const PointerEvent&) override {
        if (backdrop) backdrop->SetActive(!backdrop->ActiveSelf());
    }

    static constexpr auto Fields() { return FieldsOf<&BackdropSwitch::backdrop>(); }
};

}  // namespace grindle
