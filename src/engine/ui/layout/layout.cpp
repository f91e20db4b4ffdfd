#include "engine/ui/layout/layout.h"

#include <algorithm>
#include <utility>

#include "engine/frame/engine.h"
#include "engine/ui/layout/fitters.h"
#include "engine/ui/layout/layout_group.h"

namespace grindle {

namespace {

template <class T>
T* Running(const SceneObject& object) {
    T* component = object.Get<T>();
    return component && component->Running() ? component : nullptr;
}

}  // namespace

void Layout::Request(UiRect& element) {
    // Whoever places an element is placed by others in turn: the layout starts at the top of them.
    UiRect* top = &element;
    while (UiRect* parent = top->Parent()) {
        if (!Running<LayoutGroup>(parent->Object())) break;
        top = parent;
    }
    const SceneObject& object = top->Object();
    if (!Running<LayoutGroup>(object) && !Running<ContentFitter>(object)) return;
    const auto same = [&](const Weak<UiRect>& requested) { return requested.Get() == top; };
    if (std::none_of(requested_.begin(), requested_.end(), same)) requested_.emplace_back(top);
}

void RequestLayout(const Component& component) {
    Engine* engine = component.Object().GetEngine();
    UiRect* rect = component.Object().Get<UiRect>();
    if (engine && rect) engine->ui.layout.Request(*rect);
}

void Layout::OnResized(UiRect& element) {
    // An element that arranging resizes is arranged right after.
    if (!arranging_) Request(element);
}

void Layout::Now(UiRect& element) {
    const bool outer = std::exchange(arranging_, true);
    for (const int axis : {0, 1}) Arrange(element.Object(), axis);
    arranging_ = outer;
}

void Layout::Arrange(SceneObject& object, int axis) {
    if (auto* fitter = Running<ContentFitter>(object)) fitter->Apply(axis);
    if (auto* group = Running<LayoutGroup>(object)) group->Arrange(axis);
    for (SceneObject* child : object.Children()) {
        if (child->ActiveSelf()) Arrange(*child, axis);
    }
}

void Layout::Finish() {
    // Listeners may ask for more while this goes on; a ring of them must not hold up the frame.
    for (int round = 0; round < 4 && !requested_.empty(); ++round) {
        for (const Weak<UiRect>& element : std::exchange(requested_, {})) {
            if (element) Now(*element.Get());
        }
    }
}

}  // namespace grindle
