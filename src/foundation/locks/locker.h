#pragma once

#include <algorithm>
#include <utility>

#include "foundation/pools/block_store.h"
#include "foundation/signals/fast_signal.h"

namespace grindle {

// The side of a locker that its tokens see: they give their holds back to it.
class LockTokenReleaser : public Live {
  public:
    virtual void Release(int tokenId) = 0;
    virtual bool IsTokenActive(int tokenId) const = 0;
};

// One hold on a locker. Copies stand for the same hold, which is given back once, through any of
// them; a token may outlive its locker. A default token counts as released.
class LockToken {
  public:
    LockToken() = default;
    LockToken(LockTokenReleaser* locker, int tokenId) : locker_(locker), tokenId_(tokenId) {}

    void Release() {
        if (locker_) locker_->Release(tokenId_);
    }
    bool IsLocked() const { return locker_ && locker_->IsTokenActive(tokenId_); }
    bool IsReleased() const { return !IsLocked(); }
    bool operator==(const LockToken&) const = default;

  private:
    Weak<LockTokenReleaser> locker_;
    int tokenId_ = 0;
};

// Listeners often give back other holds, or take new ones: unlike other signals of a match, a
// locker's may be raised again from their own callbacks.
template <class... Args>
class LockerEvent : public FastSignal<Args...> {
  public:
    void Raise(Args... args) { this->Run(args...); }
};

// A switch that is on while anybody holds it, and each hold carries a value for the owner to
// compute with.
template <class T>
class CustomLocker : public LockTokenReleaser {
  public:
    LockerEvent<> StartedLock;    // the first hold was taken
    LockerEvent<> Retained;       // any hold was taken
    LockerEvent<> Released;       // any hold was given back
    LockerEvent<> FullyReleased;  // the last one was, or all were dropped
    LockerEvent<T> CustomTokenReleased;

    LockToken RetainTokenFor(T value) {
        holds_.push_back({++lastTokenId_, std::move(value)});
        const LockToken token(this, lastTokenId_);
        if (holds_.size() == 1) StartedLock.Raise();
        Retained.Raise();
        return token;
    }

    bool IsLocked() const { return !holds_.empty(); }
    bool IsReleased() const { return holds_.empty(); }
    int NumberOfLocks() const { return static_cast<int>(holds_.size()); }
    // The held values, in the order the holds were taken; they may be changed in place.
    T& Held(int index) { return holds_[static_cast<size_t>(index)].value; }
    const T& Held(int index) const { return holds_[static_cast<size_t>(index)].value; }

    void ReleaseAll() {
        holds_.clear();
        FullyReleased.Raise();
    }

    void Release(int tokenId) override {
        const auto found = Find(tokenId);
        if (found == holds_.end()) return;
        const T value = std::move(found->value);
        holds_.erase(found);
        CustomTokenReleased.Raise(value);
        OnHoldReleased();
        Released.Raise();
        if (holds_.empty()) FullyReleased.Raise();
    }
    bool IsTokenActive(int tokenId) const override { return Find(tokenId) != holds_.end(); }

  protected:
    virtual void OnHoldReleased() {}  // before the listeners hear of it

  private:
    struct Hold {
        int id;
        T value;
    };
    auto Find(int tokenId) {
        return std::find_if(holds_.begin(), holds_.end(),
                            [=](const Hold& hold) { return hold.id == tokenId; });
    }
    auto Find(int tokenId) const { return const_cast<CustomLocker*>(this)->Find(tokenId); }

    List<Hold> holds_;
    int lastTokenId_ = 0;  // never reused, so an old token cannot release a later hold
};

struct NoValue {};

// The plain switch, whose holds carry no values.
class Locker : public CustomLocker<NoValue> {
  public:
    LockToken Lock() { return RetainTokenFor({}); }
};

}  // namespace grindle
