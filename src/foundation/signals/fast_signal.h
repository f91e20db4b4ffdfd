#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "foundation/pools/block_store.h"
#include "foundation/signals/signal.h"
#include "foundation/utils/lists.h"

namespace grindle {

class BaseFastSignal : public BaseSignal {
  public:
    // A callback dispatched the signal that was calling it.
    class SignalAlreadyDispatchingException : public Error {
      public:
        SignalAlreadyDispatchingException() : Error("Signal is already dispatching.") {}
    };

  protected:
    void ReportSkippedDispatch() const;
};

// An event of the match and of the views that follow it, made for use in every frame: a dispatch
// walks the list in place and allocates nothing. Only a change made while the signal dispatches
// copies the list, so the running dispatch still calls what was there when it began. One thread at
// a time.
//
// A signal is not dispatched from its own callbacks: Dispatch throws then, TryDispatch, which the
// simulation uses, skips the inner dispatch and logs it. An owner may destroy the signal from one
// of its callbacks; the running dispatch goes on with its list.
template <class... Args>
class FastSignal : public BaseFastSignal {
  public:
    using Handler = Callback<Args...>;

    FastSignal() {
        if (DebugInstanceCreated) DebugInstanceCreated(*this);
    }
    ~FastSignal() override {
        for (Running* dispatch = running_; dispatch; dispatch = dispatch->outer) {
            dispatch->signal = nullptr;
        }
        Release(list_);
    }

    int Count() const { return list_ ? static_cast<int>(list_->callbacks.size()) : 0; }

    void Add(const Handler& callback) {
        OnPreAdd(callback);
        Changeable().push_back(callback);
    }
    bool AddUnique(const Handler& callback) {
        if (Has(callback)) return false;
        Add(callback);
        return true;
    }
    // Takes out the first of several equal ones; false when there is none.
    bool Remove(const Handler& callback) {
        if (!Has(callback)) return false;
        auto& callbacks = Changeable();
        callbacks.erase(std::find(callbacks.begin(), callbacks.end(), callback));
        return true;
    }
    bool RemoveDelegate(const AnyCallback& callback) override {
        return Remove(Handler::From(callback));
    }
    void RemoveAll() { Release(std::exchange(list_, nullptr)); }

    void Dispatch(Args... args) {
        if (running_) throw SignalAlreadyDispatchingException();
        Run(args...);
    }
    bool TryDispatch(Args... args) {
        if (running_) {
            ReportSkippedDispatch();
            return false;
        }
        Run(args...);
        return true;
    }

    FastSignal& operator+=(const Handler& callback) {
        Add(callback);
        return *this;
    }
    FastSignal& operator-=(const Handler& callback) {
        Remove(callback);
        return *this;
    }

    std::vector<AnyCallback> GetInvocationList() const override {
        if (!list_) return {};
        return {list_->callbacks.begin(), list_->callbacks.end()};
    }

  protected:
    // A dispatch that may also be a nested one.
    void Run(Args... args) {
        OnPreDispatched();
        if (!list_) return;
        const Running running(this);
        const List<Handler>& callbacks = running.list->callbacks;
        for (size_t i = 0; i < callbacks.size(); ++i) callbacks[i](args...);
    }

  private:
    // Shared by the signal and its running dispatches.
    struct Callbacks : InBlockStore {
        int users = 1;
        List<Handler> callbacks;
    };

    // A running dispatch, on the stack of Run. However it ends, the signal is free again.
    struct Running {
        explicit Running(FastSignal* dispatching)
            : signal(dispatching), list(signal->list_), outer(signal->running_) {
            ++list->users;
            signal->running_ = this;
        }
        ~Running() {
            if (signal) signal->running_ = outer;
            Release(list);
        }
        FastSignal* signal;  // null once the signal was destroyed
        Callbacks* list;
        Running* outer;
    };

    bool Has(const Handler& callback) const {
        return list_ && grindle::Contains(list_->callbacks, callback);
    }

    // The list to change: a copy when a dispatch is walking the current one.
    List<Handler>& Changeable() {
        if (!list_) {
            list_ = new Callbacks;
        } else if (list_->users > 1) {
            Callbacks* copy = new Callbacks;
            copy->callbacks = list_->callbacks;
            Release(std::exchange(list_, copy));
        }
        return list_->callbacks;
    }

    static void Release(Callbacks* list) {
        if (list && --list->users == 0) delete list;
    }

    Callbacks* list_ = nullptr;
    Running* running_ = nullptr;
};

}  // namespace grindle
