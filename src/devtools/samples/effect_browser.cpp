/*
 * Builds a grid with one button for each offered effect id and, on a click, puts a stripped copy
 * of that prototype into the engine for a few seconds. The buttons hold a plain pointer back to
 * their browser, which keeps the list of ids and does the playing. Offer has to come before
 * OnWake, which reads the list once.
 */
#include "devtools/samples/effect_browser.h"

#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/drawable.h"
#include "engine/ui/ui_rect.h"
#include "worldview/views/parts/effect_delays.h"
#include "worldview/views/parts/rotators.h"

namespace grindle {
namespace {

constexpr int kColumns = 7;
constexpr float kStep = 30;

// Effects are taken away after a while: those that last would pile up.
constexpr float kSecondsShown = 5;

// Leaves only the looks of an effect: what belongs to a match has none here.
void KeepLook(const SceneObject& effect) {
    for (Component* part : effect.Components()) {
        if (!dynamic_cast<Drawable*>(part) && !dynamic_cast<ConstantRotate*>(part)) {
            part->SetEnabled(false);
        }
    }
    for (SceneObject* child : effect.Children()) {
        child->SetActive(true);
        KeepLook(*child);
    }
}

}  // namespace

void EffectButton::OnClick(const PointerEvent&) {
    browser->Play(effect);
}
void EffectButton::OnPointerEnter(const PointerEvent&) {
    browser->tooltip->SetText(effect);
}
void EffectButton::OnPointerExit(const PointerEvent&) {
    browser->tooltip->SetText("");
}

void EffectBrowser::OnWake() {
    int number = 0;
    for (const std::string& effect : effects_) {
        SceneObject& button = GetEngine().Instantiate(*cell, grid);
        // Number 9 lands in column 2 of row 1: x = 10 + 60 = 70 and y = -40 - 30 = -70.
        button.Get<UiRect>()->SetAnchoredPosition(
            {10 + kStep * static_cast<float>(number % kColumns),
             -40 - kStep * static_cast<float>(number / kColumns)});
        auto& clicked = button.Add<EffectButton>();
        clicked.browser = this;
        clicked.effect = effect;
        ++number;
    }
}

void EffectBrowser::Play(const std::string& effect) const {
    constexpr float kHeight = 1;
    // The parts are switched off in a copy, so the prototype itself keeps them.
    std::unique_ptr<SceneObject> shown = prototypes_->Find(effect)->Copy();
    KeepLook(*shown);
    shown->transform.SetLocal({{0, kHeight, 0}, glm::quat(1, 0, 0, 0)});
    // Added after KeepLook, which would otherwise switch this part off too.
    shown->Add<DeadTime>().deadTime = kSecondsShown;
    GetEngine().Place(std::move(shown));
}

}  // namespace grindle
