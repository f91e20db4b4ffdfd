#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "foundation/signals/callback.h"
#include "foundation/threads/shared_slot.h"

namespace grindle {

// What every signal is to those who do not know its arguments: tools that look for misuse, and
// holders that end subscriptions.
class BaseSignal : public Live {
  public:
    BaseSignal(const BaseSignal&) = delete;
    BaseSignal& operator=(const BaseSignal&) = delete;

    virtual std::vector<AnyCallback> GetInvocationList() const = 0;
    // Takes a callback out; throws when it is of another signature.
    virtual bool RemoveDelegate(const AnyCallback& callback) = 0;

    bool Contains(const AnyCallback& callback) const;
    // Hands over every callback whose object was destroyed without being removed.
    void Validate(const std::function<void(const AnyCallback&)>& failed) const;

    // Hooks of development builds, set once at start and empty in the others.
    static inline void (*DebugInstanceCreated)(BaseSignal&) = nullptr;
    static inline void (*DebugPreAdd)(BaseSignal&, const AnyCallback&) = nullptr;
    static inline void (*DebugPreDispatch)(BaseSignal&) = nullptr;

  protected:
    BaseSignal() = default;
    void OnPreAdd(const AnyCallback& callback) {
        if (DebugPreAdd) DebugPreAdd(*this, callback);
    }
    void OnPreDispatched() {
        if (DebugPreDispatch) DebugPreDispatch(*this);
    }
};

// What all signals of the app share, whatever their arguments are: nearly everything, so that it is
// compiled once. Each change makes a new list.
class BaseListSignal : public BaseSignal {
  public:
    std::vector<AnyCallback> GetInvocationList() const override;
    void RemoveAll();

  protected:
    using List = std::vector<AnyCallback>;

    BaseListSignal();
    void AddAny(const AnyCallback& callback);
    bool RemoveAny(const AnyCallback& callback);
    // Every list starts with a callback that does nothing, a different one after RemoveAll: it
    // tells in a listing whether a signal was cleared or never used.
    std::shared_ptr<const List> LoadList() const { return callbacks_.Load(); }

  private:
    template <class Change>
    void Replace(const Change& change);

    SharedSlot<const List> callbacks_;
};

// An event of the app: a few listeners, dispatched now and then, safe to subscribe to from any
// thread. A dispatch runs the list as it was when it began, and a callback may dispatch the same
// signal again. The events of a match are FastSignals.
template <class... Args>
class Signal : public BaseListSignal {
  public:
    using Handler = Callback<Args...>;

    Signal() {
        if (DebugInstanceCreated) DebugInstanceCreated(*this);
    }

    void Add(const Handler& callback) { AddAny(callback); }
    void AddUnique(const Handler& callback) {
        if (!Contains(callback)) Add(callback);
    }
    // Remove takes out the last of several equal callbacks; false when there is none.
    bool Remove(const Handler& callback) { return RemoveAny(callback); }
    bool RemoveDelegate(const AnyCallback& callback) override {
        return RemoveAny(Handler::From(callback));
    }

    void Dispatch(Args... args) {
        OnPreDispatched();
        // This copy of the list outlives the signal, should a callback destroy it.
        const std::shared_ptr<const List> list = LoadList();
        for (size_t i = 1; i < list->size(); ++i) Handler::Call((*list)[i], args...);
    }

    // All callbacks that were added, for whoever calls them one by one.
    std::vector<Handler> Listeners() const {
        const std::shared_ptr<const List> list = LoadList();
        std::vector<Handler> listeners;
        for (size_t i = 1; i < list->size(); ++i) listeners.push_back(Handler::From((*list)[i]));
        return listeners;
    }
};

}  // namespace grindle
