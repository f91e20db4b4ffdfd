/*
 * Shows a selected log line in the console, and from there the objects it refers to. The console's
 * selection handler calls Focus, which hands over a callback that draws one of two pages: the log
 * with its stack and references, or an object with its fields. Buttons change focusedObject_ and
 * inspectsObject_, and the next drawing follows them. An object that has died meanwhile shows as a
 * dead link.
 */
#include "devtools/console/wendle_c_inspector.h"

#include <imgui.h>

#include <algorithm>

#include "devtools/console/wendle_c_style.h"
#include "devtools/console/wendle_console.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/gui/widgets.h"
#include "engine/container/container.h"
#include "engine/render/sprites/sprite_batch.h"
#include "engine/services/device.h"

namespace grindle {
namespace {

constexpr size_t kLongValue = 30;

}  // namespace

void WendleCInspector::Inject(Container& app) {
    app.Get(console_, device_);
    console_->OnLogSelectedHandler = [this](const LogView::LogPtr& log) { Focus(log); };
}

void WendleCInspector::Focus(const LogView::LogPtr& log) {
    focusedLog_ = log;
    inspectsObject_ = false;
    console_->Focus([this](DevGui& gui) { Draw(gui); });
}

void WendleCInspector::Draw(DevGui& gui) {
    if (DevButton(gui, "Back")) {
        // This returns before BeginChild, which would need its EndChild. From an object, Back
        // leads to the log, even if other objects were visited in between.
        if (!inspectsObject_) return console_->Defocus();
        inspectsObject_ = false;
    }
    ImGui::BeginChild("inspector", {0, 0}, false, ImGuiWindowFlags_HorizontalScrollbar);
    const Live* object = focusedObject_.Get();
    if (inspectsObject_ && object) {
        DrawObjectInspection(gui, *object);
    } else if (inspectsObject_) {
        ImGui::TextUnformatted("(dead link)");
    } else {
        DrawLogInspection(gui, ImGui::GetContentRegionAvail().x);
    }
    ImGui::EndChild();
}

void WendleCInspector::DrawLogInspection(DevGui& gui, float width) {
    const ConsoleLog& log = *focusedLog_;
    const TextLayout message = WendleCStyle(gui).LayOutMessage(log, width);
    const ImVec2 corner = ImGui::GetCursorScreenPos();
    // ImGui gets an empty space of the right size, and the sprite batch paints the text into it.
    ImGui::Dummy({width, message.Size().y});
    // Heights count from the bottom there: with a height of 1080, a corner at 100 becomes 980. The
    // captures are copies, so the painter does not depend on these locals.
    gui.Paint([=, top = gui.Size().y - corner.y](SpriteBatch& batch) {
        message.Draw(batch, {corner.x, top}, width);
    });
    const std::string stack = log.stackTrace.empty() ? "Stack trace disabled" : log.stackTrace;
    ImGui::PushTextWrapPos(0);
    ImGui::TextUnformatted(stack.c_str());
    ImGui::PopTextWrapPos();
    if (DevButton(gui, "Copy")) device_->CopyText(log.message + "\n" + stack);
    if (log.references.empty()) return;
    ImGui::TextUnformatted("References: ");
    for (const Weak<const Live>& reference : log.references) {
        // Two objects of one type have the same label, and ImGui tells their buttons apart by this
        // id.
        ImGui::PushID(&reference);
        const Live* object = reference.Get();
        if (!object) {
            ImGui::TextUnformatted("(dead link)");
        } else if (DevButton(gui, InspectedObject::Of(*object).type)) {
            focusedObject_ = object;
            inspectsObject_ = true;
        }
        ImGui::PopID();
    }
}

void WendleCInspector::DrawObjectInspection(DevGui& gui, const Live& object) {
    const InspectedObject inspected = InspectedObject::Of(object);
    const int most = static_cast<int>(inspected.levels.size()) - 1;
    // The chosen level is kept between objects and just limited for this one: a 3 left by a
    // component becomes 0 for a scene object, which has one level. The type itself is in the list,
    // so most is at least 0.
    const int level = std::min(inheritanceLevel_, most);
    const auto shown = [&](const InspectedObject::Field& field) {
        const auto declaredBy = std::ranges::find(inspected.levels, field.declaredBy);
        // Level 0 shows the fields of the object's own class, and each further one adds those of
        // the next class in the list.
        return declaredBy - inspected.levels.begin() <= level;
    };
    ImGui::AlignTextToFramePadding();
    ImGui::TextUnformatted(
        ("Inheritance level: " + inspected.levels[static_cast<size_t>(level)]).c_str());
    ImGui::SameLine(0, 10);
    if (DevButton(gui, "+")) inheritanceLevel_ = std::min(level + 1, most);
    ImGui::SameLine(0, 10);
    if (DevButton(gui, "-")) inheritanceLevel_ = std::max(level - 1, 0);
    ImGui::SameLine(0, 10);
    if (DevButton(gui, "Copy")) {
        std::string text = inspected.type + "\n";
        for (const InspectedObject::Field& field : inspected.fields) {
            if (shown(field)) text += field.name + " = " + field.value.text + "\n";
        }
        device_->CopyText(text);
    }
    ImGui::TextUnformatted("Fields: ");
    int id = 0;
    for (const InspectedObject::Field& field : inspected.fields) {
        // Hidden fields take a number too, so a field keeps its id when the level changes.
        ImGui::PushID(id++);
        if (shown(field)) DrawFieldValue(gui, field);
        ImGui::PopID();
    }
}

// A value that refers to other objects is a button that leads there.
void WendleCInspector::DrawFieldValue(DevGui& gui, const InspectedObject::Field& field) {
    const auto& [text, objects] = field.value;
    ImGui::AlignTextToFramePadding();
    ImGui::TextUnformatted((field.name + " = ").c_str());
    ImGui::SameLine(0, 0);
    if (objects.empty()) return ImGui::TextUnformatted(text.c_str());
    if (objects.size() == 1) {
        const std::string shown = text.size() > kLongValue ? text + " ..." : text;
        if (DevButton(gui, shown)) focusedObject_ = objects[0];
        return;
    }
    ImGui::TextUnformatted((std::to_string(objects.size()) + " objects").c_str());
    for (const Live* object : objects) {
        ImGui::PushID(object);
        // The rest of this drawing still shows the present object; the next one fetches the new.
        if (DevButton(gui, "  " + InspectedObject::Of(*object).type)) focusedObject_ = object;
        ImGui::PopID();
    }
}

}  // namespace grindle
