#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>

#include "devtools/gui/dev_tool.h"

namespace grindle {

class Container;
class GameConsole;
class QZUITransitionLock;
struct FieldType;
struct GameFeatures;

// Steps in which buttons change a number: a little in the first row, much in the second.
struct FloatSteps {
    float fine;
    float small;
    float large;
    float huge;

    // The steps for a value of that size.
    static FloatSteps For(int exponent);
    static int ExponentOf(float value);
};

// Shows all switches of the game and changes them at once. They are kept, and in three sets more if
// the user wants so.
class FeatureFlagsUI : public DevTool {
  public:
    void Inject(Container& app);
    // True when the switches are open then. Without the console's password that opens first.
    bool Toggle();

    void DrawGui(DevGui& gui) override;
    bool TakesKeys() const override { return true; }

  private:
    bool DrawScrolling(DevGui& gui);
    void DrawSets(DevGui& gui);
    bool EditFields(DevGui& gui);
    bool IsOpen(DevGui& gui, const std::string& category);
    bool EditValue(DevGui& gui, const FieldType& field, void* value);
    bool EditInt(DevGui& gui, int32_t& value) const;
    bool EditFloat(DevGui& gui, const std::string& name, float& value);
    int Grid(DevGui& gui, const std::vector<std::string>& cells, int columns, int selected) const;

    DevGui* gui_ = nullptr;
    GameConsole* console_ = nullptr;
    GameFeatures* features_ = nullptr;
    std::shared_ptr<QZUITransitionLock> uiLock_;

    float size_ = 34;  // height of letters and rows
    float scrollsBy_ = 0;
    std::string saveInfo_ = "PRESETS";
    std::set<std::string> openCategories_;
    std::map<std::string, int> nameToBase_;
    std::string editingField_;
    std::string editingFieldValue_;
};

}  // namespace grindle
