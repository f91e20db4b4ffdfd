#include "engine/input/input.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace grindle {

namespace {

template <class T>
bool Has(const std::vector<T>& all, T one) {
    return std::find(all.begin(), all.end(), one) != all.end();
}

// Phones have keys, too: the one that leads back, and those that make it louder.
bool IsOfPhones(Key key) {
    constexpr Key kMute{127}, kQuieter{129};
    return key == Key::Escape || (key >= kMute && key <= kQuieter);
}

}  // namespace

void Input::Add(InputTaker& taker) {
    takers_.push_back(&taker);
}
void Input::Remove(InputTaker& taker) {
    std::erase(takers_, &taker);
    for (TakenPointer& taken : taken_) {
        if (taken.taker == &taker) taken.taker = nullptr;
    }
}

void Input::BeginFrame() {
    events_.clear();
    writing.reset();
    hasNews_ = !incoming.empty();
    for (WindowEvent& event : std::exchange(incoming, {})) {
        if (IsTaken(event)) continue;
        TakeUp(event);
        events_.push_back(std::move(event));
    }
}

bool Input::IsTaken(const WindowEvent& event) {
    using Kind = WindowEvent::Kind;
    if (event.kind >= Kind::Resized) return false;  // not of the player
    if (event.kind == Kind::PointerMove || event.kind == Kind::PointerUp) {
        const auto taken = std::ranges::find(taken_, event.pointer, &TakenPointer::pointer);
        if (taken != taken_.end()) {
            InputTaker* taker = taken->taker;
            if (event.kind == Kind::PointerUp) taken_.erase(taken);
            if (taker) taker->Takes(event);
            return true;
        }
        if (IsHeld(event.pointer)) return false;  // came down on somebody behind
    }
    const std::vector<InputTaker*> takers = takers_;  // they may change it
    for (InputTaker* taker : takers | std::views::reverse) {
        if (!Has(takers_, taker) || !taker->Takes(event)) continue;
        if (event.kind == Kind::PointerDown) {
            taken_.push_back({event.pointer, Has(takers_, taker) ? taker : nullptr});
        }
        if (event.kind == Kind::KeyUp) std::erase(keys_, event.key);
        return true;
    }
    return false;
}

bool Input::IsHeld(int64_t pointer) const {
    return Has(buttons_, kMouse - pointer) ||
           std::ranges::find(touches_, pointer, &Touch::finger) != touches_.end();
}

void Input::TakeUp(WindowEvent& event) {
    using Kind = WindowEvent::Kind;
    switch (event.kind) {
        case Kind::KeyDown:
            if (!Has(keys_, event.key)) keys_.push_back(event.key);
            if (!IsOfPhones(event.key)) usesFingers = false;
            break;
        case Kind::KeyUp:
            std::erase(keys_, event.key);
            break;
        case Kind::Unfocused:
            // Buttons that are let go of over the other window are reported to that one alone.
            buttons_.clear();
            std::erase_if(taken_, [](const TakenPointer& taken) {
                return taken.pointer < WindowEvent::kFirstFinger;
            });
            break;
        case Kind::Paused:
            // Keys that are let go of meanwhile are reported by nobody.
            keys_.clear();
            buttons_.clear();
            touches_.clear();
            taken_.clear();
            break;
        case Kind::PointerDown:
        case Kind::PointerMove:
        case Kind::PointerUp:
            if (event.pointer >= WindowEvent::kFirstFinger) return TakeUpFinger(event);
            mouse_ = event.position;
            event.pointer = kMouse - event.pointer;
            if (event.kind == Kind::PointerDown) {
                buttons_.push_back(event.pointer);
                usesFingers = false;
            }
            if (event.kind == Kind::PointerUp) std::erase(buttons_, event.pointer);
            break;
        default:
            break;
    }
}

void Input::TakeUpFinger(WindowEvent& event) {
    usesFingers |= event.kind == WindowEvent::Kind::PointerDown;
    const auto touch = std::find_if(touches_.begin(), touches_.end(),
                                    [&](const Touch& t) { return t.finger == event.pointer; });
    if (touch == touches_.end()) {
        const int64_t finger = event.pointer;
        event.pointer = FreeNumber();
        if (event.kind != WindowEvent::Kind::PointerUp) {
            touches_.push_back({static_cast<int>(event.pointer), event.position, finger});
        }
        return;
    }
    event.pointer = touch->pointer;
    touch->position = event.position;
    if (event.kind == WindowEvent::Kind::PointerUp) touches_.erase(touch);
}

int Input::FreeNumber() const {
    int number = 0;
    const auto taken = [&](const Touch& touch) { return touch.pointer == number; };
    // One that was lifted in this picture is still somebody's.
    while (std::any_of(touches_.begin(), touches_.end(), taken) ||
           Happened(WindowEvent::Kind::PointerUp, Key::None, number)) {
        ++number;
    }
    return number;
}

glm::vec2 Input::PositionOf(int pointer) const {
    const auto touch = std::find_if(touches_.begin(), touches_.end(),
                                    [&](const Touch& t) { return t.pointer == pointer; });
    return touch == touches_.end() ? mouse_ : touch->position;
}

bool Input::Happened(WindowEvent::Kind kind, Key key, int64_t pointer) const {
    return std::any_of(events_.begin(), events_.end(), [&](const WindowEvent& event) {
        return event.kind == kind && event.key == key && event.pointer == pointer;
    });
}

bool Input::Held(Key key) const {
    return Has(keys_, key);
}
bool Input::Pressed(Key key) const {
    return Happened(WindowEvent::Kind::KeyDown, key, 0);
}
bool Input::Released(Key key) const {
    return Happened(WindowEvent::Kind::KeyUp, key, 0);
}

glm::vec2 Input::Direction() const {
    const auto axis = [&](Key back, Key otherBack, Key on, Key otherOn) {
        return static_cast<float>((Held(on) || Held(otherOn)) - (Held(back) || Held(otherBack)));
    };
    return {axis(Key::Left, Key::A, Key::Right, Key::D), axis(Key::Down, Key::S, Key::Up, Key::W)};
}

bool Input::ButtonHeld(int button) const {
    return Has<int64_t>(buttons_, kMouse - button);
}
bool Input::ButtonPressed(int button) const {
    return Happened(WindowEvent::Kind::PointerDown, Key::None, kMouse - button);
}

glm::vec2 Input::Wheel() const {
    glm::vec2 turned(0);
    for (const WindowEvent& event : events_) {
        if (event.kind == WindowEvent::Kind::Wheel) turned += event.position;
    }
    return turned;
}

}  // namespace grindle
