#pragma once

#include <tuple>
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
        RemoveAll();
        for (Running* dispatch = running_; dispatch; dispatch = dispatch->outer) {
            dispatch->signal = nullptr;
        }
    }

    int Count() const { return static_cast<int>(callbacks_.size()); }

    void Add(const Handler& callback) {
        OnPreAdd(callback);
        Changeable().push_back(callback);
    }
    bool AddUnique(const Handler& callback) {
        if (grindle::Contains(callbacks_, callback)) return false;
        Add(callback);
        return true;
    }
    // Remove takes out the first of several equal callbacks; false when there is none.
    bool Remove(const Handler& callback) {
        const int index = IndexOf(callbacks_, callback);
        if (index < 0) return false;
        List<Handler>& callbacks = Changeable();
        callbacks.erase(callbacks.begin() + index);
        return true;
    }
    bool RemoveDelegate(const AnyCallback& callback) override {
        return Remove(Handler::From(callback));
    }
    void RemoveAll() {
        if (Running* walker = Walker()) walker->kept = std::move(callbacks_);
        callbacks_.clear();
    }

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
        return {callbacks_.begin(), callbacks_.end()};
    }

  protected:
    bool IsDispatching() const { return running_; }
    // A dispatch that may also be a nested one. Returns whether the signal is still there.
    bool Run(Args... args) {
        Running* const outer = running_;
        OnPreDispatched();
        if (callbacks_.empty()) return true;
        Running running(*this, outer);
        for (const Handler* at = running.begin; at != running.end; ++at) (*at)(args...);
        return running.signal;
    }

  private:
    // A running dispatch, on the stack of Run. However it ends, the signal is free again.
    struct Running {
        Running(FastSignal& dispatching, Running* outerDispatch)
            : signal(&dispatching),
              outer(outerDispatch),
              begin(dispatching.callbacks_.data()),
              end(begin + dispatching.callbacks_.size()) {
            dispatching.running_ = this;
        }
        ~Running() {
            if (signal) signal->running_ = outer;
        }
        FastSignal* signal;  // null once the signal was destroyed
        Running* outer;
        const Handler* begin;
        const Handler* end;
        List<Handler> kept;  // the list walked here, once the signal has another one
    };

    // The outermost dispatch that walks the current list.
    Running* Walker() const {
        Running* walker = nullptr;
        for (Running* dispatch = running_; dispatch; dispatch = dispatch->outer) {
            if (dispatch->begin == callbacks_.data()) walker = dispatch;
        }
        return walker;
    }

    // The list to change: a copy when a dispatch is walking the current one.
    List<Handler>& Changeable() {
        if (Running* walker = Walker()) {
            List<Handler> copy = callbacks_;
            walker->kept = std::exchange(callbacks_, std::move(copy));
        }
        return callbacks_;
    }

    List<Handler> callbacks_;
    Running* running_ = nullptr;
};

// A FastSignal that loses nothing: what its own callbacks dispatch follows once they are through.
// For what comes and goes in a match, where somebody counts on hearing of each.
template <class... Args>
class SignalInTurn : public FastSignal<Args...> {
  public:
    void Dispatch(Args... args) {
        if (this->IsDispatching()) return waiting_.push_back({args...});
        waiting_.clear();  // left by a dispatch that threw
        if (!this->Run(args...)) return;
        for (size_t next = 0; next < waiting_.size(); ++next) {
            const std::tuple<Args...> turn = waiting_[next];
            if (!std::apply([this](auto&... each) { return this->Run(each...); }, turn)) return;
        }
        waiting_.clear();
    }
    bool TryDispatch(Args...) = delete;

  private:
    List<std::tuple<Args...>> waiting_;
};

}  // namespace grindle
