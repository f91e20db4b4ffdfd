#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "foundation/core/live.h"

namespace grindle {

// One hold on a QZLocker. It is given back by Release, or when nobody keeps the token any more.
class QZLockToken {
  public:
    virtual ~QZLockToken() = default;
    void Release() {
        if (const auto release = std::exchange(release_, nullptr)) release();
    }
    bool IsReleased() const { return !release_; }

  private:
    template <class Token>
    friend class QZLocker;
    std::function<void()> release_;
};

// The counted lock of views and screens: on while anybody keeps one of its tokens. A kind of lock
// may have tokens of its own class, and add steps around taking and giving back.
template <class Token = QZLockToken>
class QZLocker : public Live {
  public:
    QZLocker() = default;
    QZLocker(std::function<void()> startedLock, std::function<void()> fullyReleased)
        : StartedLock(std::move(startedLock)), FullyReleased(std::move(fullyReleased)) {}

    // Callbacks with a number learn how many holds there are now.
    std::function<void()> StartedLock;
    std::function<void(int)> Retained;
    std::function<void(int)> Released;
    std::function<void()> FullyReleased;

    [[nodiscard]] virtual std::shared_ptr<Token> Retain() {
        const std::shared_ptr<Token> token(new Token, [](Token* last) {
            last->Release();
            delete last;
        });
        token->release_ = [locker = Weak<QZLocker>(this), held = token.get()] {
            if (locker) locker->Release(*held);
        };
        tokens_.push_back(token.get());
        if (tokens_.size() == 1 && StartedLock) StartedLock();
        if (Retained) Retained(static_cast<int>(tokens_.size()));
        return token;
    }

    // Every token's Release ends here.
    virtual void Release(Token& token) {
        const auto held = std::find(tokens_.begin(), tokens_.end(), &token);
        if (held == tokens_.end()) return;
        tokens_.erase(held);
        if (Released) Released(static_cast<int>(tokens_.size()));
        if (tokens_.empty() && FullyReleased) FullyReleased();
    }

    // Tokens are not told when all holds end: they seem held until released, which does nothing.
    virtual void ReleaseAll() {
        tokens_.clear();
        if (FullyReleased) FullyReleased();
    }

    bool Unlocked() const { return tokens_.empty(); }

    // Tokens that are taken while this runs are left out.
    template <class Action>
    void ForEachLockToken(Action action) const {
        const size_t count = tokens_.size();
        for (size_t i = 0; i < std::min(count, tokens_.size()); ++i) action(*tokens_[i]);
    }

  private:
    std::vector<Token*> tokens_;
};

}  // namespace grindle
