#include "engine/container/container.h"

#include <utility>

#include "engine/frame/engine.h"

namespace grindle {

Container::~Container() {
    while (!owned_.empty()) owned_.pop_back();
}

void Container::Install(const std::function<void()>& bind) {
    bind();
    for (size_t i = 0; i < queue_.size(); ++i) queue_[i]();
    queue_.clear();
    for (size_t i = 0; i < services_.size(); ++i) {
        if (std::exchange(services_[i]->eager, false)) Resolve(*services_[i]);
    }
}

void Container::AddAlias(const Alias& alias) {
    std::erase_if(aliases_, [&](const Alias& known) { return known.type == alias.type; });
    aliases_.push_back(alias);
}

const void* Container::Find(Key type, Key variableType) {
    for (const Alias& alias : aliases_) {
        if (alias.type != type && alias.type != variableType) continue;
        const void* made = Resolve(*alias.service);
        return made ? alias.convert(made) : nullptr;
    }
    return parent_ ? parent_->Find(type, variableType) : nullptr;
}

const void* Container::Resolve(Service& service) {
    if (service.made) return service.made;
    if (service.making) throw Error("Making a " + std::string(service.name) + " needs one.");
    service.making = true;
    const void* made = nullptr;
    try {
        made = service.make(service);
    } catch (...) {
        // A service that failed is made anew for the next one who asks.
        service.made = nullptr;
        service.making = false;
        throw;
    }
    service.making = false;
    if (service.single) service.made = made;
    return made;
}

void Container::Inject(SceneObject& tree) {
    tree.GetEngine()->life.Inject(tree, *this);
}

void Container::Inject(Component& component) {
    component.GetEngine().life.Inject(component, *this);
}

SceneObject& Container::CreateObject(std::string_view name) {
    return PlaceObject(std::make_unique<SceneObject>(name));
}

SceneObject& Container::PlaceObject(std::unique_ptr<SceneObject> object) {
    SceneObject* carrier = object_.Get();
    if (!carrier) throw InvalidOperationError("This scope has no object that could carry others.");
    return carrier->GetEngine()->Place(std::move(object), carrier, this);
}

}  // namespace grindle
