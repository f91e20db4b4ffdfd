/*
 * Turns requests such as "join of Foxes" into input events for the engine. Each call searches the
 * active objects of the current and the lasting scene afresh, narrows them by name or label text,
 * and picks the one nearest to the other text if one is given. Presses, keys and text are put in
 * the engine's queue of incoming input, so their effect is not there yet when the call returns.
 * Between calls just the last aim is kept, by which a press tells whether its target stands still.
 */
#include "main/headless/scripted_hand.h"

#include <algorithm>
#include <limits>

#include "engine/frame/engine.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/selectable.h"
#include "engine/ui/events/event_system.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/ui_rect.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/layouts/tabbed_ui.h"

namespace grindle {
namespace {

// What a script asks for, such as "join of Foxes".
struct Wanted {
    std::string_view name;
    std::string_view nearText;

    // "join of Foxes" gives the name "join" and the near text "Foxes"; without " of " the whole is
    // the name and the near text stays empty. Both are views into the caller's text, which has to
    // outlive this.
    explicit Wanted(std::string_view element) : name(element) {
        constexpr std::string_view kOf = " of ";
        const size_t of = element.find(kOf);
        if (of == element.npos) return;
        name = element.substr(0, of);
        nearText = element.substr(of + kOf.size());
    }
};

// The whole text of a running label has to match, not a part of it.
bool Shows(const SceneObject& object, std::string_view text) {
    std::vector<Label*> labels;
    object.FindAll(labels);
    return std::ranges::any_of(
        labels, [&](const Label* label) { return label->Running() && label->Text() == text; });
}

// How many steps up from an object a text can be read.
int DistanceTo(const SceneObject& object, std::string_view text) {
    // With no text to be near to, all elements are equally close, and FindNearest takes the first.
    if (text.empty()) return 0;
    int steps = 0;
    for (const SceneObject* at = &object; at; at = at->Parent(), ++steps) {
        if (Shows(*at, text)) return steps;
    }
    // No object up to the root shows the text. FindNearest never picks an element at this
    // distance, so a missing text means no element at all.
    return std::numeric_limits<int>::max();
}

// Whether an object has this name, or its path this end: "cogs/amount".
bool IsNamed(const SceneObject& object, std::string_view name) {
    // Compares from the end of the path: for "cogs/amount" the object has to be "amount" and its
    // direct parent "cogs".
    const size_t slash = name.rfind('/');
    if (slash == name.npos) return object.name == name;
    return object.name == name.substr(slash + 1) && object.Parent() &&
           IsNamed(*object.Parent(), name.substr(0, slash));
}

bool IsCalled(const Component& element, std::string_view name) {
    const auto* label = element.Object().FindFirst<Label>();
    return IsNamed(element.Object(), name) || (label && label->Text() == name);
}

// A ButtonSymbol is judged by its own state and its object's, before the Selectable check. A
// control that is neither counts as working.
bool Works(const Component& control) {
    if (const auto* button = dynamic_cast<const ButtonSymbol*>(&control)) {
        return button->Interactivity() != Interactivities::Disabled &&
               IsInteractable(button->Object());
    }
    const auto* selectable = dynamic_cast<const Selectable*>(&control);
    return !selectable || selectable->Works();
}

// The element that stands nearest to a text, or the first.
const Component* FindNearest(const std::vector<const Component*>& elements, std::string_view text) {
    const Component* nearest = nullptr;
    int distance = std::numeric_limits<int>::max();
    for (const Component* element : elements) {
        const int steps = DistanceTo(element->Object(), text);
        // An equal distance does not replace the earlier find, so the first of several wins.
        if (steps >= distance) continue;
        nearest = element;
        distance = steps;
    }
    return nearest;
}

glm::vec2 MiddleOf(const Component& element) {
    // Half the sum of two opposite corners: (100, 40) and (300, 80) give (200, 60).
    const auto corners = element.Object().Get<UiRect>()->WorldCorners();
    return glm::vec2(corners[0] + corners[2]) * 0.5f;
}

}  // namespace

template <class T>
std::vector<T*> ScriptedHand::FindAll() const {
    std::vector<T*> found;
    for (const Scene* scene : {&engine_.scenes.Current(), &engine_.scenes.Lasting()}) {
        for (const SceneObject* object : scene->Objects()) {
            if (object->Active()) object->FindAll(found);
        }
    }
    return found;
}

// The foremost graphic at the control's middle has to belong to the control. A dialog drawn over
// it, or no graphic at that point, puts it out of reach.
bool ScriptedHand::IsWithinReach(const Component& control) const {
    const auto* events = engine_.scenes.FindFirst<EventSystem>();
    if (!events || !events->Running() || !control.Running() || !Works(control)) return false;
    const Graphic* foremost = engine_.ui.Find(MiddleOf(control));
    return foremost && foremost->Object().IsWithin(control.Object());
}

bool ScriptedHand::IsChosenTab(std::string_view element) const {
    return std::ranges::any_of(FindAll<TabbedUI>(), [&](const TabbedUI* tabs) {
        const ButtonSymbol* chosen = tabs->CurrentTab();
        return chosen && chosen->Running() && IsCalled(*chosen, element) &&
               IsInteractable(chosen->Object());
    });
}

bool ScriptedHand::Press(std::string_view element) {
    // The tab is already open, so this counts as done without any input.
    if (IsChosenTab(element)) return true;
    const Wanted wanted(element);
    std::vector<const Component*> controls;
    for (PressHandler* handler : FindAll<PressHandler>()) {
        const auto& control = dynamic_cast<const Component&>(*handler);
        if (!IsCalled(control, wanted.name)) continue;
        // With a near text, covered controls stay in the list: if the nearest is covered, the
        // press waits for it instead of hitting a similar one farther away. Without one, the first
        // within reach is taken.
        if (!wanted.nearText.empty() || IsWithinReach(control)) controls.push_back(&control);
    }
    const Component* nearest = FindNearest(controls, wanted.nearText);
    if (!nearest || !IsWithinReach(*nearest)) return false;
    const glm::vec2 place = MiddleOf(*nearest);
    // Presses when the middle is the same as in the call before. A button first found at (200, 60)
    // is merely aimed at; if the next call finds it there again, it is pressed, while one that
    // slides in is put off until it stops.
    if (std::exchange(aim_, place) != place) return false;
    for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
        engine_.input.incoming.push_back({.kind = kind, .position = place});
    }
    return true;
}

bool ScriptedHand::Rests(std::string_view element) const {
    return std::ranges::any_of(FindAll<PressHandler>(), [&](const PressHandler* handler) {
        const auto& control = dynamic_cast<const Component&>(*handler);
        return IsCalled(control, element) && control.Running() && !Works(control);
    });
}

void ScriptedHand::Write(const std::string& text) const {
    engine_.input.incoming.push_back({.kind = WindowEvent::Kind::Text, .text = text});
}

void ScriptedHand::Strike(Key key) const {
    for (const auto kind : {WindowEvent::Kind::KeyDown, WindowEvent::Kind::KeyUp}) {
        engine_.input.incoming.push_back({.kind = kind, .key = key});
    }
}

bool ScriptedHand::Sees(std::string_view text) const {
    return std::ranges::any_of(FindAll<Label>(), [&](const Label* label) {
        return label->Running() && label->Text() == text;
    });
}

// Goes by the object's name or path, not by the written text as a press also does. An element
// whose label is blank gives the same empty string as a missing one.
std::string ScriptedHand::Read(std::string_view element) const {
    const Wanted wanted(element);
    std::vector<const Component*> labels;
    for (const Label* label : FindAll<Label>()) {
        if (label->Running() && IsNamed(label->Object(), wanted.name)) labels.push_back(label);
    }
    // The list holds nothing but labels, which makes this cast valid.
    const auto* nearest = static_cast<const Label*>(FindNearest(labels, wanted.nearText));
    return nearest ? nearest->Text() : std::string();
}

std::string ScriptedHand::ReadAll() const {
    std::string all;
    for (const Label* label : FindAll<Label>()) {
        if (label->Running() && !label->Text().empty()) all += label->Text() + " | ";
    }
    return all;
}

}  // namespace grindle
