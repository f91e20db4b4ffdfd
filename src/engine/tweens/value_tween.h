#pragma once

#include <cmath>
#include <utility>

#include "engine/tweens/tween.h"

namespace grindle {

// A value of some object that tweens can read and write. They do so only while the object exists.
template <class T>
struct Property {
    const Live* owner = nullptr;
    std::function<T()> get;
    std::function<void(const T&)> set;
};

// For example PropertyOf<&CanvasGroup::Alpha, &CanvasGroup::SetAlpha>(group)
template <auto Get, auto Set, class Object>
auto PropertyOf(Object* object) {
    using T = std::decay_t<decltype((object->*Get)())>;
    return Property<T>{object, [object] { return (object->*Get)(); },
                       [object](const T& value) { (object->*Set)(value); }};
}

// An action for callbacks: gives the property a value, unless its owner is gone by then.
template <class T>
Tween::Action ActionToSet(const Property<T>& property, const std::type_identity_t<T>& value) {
    return [property, value, life = property.owner->Life()] {
        if (life.Alive()) property.set(value);
    };
}

// The value after a part of the way: exactly the ends at 0 and 1, and beyond them outside.
template <class T>
T Between(const T& from, const T& to, double part) {
    // Colours know how they mix.
    if constexpr (requires { Lerp(from, to, 0.5f); }) {
        return part == 1 ? to : Lerp(from, to, static_cast<float>(part));
    } else {
        return from * static_cast<float>(1 - part) + to * static_cast<float>(part);
    }
}
inline int Between(int from, int to, double part) {
    return static_cast<int>(std::lrint(from * (1 - part) + to * part));
}
// Where a tween ends that was asked to go to a value, or to change the start by it.
template <class T>
T EndOf(const T& from, const T& to, bool relative) {
    if constexpr (requires { from + to; }) return relative ? from + to : to;
    return to;
}

// A value on its way from one to another.
template <class T>
class ValueTween final : public Tween {
  public:
    // Starts from the value that the property has when the tween first begins.
    ValueTween(Property<T> property, T to, const TweenSettings& given)
        : Tween(property.owner, given), property_(std::move(property)), to_(std::move(to)) {}
    ValueTween(Property<T> property, T from, T to, const TweenSettings& given)
        : ValueTween(std::move(property), std::move(to), given) {
        from_ = std::move(from);
        fixedStart_ = true;
    }

  private:
    void Show(Moment moment, bool) override {
        if (!begun_) Begin();
        property_.set(Between(from_, to_, WaysDone(moment)));
    }
    void ShowUnbegun() override {
        if (begun_) property_.set(Between(from_, to_, WaysBefore(0)));
    }
    void Begin() {
        begun_ = true;
        if (!fixedStart_) from_ = property_.get();
        to_ = EndOf(from_, to_, settings.relative);
    }

    Property<T> property_;
    T from_{};
    T to_;
    bool fixedStart_ = false;
    bool begun_ = false;
};

// An example: tweens.Start(To(AlphaOf(group), 0.0f, {.seconds = 0.3, .ease = Ease::InQuad}))
template <class T>
TweenPtr To(Property<T> property, std::type_identity_t<T> to, const TweenSettings& settings) {
    return std::make_shared<ValueTween<T>>(std::move(property), std::move(to), settings);
}
template <class T>
TweenPtr FromTo(Property<T> property, std::type_identity_t<T> from, std::type_identity_t<T> to,
                const TweenSettings& settings) {
    return std::make_shared<ValueTween<T>>(std::move(property), std::move(from), std::move(to),
                                           settings);
}
// Time that passes, and nothing else.
TweenPtr Interval(double seconds, const Live* target = nullptr);

}  // namespace grindle
