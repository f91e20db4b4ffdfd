#include "devtools/menus/feature_flags_ui.h"

#include <imgui.h>

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <limits>

#include "app/features/game_features.h"
#include "devtools/console/game_console.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/logging/log_value.h"
#include "protostore/records/field_access.h"

namespace grindle {
namespace {

const std::string kSets[] = {"A", "B", "C"};
constexpr Colour kBackground{0, 0, 0, 0.9f};
constexpr float kScrollingWidth = 120;  // width of the column of buttons beside the switches

// What stands before the first "_", or else before the second capital letter.
std::string CategoryOf(std::string_view name) {
    size_t end = name.find('_');
    for (size_t i = 1; end == std::string_view::npos && i + 1 < name.size(); ++i) {
        if (name[i] >= 'A' && name[i] <= 'Z') end = i;
    }
    if (end == std::string_view::npos) return {};
    std::string category(name.substr(0, end));
    for (char& letter : category) letter = static_cast<char>(std::toupper(letter));
    return category;
}

std::string TextOf(float number) {
    return LogValue(number).ToString();
}

void ShowText(const std::string& text, const ImVec4& colour) {
    ImGui::PushStyleColor(ImGuiCol_Text, colour);
    ImGui::TextUnformatted(text.c_str());
    ImGui::PopStyleColor();
}

}  // namespace

int FloatSteps::ExponentOf(float value) {
    const float size = std::abs(value);
    if (size <= std::numeric_limits<float>::denorm_min()) return 0;
    return static_cast<int>(std::lround(std::log10(size)));
}

FloatSteps FloatSteps::For(int exponent) {
    const auto power = [](int e) { return static_cast<float>(std::pow(10.0, e)); };
    return {power(exponent - 2), power(exponent - 1), power(exponent), power(exponent + 1)};
}

void FeatureFlagsUI::Inject(Container& app) {
    app.Get(gui_, console_, features_);
}

bool FeatureFlagsUI::Toggle() {
    if (gui_->Shows(*this)) {
        gui_->Hide(*this);
        uiLock_ = nullptr;
        return false;
    }
    if (!console_->AskForPassword()) return false;
    uiLock_ = console_->CoverGame();
    gui_->Show(*this);
    return true;
}

int FeatureFlagsUI::Grid(DevGui& gui, const std::vector<std::string>& cells, int columns,
                         int selected) const {
    return DrawGrid(gui, cells,
                    {.columns = columns, .rowHeight = size_ * 1.2f, .selected = selected});
}

void FeatureFlagsUI::DrawGui(DevGui& gui) {
    size_ = static_cast<float>(std::clamp(features_->Instance.UI_FeaturesUISize, 8, 100));
    bool closes = DrawScrolling(gui);
    {
        ImGui::PushStyleVar(ImGuiStyleVar_ScrollbarSize, 40.0f);
        const DevSheet sheet("features", {0, 0}, gui.Size() - glm::vec2(kScrollingWidth, 0),
                             {.colour = kBackground, .scrolls = true});
        ImGui::PopStyleVar();
        if (scrollsBy_ != 0) ImGui::SetScrollY(ImGui::GetScrollY() + std::exchange(scrollsBy_, 0));
        const DevFont font(gui, size_);
        closes |= DevButton(gui, "Close", {ImGui::GetContentRegionAvail().x, size_ * 1.2f});
        if (EditFields(gui)) features_->Save(GameFeatures::kFirst);
        ImGui::Dummy({1, size_});
        if (Grid(gui, {"RESET"}, 1, -1) == 0) {
            features_->Delete(GameFeatures::kFirst);
            features_->Reset();
        }
        ShowText(saveInfo_, {1, 1, 0, 1});
        DrawSets(gui);
    }
    if (closes) Toggle();
}

// Buttons for fingers to scroll with, beside the switches. True when those are to be closed.
bool FeatureFlagsUI::DrawScrolling(DevGui& gui) {
    constexpr glm::vec2 kButton(100, 70);
    constexpr float kStep = 100;
    const float left = gui.Size().x - kScrollingWidth;
    const DevSheet sheet("scrolling", {left, 0}, {kScrollingWidth, gui.Size().y},
                         {.colour = kBackground});
    const DevFont font(gui, 16);
    const auto button = [&](const char* text, float top) {
        ImGui::SetCursorPos({0, top});
        return DevButton(gui, text, kButton);
    };
    if (button("Scroll Up", 10)) scrollsBy_ = -kStep;
    if (button("Scroll Down", 90)) scrollsBy_ = kStep;
    return button("Close", 180);
}

void FeatureFlagsUI::DrawSets(DevGui& gui) {
    const int saved = Grid(gui, {"SAVE", "A", "B", "C"}, 4, 0);
    if (saved > 0) {
        features_->Save(kSets[saved - 1]);
        saveInfo_ = "Saved Preset " + kSets[saved - 1];
    }
    ImGui::Dummy({1, size_});
    const int loaded = Grid(gui, {"LOAD", "A", "B", "C"}, 4, 0);
    if (loaded <= 0) return;
    const std::string& name = kSets[loaded - 1];
    saveInfo_ =
        features_->Load(name) ? "Loaded Preset " + name : "Preset " + name + " does not exist";
}

bool FeatureFlagsUI::EditFields(DevGui& gui) {
    GameFeatureConfig& flags = features_->Instance;
    std::vector<const FieldType*> fields;
    for (const FieldType& field : flags.Type().fields) fields.push_back(&field);
    std::ranges::sort(fields, {}, &FieldType::name);
    bool changed = false;
    std::string category;
    bool isOpen = true;
    for (const FieldType* field : fields) {
        const std::string own = CategoryOf(field->name);
        if (own != category) {
            category = own;
            isOpen = own.empty() || IsOpen(gui, own);
        }
        if (!isOpen) continue;
        ImGui::PushID(field);
        ImGui::Dummy({1, size_});
        ShowText(std::string(field->name) + ":", {1, 1, 0, 1});
        changed |= EditValue(gui, *field, ValueOf(flags, *field));
        ImGui::PopID();
    }
    return changed;
}

bool FeatureFlagsUI::IsOpen(DevGui& gui, const std::string& category) {
    const bool wasOpen = openCategories_.contains(category);
    ImGui::Dummy({1, size_});
    ImGui::PushStyleColor(ImGuiCol_Text, ImVec4(0, 1, 1, 1));
    const std::string text = (wasOpen ? "Hide " : "Show ") + category + " Options        ";
    if (Grid(gui, {text}, 1, -1) == 0) {
        if (wasOpen) {
            openCategories_.erase(category);
        } else {
            openCategories_.insert(category);
        }
    }
    ImGui::PopStyleColor();
    return openCategories_.contains(category);
}

bool FeatureFlagsUI::EditValue(DevGui& gui, const FieldType& field, void* value) {
    if (field.list) return false;
    if (field.enumeration) {
        const auto members = field.enumeration->members;
        std::vector<std::string> names;
        int selected = -1;
        for (const EnumType::Member& member : members) {
            if (member.value == Load<int32_t>(value)) selected = static_cast<int>(names.size());
            names.emplace_back(member.name);
        }
        const int clicked = Grid(gui, names, names.size() > 1 ? 2 : 1, selected);
        if (clicked < 0 || clicked == selected) return false;
        Store(value, members[static_cast<size_t>(clicked)].value);
        return true;
    }
    switch (field.encoding) {
        case Encoding::Bool: {
            auto& flag = *static_cast<bool*>(value);
            const int clicked = Grid(gui, {"OFF", "ON"}, 2, flag);
            if (clicked < 0 || clicked == static_cast<int>(flag)) return false;
            flag = clicked == 1;
            return true;
        }
        case Encoding::Int32:
        case Encoding::Sint32:
        case Encoding::Uint32:
            return EditInt(gui, *static_cast<int32_t*>(value));
        case Encoding::Float:
            return EditFloat(gui, std::string(field.name), *static_cast<float*>(value));
        case Encoding::String:
            return DevTextField(gui, "text", *static_cast<std::string*>(value), gui.Size().x / 2);
        default:
            return false;
    }
}

bool FeatureFlagsUI::EditInt(DevGui& gui, int32_t& value) const {
    constexpr int kFew[] = {0, -5, -1, 1, 5};
    constexpr int kMany[] = {0, -100, -10, 10, 100};
    const int few = Grid(gui, {std::to_string(value), "-5", "-1", "+1", "+5"}, 5, 0);
    const int many = Grid(gui, {"Adjust", "-100", "-10", "+10", "+100"}, 5, 0);
    const int step = (few > 0 ? kFew[few] : 0) + (many > 0 ? kMany[many] : 0);
    value += step;
    return step != 0;
}

bool FeatureFlagsUI::EditFloat(DevGui& gui, const std::string& name, float& value) {
    const float before = value;
    if (editingField_ == name) {
        if (DevTextField(gui, "number", editingFieldValue_, gui.Size().x / 2)) {
            const char* end = editingFieldValue_.data() + editingFieldValue_.size();
            float typed = 0;
            const auto [stop, error] = std::from_chars(editingFieldValue_.data(), end, typed);
            if (error == std::errc() && stop == end && std::isfinite(typed)) value = typed;
            nameToBase_.erase(name);
        }
        if (Grid(gui, {"Done"}, 1, -1) == 0) editingField_.clear();
    }
    const int base = nameToBase_.try_emplace(name, FloatSteps::ExponentOf(value)).first->second;
    const FloatSteps s = FloatSteps::For(base);
    const float steps[] = {0, -s.small, -s.fine,  s.fine,  s.small,
                           0, -s.huge,  -s.large, s.large, s.huge};
    std::vector<std::string> cells;
    for (const float step : steps) cells.push_back((step > 0 ? "+" : "") + TextOf(step));
    cells[0] = TextOf(value);
    cells[5] = "Adjust";
    const int clicked = Grid(gui, cells, 5, 0);
    if (clicked == 5) {
        editingField_ = name;
        editingFieldValue_ = TextOf(value);
        nameToBase_.erase(name);
    } else if (clicked > 0) {
        value += steps[clicked];
    }
    return value != before;
}

}  // namespace grindle
