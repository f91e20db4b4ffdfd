#pragma once

#include "devtools/console/log_view.h"
#include "engine/objects/shown_value.h"

namespace grindle {

class Container;
class DevGui;
class Device;
class WendleConsole;

// What the inspector tells of an object: its fields, those of one class after the other.
struct InspectedObject {
    struct Field {
        std::string name;
        ShownValue value;
        std::string declaredBy;
    };
    std::string type;
    std::vector<Field> fields;
    std::vector<std::string> levels;  // its class and those of its ancestors that have fields

    static InspectedObject Of(const Live& object);
};

// Opens when a line of the log is tapped: the whole message, where it came from, and the objects
// that it named, as they are now. From there it goes on to whatever they refer to.
class WendleCInspector : public Live {
  public:
    void Inject(Container& app);

    void Focus(const LogView::LogPtr& log);

  private:
    void Draw(DevGui& gui);
    void DrawLogInspection(DevGui& gui, float width);
    void DrawObjectInspection(DevGui& gui, const Live& object);
    void DrawFieldValue(DevGui& gui, const InspectedObject::Field& field);

    WendleConsole* console_ = nullptr;
    Device* device_ = nullptr;
    LogView::LogPtr focusedLog_;
    Weak<const Live> focusedObject_;
    bool inspectsObject_ = false;
    int inheritanceLevel_ = 0;
};

}  // namespace grindle
