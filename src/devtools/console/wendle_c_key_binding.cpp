#include "devtools/console/wendle_c_key_binding.h"

#include <imgui.h>

#include <algorithm>
#include <ranges>

#include "devtools/console/wendle_console.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/core/enum_names.h"
#include "foundation/platform/developer_run.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

std::string TextOf(Key key) {
    constexpr std::pair<Key, const char*> kOthers[] = {{Key::F7, "F7"},
                                                       {Key::F8, "F8"},
                                                       {Key::F9, "F9"},
                                                       {Key::F10, "F10"},
                                                       {Key::F11, "F11"},
                                                       {Key::F12, "F12"},
                                                       {Key::Home, "Home"},
                                                       {Key::PageUp, "PageUp"},
                                                       {Key::Delete, "Delete"},
                                                       {Key::End, "End"},
                                                       {Key::PageDown, "PageDown"},
                                                       {Key::Right, "Right"},
                                                       {Key::Left, "Left"},
                                                       {Key::Down, "Down"},
                                                       {Key::Up, "Up"},
                                                       {Key::LeftControl, "LeftControl"},
                                                       {Key::LeftShift, "LeftShift"},
                                                       {Key::LeftAlt, "LeftAlt"},
                                                       {Key::RightControl, "RightControl"},
                                                       {Key::RightShift, "RightShift"},
                                                       {Key::RightAlt, "RightAlt"}};
    for (const auto& [other, name] : kOthers) {
        if (other == key) return name;
    }
    return std::string(NameOf(key));
}

}  // namespace

void WendleCKeyBinding::Inject(Container& app) {
    app.Get(gui_, console_);
    if (!IsDeveloperRun()) return;
    frames_ =
        Connection(app.Get<Engine>().At(FrameStep::Input), Bind<&WendleCKeyBinding::Check>(this));
}

std::string WendleCKeyBinding::Binding::ComboString() const {
    std::string text = type == BindType::Down ? "DOWN " : type == BindType::Hold ? "HOLD " : "UP ";
    for (const Key& key : keysCombo) text += (&key == &keysCombo[0] ? "" : "+") + TextOf(key);
    return desc.empty() ? text : text + " = " + desc;
}

void WendleCKeyBinding::Add(BindType type, const Keys& keys, const Action& callback,
                            const std::string& description, const std::vector<Keys>& alias) {
    Set({type, keys, callback, description});
    for (const Keys& other : alias) Set({type, other, callback, description, true});
}

void WendleCKeyBinding::Set(Binding binding) {
    if (binding.keysCombo.empty()) throw ArgumentError("Key combo can not be blank.");
    for (Binding& known : bindings_) {
        if (known.type != binding.type || known.keysCombo != binding.keysCombo) continue;
        binding.WasPressed = known.WasPressed;
        known = std::move(binding);
        return;
    }
    bindings_.push_back(std::move(binding));
    std::ranges::stable_sort(bindings_, {}, [](const Binding& b) { return b.keysCombo.size(); });
}

void WendleCKeyBinding::Unbind(const Action& callback) {
    std::erase_if(bindings_, [&](const Binding& b) { return b.callback == callback; });
}

void WendleCKeyBinding::Check() {
    if (CanTriggerHandle && !CanTriggerHandle()) return;
    std::vector<Action> actions;  // actions may bind other keys
    for (Binding& binding : bindings_ | std::views::reverse) {
        const bool pressed =
            std::ranges::all_of(binding.keysCombo, [&](Key key) { return gui_->Held(key); });
        const bool wasPressed = std::exchange(binding.WasPressed, pressed);
        if (wasPressed) {
            if (binding.type == (pressed ? BindType::Hold : BindType::Up)) {
                actions.push_back(binding.callback);
            }
        } else if (pressed && binding.type == BindType::Down && !IsShadowed(binding)) {
            actions.push_back(binding.callback);
            break;
        }
    }
    for (const Action& action : actions) action();
}

// A binding is shadowed by another one that is held and shares a key with it.
bool WendleCKeyBinding::IsShadowed(const Binding& binding) const {
    return std::ranges::any_of(bindings_, [&](const Binding& other) {
        return &other != &binding && other.type == BindType::Down && other.WasPressed &&
               std::ranges::any_of(binding.keysCombo,
                                   [&](Key key) { return Contains(other.keysCombo, key); });
    });
}

void WendleCKeyBinding::ToggleShowBindings() {
    if (showingMap_ && console_->Visible()) {
        HideBindings();
        console_->SetVisible(wasConsoleVisibleBeforeToggle_);
    } else {
        wasConsoleVisibleBeforeToggle_ = console_->Visible();
        ShowBindings(false);
    }
}

void WendleCKeyBinding::ShowBindings(bool alias) {
    if (!IsDeveloperRun()) return;
    showingMap_ = true;
    showingMapAlias_ = alias;
    console_->SetVisible(true);
    console_->Focus([this](DevGui& gui) { DrawMap(gui); });
}

void WendleCKeyBinding::HideBindings() {
    if (!std::exchange(showingMap_, false)) return;
    console_->Defocus();
}

std::vector<std::string> WendleCKeyBinding::Map(bool alias) const {
    std::vector<std::string> lines;
    for (const Binding& binding : bindings_) {
        if (alias || !binding.Alias) lines.push_back(binding.ComboString());
    }
    return lines;
}

void WendleCKeyBinding::DrawMap(DevGui& gui) {
    if (DevButton(gui, "CLOSE KEY BINDINGS MAP")) return HideBindings();
    ImGui::BeginChild("map");
    for (const std::string& line : Map(showingMapAlias_)) ImGui::TextUnformatted(line.c_str());
    ImGui::EndChild();
}

}  // namespace grindle
