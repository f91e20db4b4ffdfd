#pragma once

#include <vector>

#include "engine/objects/component.h"
#include "engine/objects/fields.h"
#include "engine/ui/events/pointer_event.h"

namespace grindle {

// Tells the elements of the UI what fingers, the left mouse button and the keys do to them. While
// it is disabled no pointer reaches them, and what was pressed is let go of.
//
// Who clicks or strikes Enter twice has seen only what the first one met. The second does nothing
// if it meets something else that has come up in its place; nor does a click on a button that says
// something else by now, such as another price.
class EventSystem : public Component, public InputTaker {
  public:
    float dragThreshold = 10;  // in pixels

    SceneObject* Selected() const { return selected_.Get(); }
    void Select(SceneObject* object);
    // Whether a pointer meets the UI and not the world behind it.
    bool IsOverUi(int pointer = Input::kMouse) const;
    // Whether a pointer is down on something that it clicks when it is lifted there.
    bool IsClicking() const;

    bool Takes(const WindowEvent& event) override;
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    static constexpr auto Fields() { return FieldsOf<&EventSystem::dragThreshold>(); }

  private:
    using Target = Weak<SceneObject>;

    struct Pointer {
        PointerEvent event;
        bool down = false;
        bool dragging = false;
        Target pressed;
        Target clicked;
        Target dragged;
        std::vector<Target> hovered;  // from the innermost out
    };

    // What a click or a key has met last.
    struct Met {
        Target by;
        double time = -1;
        glm::vec2 position{0};
        std::string words;  // what stood on it
    };
    bool IsJustNow(const Met& last) const;
    bool IsSecondForOther(const Pointer& pointer) const;

    void Process();
    bool Strike(Key key, Component* owner);
    void React(const WindowEvent& event);
    void Press(Pointer& pointer);
    void Move(Pointer& pointer);
    void Release(Pointer& pointer, bool clicks);
    void Hover(Pointer& pointer, SceneObject* over);
    void ReleaseAll();

    Pointer& Find(int pointer);
    SceneObject* Under(int pointer, glm::vec2 position) const;
    SceneObject* Under(const PointerEvent& event) const {
        return Under(event.pointer, event.position);
    }

    std::vector<Pointer> pointers_;
    Target selected_;
    Met clicked_;
    Met struck_;
};

}  // namespace grindle
