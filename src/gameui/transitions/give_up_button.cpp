#include "gameui/transitions/give_up_button.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "engine/render/rect.h"
#include "engine/ui/events/key_handler.h"
#include "foundation/text/qz_lang.h"
#include "uikit/transitions/qz_ui_transition.h"

namespace grindle {

void GiveUpButton::OnUpdate() {
    // Most waits are over by then, and a second quick click is meant for what was there before.
    constexpr double kSecondsToSee = 0.4;
    const Engine& engine = GetEngine();
    const QZUITransition& cover = OutermostCover();
    // Whoever was away has not waited yet, either.
    const bool isBack = std::ranges::count(engine.input.Events(), WindowEvent::Kind::Resumed,
                                           &WindowEvent::kind) > 0;
    if (isBack || cover.State() != QZUITranstionState::FadedIn || !cover.MayBeGivenUp()) {
        nothingToGiveUp_ = engine.time.real;
    }
    const bool isSeen = engine.time.real - nothingToGiveUp_ >= kSecondsToSee;
    Show(isSeen);
    for (const WindowEvent& event : engine.input.Events()) {
        const bool isDown = event.kind == WindowEvent::Kind::PointerDown;
        if (!isDown && event.kind != WindowEvent::Kind::PointerUp) continue;
        const bool isMet = isSeen && Contains(event.position);
        if (isDown && isMet) pressed_ = event.pointer;
        if (isDown || pressed_ != event.pointer) continue;
        pressed_ = std::nullopt;
        if (isMet) GiveUp();
    }
}

// The cover may be one of several that follow each other: whoever waits holds a lock on all of
// them.
QZUITransition& GiveUpButton::OutermostCover() const {
    auto* cover = Object().Get<QZUITransition>();
    for (const SceneObject* above = Object().Parent(); above; above = above->Parent()) {
        if (auto* outer = above->Get<QZUITransition>()) cover = outer;
    }
    return *cover;
}

// Fingers have no key that could be named.
void GiveUpButton::Show(bool isSeen) const {
    const bool usesFingers = GetEngine().input.usesFingers;
    if (isSeen && !button->Object().Active()) {
        label->SetText(QZLang::Tran(usesFingers ? "ui-looking-back-by-thumb" : "ui-looking-back"));
    }
    button->Object().SetActive(isSeen);
}

bool GiveUpButton::Contains(glm::vec2 pixel) const {
    const auto corners = button->WorldCorners();
    return Rect{glm::vec2(corners[0]), glm::vec2(corners[2])}.Contains(pixel);
}

// A dialog may lie in front of the cover.
void GiveUpButton::GiveUp() const {
    Component* owner = OwnerOf(Key::Escape, GetEngine());
    if (!owner || !Object().IsWithin(owner->Object())) return;
    dynamic_cast<KeyHandler&>(*owner).OnStruck(Key::Escape);
}

}  // namespace grindle
