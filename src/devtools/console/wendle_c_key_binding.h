#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/window/window_event.h"
#include "foundation/signals/connection.h"

namespace grindle {

class Container;
class DevGui;
class WendleConsole;

enum class BindType { Down, Hold, Up };

// Lets developers bind actions to keys, alone or together, and shows what is bound. Of combinations
// that share keys the longer one wins. In runs for players it does nothing.
class WendleCKeyBinding : public Live {
  public:
    using Keys = std::vector<Key>;
    using Action = Callback<>;

    void Inject(Container& app);

    // Asked before each action; while it answers false, nothing happens.
    std::function<bool()> CanTriggerHandle;

    // Binds an action, in place of the one before. The other combinations do the same.
    void BindDown(const Keys& keys, const Action& callback, const std::string& description = "",
                  const std::vector<Keys>& alias = {}) {
        Add(BindType::Down, keys, callback, description, alias);
    }
    void BindHold(const Keys& keys, const Action& callback, const std::string& description = "",
                  const std::vector<Keys>& alias = {}) {
        Add(BindType::Hold, keys, callback, description, alias);
    }
    void BindUp(const Keys& keys, const Action& callback, const std::string& description = "",
                const std::vector<Keys>& alias = {}) {
        Add(BindType::Up, keys, callback, description, alias);
    }
    // Takes an action from all its keys, however they had to be pressed.
    void Unbind(const Action& callback);

    // The map of all bindings, in the console.
    void ToggleShowBindings();
    void ShowBindings(bool alias);
    void HideBindings();
    bool ShowingMap() const { return showingMap_; }
    std::vector<std::string> Map(bool alias) const;

  private:
    struct Binding {
        BindType type;
        Keys keysCombo;
        Action callback;
        std::string desc;
        bool Alias = false;
        bool WasPressed = false;

        std::string ComboString() const;
    };

    void Add(BindType type, const Keys& keys, const Action& callback,
             const std::string& description, const std::vector<Keys>& alias);
    void Set(Binding binding);
    void Check();
    bool IsShadowed(const Binding& binding) const;
    void DrawMap(DevGui& gui);

    Connection frames_;
    DevGui* gui_ = nullptr;
    WendleConsole* console_ = nullptr;
    std::vector<Binding> bindings_;  // the shortest first
    bool showingMap_ = false;
    bool showingMapAlias_ = false;
    bool wasConsoleVisibleBeforeToggle_ = false;
};

}  // namespace grindle
