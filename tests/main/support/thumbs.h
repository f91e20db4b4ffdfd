#pragma once

#include <glm/geometric.hpp>

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "main/support/newcomer.h"
#include "match/controls/buttons_control_ui.h"

namespace grindle {

// Plays with two thumbs. They go to the controls that he sees, and to none that something covers.
class Thumbs : public Newcomer {
  public:
    Thumbs(const char* lesson, const Screen& screen) : Newcomer(lesson, screen) {
        const glm::vec2 nowhere(1, screen.size.y / 2);
        Point(WindowEvent::Kind::PointerDown, nowhere, kLeft);
        Point(WindowEvent::Kind::PointerUp, nowhere, kLeft);
        pointer = kLeft;
    }

    void UseUltimate(bool isPressing) override {
        const auto button = Button(WeaponTypeAssignment::StartUltimate);
        const bool presses = isPressing && button;
        if (std::exchange(ultimate_, presses) != presses) return Lift(kRight);  // it may have fired
        if (presses && !IsDown(kRight)) Put(kRight, *button);
    }

  protected:
    void Steer(glm::vec2 way) override {
        if (way == glm::vec2(0)) return Lift(kLeft);
        const auto stick = Button(WeaponTypeAssignment::None);
        if (!IsDown(kLeft) && stick) Put(kLeft, stickAt_ = *stick);
        if (IsDown(kLeft)) Put(kLeft, stickAt_ + glm::normalize(way) * Inch() * 0.3f);
    }
    // Drags towards whom he means, and lets go.
    void FireAt(std::optional<glm::vec2> pixel) override {
        constexpr double kDrags = 0.3, kRests = 0.15;
        if (ultimate_) return;
        const double now = engine.time.real;
        const auto button = Button(WeaponTypeAssignment::Primary);
        if (IsDown(kRight)) {
            if (now - since_ < kDrags) return;
            Lift(kRight);
            since_ = now;
        } else if (pixel && button && now - since_ > kRests) {
            Put(kRight, *button);
            const glm::vec2 way = *pixel - PixelOf(*Hero());
            Put(kRight, *button + glm::normalize(way) * Inch() * 0.4f);
            since_ = now;
        }
    }

  private:
    static constexpr int64_t kLeft = WindowEvent::kFirstFinger;
    static constexpr int64_t kRight = kLeft + 1;

    float Inch() const { return engine.stage.screen.dpi; }
    bool IsDown(int64_t thumb) const { return thumb == kLeft ? leftDown_ : rightDown_; }
    void Put(int64_t thumb, glm::vec2 pixel) {
        bool& isDown = thumb == kLeft ? leftDown_ : rightDown_;
        const bool wasDown = std::exchange(isDown, true);
        Point(wasDown ? WindowEvent::Kind::PointerMove : WindowEvent::Kind::PointerDown, pixel,
              thumb);
        (thumb == kLeft ? left_ : right_) = pixel;
    }
    void Lift(int64_t thumb) {
        bool& isDown = thumb == kLeft ? leftDown_ : rightDown_;
        if (!std::exchange(isDown, false)) return;
        Point(WindowEvent::Kind::PointerUp, thumb == kLeft ? left_ : right_, thumb);
    }

    // The middle of the button that he sees for a weapon; that for walking has none.
    std::optional<glm::vec2> Button(WeaponTypeAssignment weapon) {
        const auto* panel = Find<ButtonsControlUI>();
        if (!panel) return {};
        for (const ButtonControlItem* button : panel->Buttons()) {
            if (button->TrackPlayer || button->PrimaryWeapon() != weapon) continue;
            std::vector<UiImage*> pictures;
            button->Object().FindAll(pictures);
            for (const UiImage* picture : pictures) {
                if (IsSolid(*picture) && IsInFront(*button, MiddleOf(*picture))) {
                    return MiddleOf(*picture);
                }
            }
        }
        return {};
    }
    static bool IsSolid(const UiImage& picture) {
        return picture.Running() && picture.Alpha() > 0.2f;
    }
    bool IsInFront(const Component& element, glm::vec2 pixel) {
        std::vector<UiImage*> pictures;
        Ui().Object().FindAll(pictures);
        const UiImage* front = nullptr;
        for (const UiImage* picture : pictures) {
            const auto corners = picture->Object().Get<UiRect>()->WorldCorners();
            const Rect area{glm::vec2(corners[0]), glm::vec2(corners[2])};
            if (IsSolid(*picture) && !picture->Shape().hollow && area.Contains(pixel)) {
                front = picture;
            }
        }
        for (const SceneObject* at = front ? &front->Object() : nullptr; at; at = at->Parent()) {
            if (at == &element.Object()) return true;
        }
        return false;
    }

    bool leftDown_ = false, rightDown_ = false, ultimate_ = false;
    glm::vec2 left_{0}, right_{0}, stickAt_{0};
    double since_ = 0;
};

}  // namespace grindle
