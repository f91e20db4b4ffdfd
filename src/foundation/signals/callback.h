#pragma once

#include <string_view>
#include <type_traits>
#include <utility>

#include "foundation/core/errors.h"
#include "foundation/core/function_name.h"
#include "foundation/core/live.h"

namespace grindle {

// A function and the object that it is called on, of any signature: what signals compare, report
// and remove. Two callbacks are equal when they call the same function on the same object.
//
// A callback never keeps its object alive. Once the object is gone the callback is dead and a call
// does nothing; an object that sleeps in a pool or waits for its destruction still exists.
class AnyCallback {
  public:
    AnyCallback() = default;

    bool operator==(const AnyCallback& other) const {
        // Callbacks are not compared by address: a new object may lie where one that is gone still
        // has callbacks. Nor by thunk: there is one for each class that the object is known as.
        return info_ == other.info_ && life_ == other.life_;
    }
    explicit operator bool() const { return thunk_ != nullptr; }

    // The object, or null for a free function. Only to be looked into while Alive.
    Live* Target() const { return target_; }
    bool Alive() const { return life_.Alive(); }

    std::string_view FunctionName() const { return info_ ? info_->function : std::string_view(); }
    std::string_view DeclaringType() const { return info_ ? info_->type : std::string_view(); }

  protected:
    template <class...>
    friend class Callback;

    using Thunk = void (*)();
    struct Info {
        std::string_view function;
        std::string_view type;
        const void* signature;
    };

    Thunk thunk_ = nullptr;
    Live* target_ = nullptr;
    LifeFlag life_;
    const Info* info_ = nullptr;
};

// A callback that takes Args. Made with Bind.
template <class... Args>
class Callback : public AnyCallback {
  public:
    Callback() = default;

    // Gives a callback of unknown signature its type back.
    static Callback From(const AnyCallback& any) {
        Callback typed;
        static_cast<AnyCallback&>(typed) = any;
        if (any && typed.info_->signature != &kSignature) {
            throw ArgumentError("Callback has another signature.");
        }
        return typed;
    }

    void operator()(Args... args) const { Call(*this, std::forward<Args>(args)...); }
    // Calls one that is known to be of this signature.
    static void Call(const AnyCallback& callback, Args... args) {
        if (callback.thunk_ && callback.life_.Alive()) {
            reinterpret_cast<void (*)(Live*, Args...)>(callback.thunk_)(
                callback.target_, std::forward<Args>(args)...);
        }
    }

  private:
    template <auto Function, class Object>
    friend class Bound;

    static constexpr char kSignature = 0;
    template <auto Function>
    static constexpr Info kInfoOf{grindle::FunctionName<Function>(),
                                  grindle::DeclaringTypeName<Function>(), &kSignature};
};

// What Bind returns: becomes a callback of whatever signature the function can serve.
template <auto Function, class Object>
class Bound {
  public:
    explicit Bound(Object* object) : object_(object) {}

    template <class... Args>
    operator Callback<Args...>() const {  // NOLINT: made to convert
        Callback<Args...> callback;
        void (*thunk)(Live*, Args...) = &Call<Args...>;
        callback.thunk_ = reinterpret_cast<void (*)()>(thunk);
        callback.info_ = &Callback<Args...>::template kInfoOf<Function>;
        if constexpr (!std::is_void_v<Object>) {
            static_assert(std::is_base_of_v<Live, Object>, "the target must derive from Live");
            callback.target_ = object_;
            callback.life_ = object_->Life();
        }
        return callback;
    }

  private:
    template <class... Args>
    static void Call(Live* target, Args... args) {
        if constexpr (std::is_void_v<Object>) {
            Function(std::forward<Args>(args)...);
        } else {
            (static_cast<Object*>(target)->*Function)(std::forward<Args>(args)...);
        }
    }

    Object* object_;
};

// Bind<&View::OnDied>(view): a member function on an object that derives from Live.
template <auto Function, class Object>
Bound<Function, Object> Bind(Object* object) {
    return Bound<Function, Object>(object);
}

// Bind<&Report>(): a free function.
template <auto Function>
Bound<Function, void> Bind() {
    return Bound<Function, void>(nullptr);
}

}  // namespace grindle
