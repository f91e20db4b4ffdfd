/*
 * Turns a live object into a list of named values, with links to other objects they mention.
 * InspectedObject::Of finds out what kind of object it has, and the AddFields overload for that
 * kind collects the values. They pass through AddField, which hides secrets. At the end the
 * classes that declared the fields are put in order, so that a viewer can show them level by
 * level.
 */
#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <typeinfo>

#include "config/gameplay/entities.h"
#include "devtools/console/wendle_c_inspector.h"
#include "engine/objects/component.h"
#include "engine/objects/component_class.h"
#include "engine/objects/scene_object.h"
#include "foundation/core/errors.h"
#include "foundation/logging/hide_secrets.h"
#include "foundation/utils/lists.h"
#include "simulation/entities/entity.h"
#include "simulation/players/world_player.h"

namespace grindle {
namespace {

std::string TypeOf(const Live& object) {
    int status = 0;
    // The demangled name is allocated with malloc, hence std::free. It is null on failure, and the
    // raw name serves then. A GameConsole comes out as "grindle::GameConsole" and is cut to
    // "GameConsole".
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, &status), std::free);
    const std::string full = name ? name.get() : typeid(object).name();
    const size_t scope = full.rfind("::");
    return scope == std::string::npos ? full : full.substr(scope + 2);
}

void AddField(std::string_view name, std::string_view declaredBy, ShownValue value,
              InspectedObject& to) {
    // The name is checked together with the text. If something is hidden, the new value has text
    // alone, so links to objects are dropped too.
    const LogValue pieces[] = {std::string(name), value.text};
    if (const auto hidden = HideSecrets(pieces)) value = {.text = hidden->back().ToString()};
    to.fields.push_back({std::string(name), std::move(value), std::string(declaredBy)});
}

void AddFields(const Component& component, InspectedObject& to) {
    for (const AuthoredField<Component>& field : component.Class().fields) {
        ShownValue value;
        // A field that cannot be shown gets the error as its value, and the fields after it are
        // still listed.
        try {
            field.type->show(field.address(const_cast<Component&>(component)), value);
        } catch (const std::exception& error) {
            value = {.text = error.what()};
        }
        AddField(field.name, field.declaredBy, std::move(value), to);
    }
    // These two are added by hand under the name of Component, which Of treats separately when it
    // orders the levels.
    ShownValue object;
    object.Add(&component.Object());
    AddField("object", "Component", std::move(object), to);
    AddField("enabled", "Component", {.text = component.Enabled() ? "True" : "False"}, to);
}

void AddFields(const SceneObject& object, InspectedObject& to) {
    // Everything here counts as declared by the object's own type, so a scene object has a single
    // level. Names can repeat, as with several children, and cannot serve as keys.
    const auto add = [&](std::string_view name, auto fill) {
        ShownValue value;
        fill(value);
        AddField(name, to.type, std::move(value), to);
    };
    add("name", [&](ShownValue& v) { v.Add(object.name); });
    add("active", [&](ShownValue& v) { v.Add(object.Active() ? "True" : "False"); });
    add("layer", [&](ShownValue& v) { v.Add(object.layer); });
    add("position", [&](ShownValue& v) {
        const glm::vec3 position = object.transform.Position();
        for (int i = 0; i < 3; ++i) {
            if (i > 0) v.Add(" ");
            v.Add(position[i]);
        }
    });
    add("parent", [&](ShownValue& v) { v.Add(object.Parent()); });
    for (const Component* component : object.Components()) {
        add("component", [&](ShownValue& v) { v.Add(component); });
    }
    for (const SceneObject* child : object.Children()) {
        add("child", [&](ShownValue& v) { v.Add(child); });
    }
}

void AddFields(const Entity& entity, InspectedObject& to) {
    const EntityTemplate& kind = entity.Template;
    const auto add = [&](std::string_view name, ShownValue value) {
        AddField(name, to.type, std::move(value), to);
    };
    add("name", {.text = kind.name.empty() ? kind.idLabel : kind.name});
    add("team", {.text = std::to_string(entity.Team())});
    add("health", {.text = entity.Health().ToString() + " of " + entity.MaxHealth().ToString()});
    add("position", {.text = entity.Position().ToString()});
    add("owner", {.text = entity.Owner.Name(), .objects = {&entity.Owner}});
}

void AddFields(const WorldPlayer& player, InspectedObject& to) {
    AddField("name", to.type, {.text = player.Name()}, to);
    AddField("team", to.type, {.text = std::to_string(player.Team)}, to);
    const Entity* hero = player.GetEntity();
    if (hero) AddField("hero", to.type, {.text = hero->ToString(), .objects = {hero}}, to);
}

}  // namespace

InspectedObject InspectedObject::Of(const Live& object) {
    InspectedObject inspected{.type = TypeOf(object)};
    // The first cast that fits decides. An object of another kind keeps its type and has no
    // fields.
    if (const auto* component = dynamic_cast<const Component*>(&object)) {
        AddFields(*component, inspected);
    } else if (const auto* whole = dynamic_cast<const SceneObject*>(&object)) {
        AddFields(*whole, inspected);
    } else if (const auto* entity = dynamic_cast<const Entity*>(&object)) {
        AddFields(*entity, inspected);
    } else if (const auto* player = dynamic_cast<const WorldPlayer*>(&object)) {
        AddFields(*player, inspected);
    }
    // Levels go from the object's class up, while tables of fields begin with the first ancestor.
    inspected.levels.push_back(inspected.type);
    // For C derived from B, and B from A, the fields come as A, B, C, Component. Read backwards, C
    // is known already and B and A are added; Component goes last, which gives C, B, A, Component.
    // An ancestor without fields of its own gets no level.
    for (size_t i = inspected.fields.size(); i-- > 0;) {
        const std::string& level = inspected.fields[i].declaredBy;
        if (level != "Component" && !Contains(inspected.levels, level)) {
            inspected.levels.push_back(level);
        }
    }
    if (dynamic_cast<const Component*>(&object)) inspected.levels.emplace_back("Component");
    return inspected;
}

}  // namespace grindle
