/*
 * Turns window events into calls on the handler components of UI objects. While enabled, Process
 * runs in the input step, hands the events to React and then refreshes what the pointers hover
 * over. React keeps one Pointer per finger or mouse and passes it to Press, Move or Release, which
 * remember their targets from the press until the release. Takes is a second way in, for keys that
 * belong to a writing field or a KeyHandler. Handlers may destroy objects or disable this system,
 * so targets are weak and state is changed before handlers are told.
 */
#include "engine/ui/events/event_system.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/frame/engine.h"
#include "engine/ui/events/key_handler.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/graphics/label.h"

namespace grindle {

namespace {

// The nearest object that has such a component: the given one itself, or one above it.
template <class Handler>
SceneObject* Nearest(SceneObject* object) {
    while (object && !object->Get<Handler>()) object = object->Parent();
    return object;
}

// Calls every such component of an object. Any of them may destroy it.
template <class Handler, class Action>
void ForEach(const Weak<SceneObject>& target, Action action) {
    // The target and the count are read anew on each turn, because an action may destroy the
    // object or change its components.
    for (size_t i = 0; target && i < target->Components().size(); ++i) {
        Component* component = target->Components()[i];
        auto* handler = component->Running() ? dynamic_cast<Handler*>(component) : nullptr;
        if (!handler) continue;
        try {
            // A handler that throws is reported, and the remaining ones are still told.
            action(*handler);
        } catch (...) {
            component->GetEngine().Report(component->ToString(), std::current_exception());
        }
    }
}
template <class Handler, class Event>
void Tell(const Weak<SceneObject>& target, void (Handler::*hook)(Event), Event event) {
    ForEach<Handler>(target, [&](Handler& handler) { (handler.*hook)(event); });
}

bool TakesKeys(const Weak<SceneObject>& selected) {
    bool takes = false;
    ForEach<SelectHandler>(selected, [&](SelectHandler& each) { takes |= each.TakesKeys(); });
    return takes;
}

std::string WordsOn(const SceneObject& control) {
    std::string words;
    std::vector<Label*> labels;
    control.FindAll(labels);
    for (const Label* label : labels) words += label->Text();
    return words;
}

}  // namespace

void EventSystem::OnWake() {
    // Registered from wake to destroy, not just while enabled: Takes still strikes owned keys when
    // this system is disabled, and only the part for a selected field asks Running().
    GetEngine().input.Add(*this);
}
void EventSystem::OnDestroy() {
    GetEngine().input.Remove(*this);
}

void EventSystem::OnEnable() {
    GetEngine().At(FrameStep::Input).Add(Bind<&EventSystem::Process>(this));
}

void EventSystem::OnDisable() {
    GetEngine().At(FrameStep::Input).Remove(Bind<&EventSystem::Process>(this));
    // Nobody is left pressed, dragged or hovered while no events arrive to end it.
    ReleaseAll();
}

SceneObject* EventSystem::Under(int pointer, glm::vec2 position) const {
    // Pointer numbers above kMouse are fingers.
    Graphic* graphic = GetEngine().ui.Find(position, pointer > Input::kMouse);
    return graphic ? &graphic->Object() : nullptr;
}

bool EventSystem::IsOverUi(int pointer) const {
    return Under(pointer, GetEngine().input.PositionOf(pointer)) != nullptr;
}

bool EventSystem::IsClicking() const {
    return std::ranges::any_of(pointers_, [](const Pointer& p) { return p.down && p.clicked; });
}

void EventSystem::Select(SceneObject* object) {
    if (object == selected_.Get()) return;
    // The new selection is in place before anyone is told, so a handler that asks for it or
    // selects something else does not meet the old one.
    const Target before = std::exchange(selected_, object);
    Tell(before, &SelectHandler::OnSelect, false);
    Tell(selected_, &SelectHandler::OnSelect, true);
    // Asked after OnSelect, since a text field takes keys only once it knows that it is selected.
    // From then on Takes gives it the key releases too, so keys that are still held are let go of
    // first.
    if (TakesKeys(selected_)) GetEngine().input.LetGoOfKeys();
}

bool EventSystem::Takes(const WindowEvent& event) {
    using Kind = WindowEvent::Kind;
    const bool isKey =
        event.kind == Kind::KeyDown || event.kind == Kind::KeyUp || event.kind == Kind::Text;
    if (!isKey) return false;
    const Key key = event.key;
    const bool isStruck = event.kind == Kind::KeyDown && KeyHandler::IsStruck(key);
    Component* owner = isStruck ? OwnerOf(key, GetEngine()) : nullptr;
    // A text that is written is in front of what its field lies in, but not of a later dialog.
    if (Running() && TakesKeys(selected_) && (!owner || selected_->IsWithin(owner->Object()))) {
        React(event);
        return true;
    }
    return isStruck && Strike(key, owner);
}

// A key that nobody owns is for those behind the UI, who count as one.
bool EventSystem::Strike(Key key, Component* owner) {
    SceneObject& met = owner ? owner->Object() : Object();
    if (key == Key::Enter) {
        // The refused Enter is swallowed and not recorded, so the time runs from the first one.
        // After an Enter at 10.0 seconds, one at 10.3 that meets another object is lost, and one
        // at 10.5 gets through.
        if (IsJustNow(struck_) && struck_.by.Get() != &met) return true;
        struck_ = {.by = &met, .time = GetEngine().time.real};
    }
    // Comes after the record, so that an Enter for the world also holds back one that meets a
    // dialog right after it.
    if (!owner) return false;
    try {
        // The cast holds because OwnerOf returns only components that are KeyHandlers.
        dynamic_cast<KeyHandler&>(*owner).OnStruck(key);
    } catch (...) {
        GetEngine().Report(owner->ToString(), std::current_exception());
    }
    return true;
}

bool EventSystem::IsJustNow(const Met& last) const {
    constexpr double kSecondsToSee = 0.4;
    // A Met that was never filled has the time -1, which is too long ago even at time 0.
    return GetEngine().time.real - last.time < kSecondsToSee;
}

bool EventSystem::IsSecondForOther(const Pointer& pointer) const {
    if (!pointer.clicked || !IsJustNow(clicked_)) return false;
    const SceneObject& met = *pointer.clicked.Get();
    // The same object may be clicked quickly again and again as long as its words stay the same.
    if (&met == clicked_.by.Get()) return WordsOn(met) != clicked_.words;
    // A finger never comes down twice on the same spot.
    constexpr float kFinger = 4;
    const bool isFinger = pointer.event.pointer != Input::kMouse;
    const float way = glm::distance(pointer.event.position, clicked_.position);
    // Another object counts as having come up in the same place only near the last click: within
    // 10 pixels for the mouse and 40 for a finger at the default threshold. Quick clicks on
    // separate buttons all count.
    return way < dragThreshold * (isFinger ? kFinger : 1);
}

void EventSystem::Process() {
    for (const WindowEvent& event : GetEngine().input.Events()) {
        React(event);
        // A handler may have disabled this system; the rest of the events are then not for it.
        if (!Running()) return;
    }
    // Elements move under pointers that stand still.
    for (size_t i = 0; i < pointers_.size() && Running(); ++i) {
        Pointer& pointer = pointers_[i];
        // Pointers stay in the list after they are lifted. A lifted finger is nowhere, but the
        // mouse hovers without being down.
        const bool present = pointer.down || pointer.event.pointer == Input::kMouse;
        if (present) Hover(pointer, Under(pointer.event));
    }
}

void EventSystem::React(const WindowEvent& event) {
    using Kind = WindowEvent::Kind;
    switch (event.kind) {
        case Kind::KeyDown:
            Tell<SelectHandler, const WindowEvent&>(selected_, &SelectHandler::OnKey, event);
            // Deselects after OnKey, so the selected object hears the key while it is still
            // selected.
            if (event.key == Key::Enter || event.key == Key::Escape) Select(nullptr);
            return;
        case Kind::Text:
            return Tell(selected_, &SelectHandler::OnText, std::string_view(event.text));
        case Kind::Wheel:
            return Tell<WheelHandler>(
                Nearest<WheelHandler>(Under(Input::kMouse, GetEngine().input.MousePosition())),
                &WheelHandler::OnWheel, event.position);
        case Kind::Unfocused:
            // Without the focus the mouse button's release may never arrive, so the press is ended
            // here without a click.
            return Release(Find(Input::kMouse), false);
        case Kind::Paused:
            return ReleaseAll();
        case Kind::PointerDown:
        case Kind::PointerMove:
        case Kind::PointerUp:
            break;
        default:
            return;
    }
    if (event.pointer < Input::kMouse) return;
    Pointer& pointer = Find(static_cast<int>(event.pointer));
    // Needs the old position, so it comes before the line that replaces it.
    pointer.event.moved = event.position - pointer.event.position;
    pointer.event.position = event.position;
    if (event.kind == Kind::PointerDown) Press(pointer);
    if (event.kind == Kind::PointerMove) Move(pointer);
    if (event.kind == Kind::PointerUp) Release(pointer, true);
}

// Adds a pointer when it is first met. The reference holds only until another one is added.
EventSystem::Pointer& EventSystem::Find(int pointer) {
    const auto found = std::find_if(pointers_.begin(), pointers_.end(),
                                    [&](const Pointer& p) { return p.event.pointer == pointer; });
    return found != pointers_.end() ? *found
                                    : pointers_.emplace_back(Pointer{{.pointer = pointer}});
}

void EventSystem::Press(Pointer& pointer) {
    SceneObject* over = Under(pointer.event);
    pointer.down = true;
    pointer.dragging = false;
    pointer.event.pressed = pointer.event.position;
    pointer.event.moved = {0, 0};
    // The three can be different objects: on a button in a scrolling list, the button is pressed
    // and clicked while the list is dragged.
    pointer.pressed = Nearest<PressHandler>(over);
    pointer.clicked = Nearest<ClickHandler>(over);
    pointer.dragged = Nearest<DragHandler>(over);
    // Only the click is dropped; the object is still pressed and released.
    if (IsSecondForOther(pointer)) pointer.clicked = {};
    Hover(pointer, over);
    // Selecting comes before OnPress, so that a text field can put its caret under the pointer
    // after OnSelect has put it at the end.
    Select(Nearest<SelectHandler>(over));
    Tell<PressHandler, const PointerEvent&>(pointer.pressed, &PressHandler::OnPress, pointer.event);
}

void EventSystem::Move(Pointer& pointer) {
    if (!pointer.down || !pointer.dragged) return;
    const PointerEvent& event = pointer.event;
    if (!pointer.dragging) {
        // Measured from where the pointer came down, not from the last event, so that slow
        // movement adds up.
        if (glm::distance(event.position, event.pressed) < dragThreshold) return;
        pointer.dragging = true;
        // An object that is both pressed and dragged keeps its press and can still be clicked. Any
        // other gets a cancelled release now, and emptying `pressed` keeps Release from telling it
        // again.
        if (pointer.pressed.Get() != pointer.dragged.Get()) {
            pointer.clicked = {};
            PointerEvent taken = event;
            taken.cancelled = true;
            Tell<PressHandler, const PointerEvent&>(std::exchange(pointer.pressed, {}),
                                                    &PressHandler::OnRelease, taken);
        }
        Tell<DragHandler, const PointerEvent&>(pointer.dragged, &DragHandler::OnDragBegin, event);
    }
    Tell<DragHandler, const PointerEvent&>(pointer.dragged, &DragHandler::OnDrag, event);
}

void EventSystem::Release(Pointer& pointer, bool clicks) {
    // A pointer that is already up is left alone, so releasing twice does no harm.
    if (!std::exchange(pointer.down, false)) return;
    PointerEvent event = pointer.event;
    event.cancelled = !clicks;
    // The pointer is emptied before anyone is told. A handler that disables this system leads to
    // ReleaseAll, which then finds nothing to release again.
    const Target clicked = std::exchange(pointer.clicked, {});
    const Target dragged = std::exchange(pointer.dragged, {});
    const bool dragging = std::exchange(pointer.dragging, false);
    SceneObject* over = Under(event);
    // Decided before OnRelease, which may move or hide what lies under the pointer.
    const bool click = clicks && clicked && Nearest<ClickHandler>(over) == clicked.Get();

    Tell<PressHandler, const PointerEvent&>(std::exchange(pointer.pressed, {}),
                                            &PressHandler::OnRelease, event);
    // Asked again, since OnRelease may have destroyed the object.
    if (click && clicked) {
        // Recorded before OnClick, because the click itself may change the words, and the next
        // click is compared with what the player saw.
        clicked_ = {clicked, GetEngine().time.real, event.position, WordsOn(*clicked.Get())};
        Tell<ClickHandler, const PointerEvent&>(clicked, &ClickHandler::OnClick, event);
    }
    if (dragging) Tell<DragHandler, const PointerEvent&>(dragged, &DragHandler::OnDragEnd, event);
    // A finger that was lifted is over nothing any more.
    if (event.pointer != Input::kMouse) Hover(pointer, nullptr);
}

void EventSystem::Hover(Pointer& pointer, SceneObject* over) {
    over = Nearest<HoverHandler>(over);
    // The hovered object is the same in nearly every frame.
    const SceneObject* innermost = pointer.hovered.empty() ? nullptr : pointer.hovered[0].Get();
    // The second test is for a hovered object that was destroyed: its weak pointer is null, just
    // like `over` when there is nothing below. The list is not empty then, and the parents that
    // are left must still hear the exit.
    if (over == innermost && pointer.hovered.empty() == !over) return;
    std::vector<Target> now;
    // Collects every hover handler up to the root, so that parents count as hovered too.
    for (; over; over = Nearest<HoverHandler>(over->Parent())) now.emplace_back(over);
    const std::vector<Target> before = std::exchange(pointer.hovered, now);
    const PointerEvent event = pointer.event;
    const auto tell = [&](const std::vector<Target>& from, const std::vector<Target>& without,
                          void (HoverHandler::*hook)(const PointerEvent&)) {
        for (const Target& target : from) {
            if (std::find(without.begin(), without.end(), target) != without.end()) continue;
            Tell<HoverHandler, const PointerEvent&>(target, hook, event);
        }
    };
    // Exits come before enters. What is in both lists hears neither: from one button to the next,
    // their common panel stays entered.
    tell(before, now, &HoverHandler::OnPointerExit);
    tell(now, before, &HoverHandler::OnPointerEnter);
}

void EventSystem::ReleaseAll() {
    for (size_t i = 0; i < pointers_.size(); ++i) {
        Release(pointers_[i], false);
        // Release leaves the mouse hovering, so that is ended separately.
        Hover(pointers_[i], nullptr);
    }
}

}  // namespace grindle
