#pragma once

#include <utility>

#include "foundation/signals/signal.h"

namespace grindle {

// A subscription that ends with its holder. Held as a member, it takes the callback out of the
// signal when the owner goes; a signal that went first is left alone.
//
//     died_ = Connection(entity.Died, Bind<&View::OnDied>(this));
class Connection {
  public:
    Connection() = default;
    template <class SignalType>
    Connection(SignalType& signal, const typename SignalType::Handler& callback)
        : signal_(&signal), callback_(callback) {
        signal.Add(callback);
    }
    Connection(Connection&& other) noexcept
        : signal_(std::exchange(other.signal_, {})),
          callback_(std::exchange(other.callback_, {})) {}
    Connection& operator=(Connection&& other) noexcept {
        if (this != &other) {
            Disconnect();
            signal_ = std::exchange(other.signal_, {});
            callback_ = std::exchange(other.callback_, {});
        }
        return *this;
    }
    ~Connection() { Disconnect(); }

    bool Connected() const { return static_cast<bool>(signal_); }
    void Disconnect() {
        if (BaseSignal* signal = signal_.Get()) signal->RemoveDelegate(callback_);
        signal_ = {};
    }

  private:
    Weak<BaseSignal> signal_;
    AnyCallback callback_;
};

}  // namespace grindle
