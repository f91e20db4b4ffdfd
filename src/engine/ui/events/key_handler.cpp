/*
 * Finds which component a struck key belongs to by searching the UI from front to back. OwnerOf
 * orders the canvases of both scenes, and OwnerWithin searches each one depth first; the first
 * running handler that owns the key wins.
 */
#include "engine/ui/events/key_handler.h"

#include <algorithm>
#include <ranges>

#include "engine/frame/engine.h"
#include "engine/ui/canvas/canvas.h"

namespace grindle {
namespace {

// The object that is drawn last lies in front.
Component* OwnerWithin(const SceneObject& object, Key key) {
    for (const SceneObject* child : object.Children() | std::views::reverse) {
        Component* owner = child->Active() ? OwnerWithin(*child, key) : nullptr;
        if (owner) return owner;
    }
    // An object's own components come after its children, which lie in front of it.
    for (Component* component : object.Components()) {
        const auto* handler = component->Running() ? dynamic_cast<KeyHandler*>(component) : nullptr;
        if (handler && handler->Owns(key)) return component;
    }
    return nullptr;
}

}  // namespace

Component* OwnerOf(Key key, Engine& engine) {
    std::vector<Canvas*> canvases;
    for (const Scene* scene : {&engine.scenes.Current(), &engine.scenes.Lasting()}) {
        for (const SceneObject* object : scene->Objects()) {
            if (object->Active()) object->FindAll(canvases);
        }
    }
    // Stable, so among canvases of equal order the one found last is asked first, and the lasting
    // scene goes before the current one.
    std::ranges::stable_sort(canvases, {}, &Canvas::Order);
    for (const Canvas* canvas : canvases | std::views::reverse) {
        if (Component* owner = OwnerWithin(canvas->Object(), key)) return owner;
    }
    return nullptr;
}

}  // namespace grindle
