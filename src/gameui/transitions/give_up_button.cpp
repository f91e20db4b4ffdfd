#include "gameui/transitions/give_up_button.h"

#include "engine/frame/engine.h"
#include "engine/render/rect.h"
#include "engine/ui/events/key_handler.h"
#include "uikit/transitions/qz_ui_transition.h"

namespace grindle {

void GiveUpButton::OnUpdate() {
    // A second quick click is meant for what was there before the cover.
    constexpr double kSecondsToSee = 0.4;
    const Engine& engine = GetEngine();
    const auto& cover = *Object().Get<QZUITransition>();
    if (cover.State() != QZUITranstionState::FadedIn) coming_ = engine.time.real;
    const bool isSeen = engine.time.real - coming_ >= kSecondsToSee;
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

bool GiveUpButton::Contains(glm::vec2 pixel) const {
    const auto corners = button->WorldCorners();
    return Rect{glm::vec2(corners[0]), glm::vec2(corners[2])}.Contains(pixel);
}

// The cover may be one of several that follow each other, and another dialog may lie in front.
void GiveUpButton::GiveUp() const {
    Component* owner = OwnerOf(Key::Escape, GetEngine());
    if (!owner || !Object().IsWithin(owner->Object())) return;
    dynamic_cast<KeyHandler&>(*owner).OnStruck(Key::Escape);
}

}  // namespace grindle
