#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/objects/fields.h"
#include "foundation/core/enum_names.h"

namespace grindle {

// Shows one of several looks, each a list of objects that are switched on. What the state is, the
// classes below this one find out; they are asked every now and then.
class UIStateItem : public Component {
  public:
    struct ObjectState {
        std::string State;  // by its name
        std::vector<SceneObject*> ToEnable;
        int StateInt = 0;

        static constexpr auto Fields() {
            return FieldsOf<&ObjectState::State, &ObjectState::ToEnable, &ObjectState::StateInt>();
        }
    };
    std::vector<ObjectState> states;

    // Shows the state at once, when something has changed.
    void UpdateState();
    int GetState() const { return currentState_; }
    virtual std::string_view GetCurrentStateString() const = 0;

    void OnWake() override;
    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&UIStateItem::states>(); }

  protected:
    virtual int CalculateState() const = 0;
    virtual std::optional<int> StateNamed(std::string_view name) const = 0;
    virtual bool UseUpdateFrequency() const { return true; }
    virtual float GetUpdateFrequency() const { return 1; }  // seconds between two updates
    void SetNextUpdateTime();

  private:
    int currentState_ = 0;
    double nextUpdateTime_ = 0;
};

// An item whose states are the members of an enum.
template <class State>
class UIStateItemOf : public UIStateItem {
  public:
    std::string_view GetCurrentStateString() const override {
        return NameOf(static_cast<State>(GetState()));
    }

  protected:
    virtual State Calculate() const = 0;

  private:
    int CalculateState() const final { return static_cast<int>(Calculate()); }
    std::optional<int> StateNamed(std::string_view name) const final {
        const std::optional<State> state = EnumFromName<State>(name);
        return state ? std::optional(static_cast<int>(*state)) : std::nullopt;
    }
};

}  // namespace grindle
