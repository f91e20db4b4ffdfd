#pragma once

#include <algorithm>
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

// An event of the app: a few listeners, dispatched now and then, safe to subscribe to from any
// thread. Each change makes a new list, so a dispatch runs the list as it was when it began, and a
// callback may dispatch the same signal again. The events of a match are FastSignals.
template <class... Args>
class Signal : public BaseSignal {
  public:
    using Handler = Callback<Args...>;

    Signal() : callbacks_(NewList()) {
        if (DebugInstanceCreated) DebugInstanceCreated(*this);
    }

    void Add(const Handler& callback) {
        OnPreAdd(callback);
        Replace([&](List& list) { list.push_back(callback); });
    }
    void AddUnique(const Handler& callback) {
        if (!Contains(callback)) Add(callback);
    }
    // Remove takes out the last of several equal callbacks; false when there is none.
    bool Remove(const Handler& callback) {
        bool removed = false;
        Replace([&](List& list) {
            const auto found = std::find(list.rbegin(), list.rend() - 1, callback);
            removed = found != list.rend() - 1;
            if (removed) list.erase(std::next(found).base());
        });
        return removed;
    }
    bool RemoveDelegate(const AnyCallback& callback) override {
        return Remove(Handler::From(callback));
    }
    void RemoveAll() { callbacks_.Store(ClearedList()); }

    void Dispatch(Args... args) {
        OnPreDispatched();
        // This copy of the list outlives the signal, should a callback destroy it.
        const std::shared_ptr<const List> list = callbacks_.Load();
        for (const Handler& callback : *list) callback(args...);
    }

    std::vector<AnyCallback> GetInvocationList() const override {
        const std::shared_ptr<const List> list = callbacks_.Load();
        return {list->begin(), list->end()};
    }
    // All callbacks that were added, for whoever calls them one by one.
    std::vector<Handler> Listeners() const {
        const std::shared_ptr<const List> list = callbacks_.Load();
        return {list->begin() + 1, list->end()};
    }

  private:
    using List = std::vector<Handler>;

    // Every list starts with a callback that does nothing, a different one after RemoveAll: it
    // tells in a listing whether a signal was cleared or never used.
    static void NeverUsed(Args...) {}
    static void Cleared(Args...) {}
    static const std::shared_ptr<const List>& NewList() {
        static const auto list = std::make_shared<const List>(List{Bind<&Signal::NeverUsed>()});
        return list;
    }
    static const std::shared_ptr<const List>& ClearedList() {
        static const auto list = std::make_shared<const List>(List{Bind<&Signal::Cleared>()});
        return list;
    }

    template <class Change>
    void Replace(Change change) {
        while (true) {
            const std::shared_ptr<const List> seen = callbacks_.Load();
            const auto made = std::make_shared<List>(*seen);
            change(*made);
            if (callbacks_.Replace(seen, made)) return;
        }
    }

    SharedSlot<const List> callbacks_;
};

}  // namespace grindle
