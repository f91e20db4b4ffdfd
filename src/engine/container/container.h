#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/objects/scene_object.h"
#include "foundation/core/errors.h"
#include "foundation/core/function_name.h"
#include "foundation/core/live.h"

namespace grindle {

// The services of a scope, by their type. What a scope does not bind itself is looked for in its
// parent: an app has its services, each login session its own, and each scene its own again.
//
//     scope.Install([&] {
//         scope.BindInstance(settings);                     // exists already
//         scope.BindSingle<Rewards>();                      // made when somebody first asks
//         scope.BindSingle<Analytics>().Eager();            // made when all is bound
//         scope.BindSingle<RootUi>(FindOrMakeRootUi);       // made by a function
//         scope.BindComponent<SceneClock>().As<IClock>();   // on a new child of the scope's object
//     });
//
// Classes take what they need in one function; the container calls it for everything that it makes:
//
//     void Inject(Container& scope) {
//         scope.Get(rewards_, settings_);   // has to be there
//         scope.Find(replays_);             // null without one
//     }
//
// One that also has OnInjected() is told when that is done. A single service belongs to the scope
// that binds it and takes its own services from there. Two of them may need each other: the second
// gets the first before that is injected.
//
// A scope keeps the services of its parents alive, and its own until nobody needs them: they end in
// the opposite order of their making.
class Container : public Live {
  public:
    // The object carries what the scope makes; a scope without one makes no components.
    explicit Container(std::shared_ptr<Container> parent = nullptr, SceneObject* object = nullptr)
        : parent_(std::move(parent)), object_(object) {}
    ~Container() override;

    const std::shared_ptr<Container>& Parent() const { return parent_; }
    // The scope's object; null for a scope without one.
    SceneObject* Object() const { return object_.Get(); }

    template <class T>
    class Binding;

    // A later binding of a type replaces the earlier one.
    template <class T>
    Binding<T> BindInstance(T& instance);
    template <class T>
    Binding<T> BindSingle();
    // The function takes the container and returns a pointer to the service; a unique one makes it
    // the container's. It injects what it makes.
    template <class T, class Make>
    Binding<T> BindSingle(Make make);
    // Binds a function that is asked each time.
    template <class T, class Make>
    Binding<T> BindEach(Make make);
    template <class T>
    Binding<T> BindComponent();

    // Binds, then injects what was queued meanwhile, then makes the eager services.
    void Install(const std::function<void()>& bind);

    template <class T>
    T* Find();
    template <class T>
    T& Get();
    template <class... T>
    void Find(T*&... services) {
        ((services = Find<T>()), ...);
    }
    template <class... T>
    void Get(T*&... services) {
        ((services = &Get<T>()), ...);
    }

    // A scene object is injected with everything below it. No component is injected twice.
    void Inject(SceneObject& tree);
    void Inject(Component& component);
    template <class T>
    void Inject(T& object);
    // Injects an object once everything is bound.
    template <class T>
    void InjectLater(T& object) {
        queue_.push_back([this, &object] { Inject(object); });
    }

    // A new child of the scope's object; the components that it gets are injected.
    SceneObject& CreateObject(std::string_view name);

  private:
    using Key = const void*;
    template <class T>
    static constexpr char kKey = 0;

    // A service, or the way to make one.
    struct Service {
        std::string_view name;
        std::function<const void*(Service& service)> make;
        const void* made = nullptr;
        bool single = true;
        bool eager = false;
        bool making = false;
    };
    // A type that a service can be asked for as.
    struct Alias {
        Key type;
        Service* service;
        const void* (*convert)(const void* made);
    };

    template <class T>
    Binding<T> Bind(std::function<const void*(Service& service)> make);
    template <class T>
    const void* Keep(T* made) {
        return made;
    }
    template <class T>
    const void* Keep(std::unique_ptr<T> made) {
        owned_.push_back(std::shared_ptr<T>(std::move(made)));
        return owned_.back().get();
    }
    void AddAlias(const Alias& alias);
    // A service that is bound as constant is found as that only.
    const void* Find(Key type, Key variableType);
    const void* Resolve(Service& service);
    SceneObject& PlaceObject(std::unique_ptr<SceneObject> object);

    std::shared_ptr<Container> parent_;
    Weak<SceneObject> object_;
    std::vector<std::unique_ptr<Service>> services_;
    std::vector<Alias> aliases_;
    std::vector<std::function<void()>> queue_;
    std::vector<std::shared_ptr<void>> owned_;
};

// What a Bind function returns, to say more about what was bound.
template <class T>
class Container::Binding {
  public:
    // Other types that the service can be asked for as.
    template <class... Types>
    Binding& As() {
        (container_.AddAlias({&kKey<Types>, &service_, &Convert<Types>}), ...);
        return *this;
    }
    Binding& Eager() {
        service_.eager = true;
        return *this;
    }

  private:
    friend class Container;
    Binding(Container& container, Service& service) : container_(container), service_(service) {}
    template <class Type>
    static const void* Convert(const void* made) {
        return static_cast<const Type*>(static_cast<const T*>(made));
    }

    Container& container_;
    Service& service_;
};

template <class T>
Container::Binding<T> Container::Bind(std::function<const void*(Service& service)> make) {
    Service& service = *services_.emplace_back(std::make_unique<Service>());
    service.name = TypeName<T>();
    service.make = std::move(make);
    Binding<T> binding(*this, service);
    binding.template As<T>();
    return binding;
}

template <class T>
Container::Binding<T> Container::BindInstance(T& instance) {
    return Bind<T>([&instance](Service&) { return &instance; });
}

template <class T>
Container::Binding<T> Container::BindSingle() {
    return Bind<T>([this](Service& service) {
        const auto made = std::make_shared<T>();
        owned_.push_back(made);
        service.made = made.get();
        Inject(*made);
        return service.made;
    });
}

template <class T, class Make>
Container::Binding<T> Container::BindSingle(Make make) {
    return Bind<T>([this, make = std::move(make)](Service&) { return Keep<T>(make(*this)); });
}

template <class T, class Make>
Container::Binding<T> Container::BindEach(Make make) {
    Binding<T> binding = BindSingle<T>(std::move(make));
    binding.service_.single = false;
    return binding;
}

template <class T>
Container::Binding<T> Container::BindComponent() {
    return Bind<T>([this](Service& service) {
        auto object = std::make_unique<SceneObject>(TypeName<T>());
        service.made = &object->template Add<T>();
        PlaceObject(std::move(object));
        return service.made;
    });
}

template <class T>
T* Container::Find() {
    // The service's key says whether it may be changed.
    const void* found = Find(&kKey<T>, &kKey<std::remove_const_t<T>>);
    return const_cast<T*>(static_cast<const T*>(found));
}

template <class T>
T& Container::Get() {
    if (T* found = Find<T>()) return *found;
    throw Error("Nothing is bound for " + std::string(TypeName<T>()) + ".");
}

template <class T>
void Container::Inject(T& object) {
    if constexpr (std::is_base_of_v<Component, T>) {
        Inject(static_cast<Component&>(object));
    } else {
        if constexpr (requires { object.Inject(*this); }) object.Inject(*this);
        if constexpr (requires { object.OnInjected(); }) object.OnInjected();
    }
}

}  // namespace grindle
