#include "engine/prototypes/symbol.h"

#include <string>
#include <vector>

#include "engine/content/json_fields.h"
#include "foundation/core/enum_names.h"

namespace grindle {
namespace {

constexpr const char* kDefinition = "SymbolDefinition";
constexpr const char* kLockedSize = "UILockedSizeSymbol";

enum class SymbolModType { NA, Lock, Unlock };

struct Modifier {
    std::string component;
    std::string field;
    SymbolModType type;
};

std::vector<Modifier> ReadModifiers(const Json& definition) {
    std::vector<Modifier> modifiers;
    ForEachIn(definition, "Modifiers", [&](const Json& json) {
        const std::string type = TextField(json, "Type", "NA");
        const auto known = EnumFromName<SymbolModType>(type);
        if (!known) throw Error("There is no SymbolModType " + type + ".");
        modifiers.push_back(
            {TextField(json, "Component", ""), TextField(json, "Field", ""), *known});
    });
    return modifiers;
}

// The text of a component, by its way down: "row/icon/UiImage". Null where nothing is written.
const Json* FindWritten(const Json& json, std::string_view component) {
    const size_t slash = component.find('/');
    const std::string name(component.substr(0, slash));
    if (slash == component.npos) return FindField(json, name.c_str());
    const Json* children = FindField(json, "children");
    const Json* child = children ? FindField(*children, name.c_str()) : nullptr;
    return child && child->IsObject() ? FindWritten(*child, component.substr(slash + 1)) : nullptr;
}

bool MayChange(const std::vector<Modifier>& modifiers, const Modifier& wanted) {
    bool onlySome = false;
    for (const Modifier& each : modifiers) {
        if (each.component != wanted.component) continue;
        if (each.field == wanted.field && each.type != SymbolModType::NA) {
            return each.type == SymbolModType::Unlock;
        }
        onlySome |= each.type == SymbolModType::Unlock;
    }
    return !onlySome;
}

Json* FindSize(Json& json) {
    const auto rect = json.FindMember("UiRect");
    if (rect == json.MemberEnd() || !rect->value.IsObject()) return nullptr;
    const auto size = rect->value.FindMember("sizeDelta");
    const bool isPair =
        size != rect->value.MemberEnd() && size->value.IsArray() && size->value.Size() == 2;
    return isPair ? &size->value : nullptr;
}

}  // namespace

void CheckSymbolLocks(const Json& block, const Json& own, std::string_view blockId) {
    const Json* definition = FindField(block, kDefinition);
    if (!definition) return;
    const std::vector<Modifier> modifiers = ReadModifiers(*definition);
    for (const auto& [component, field, type] : modifiers) {
        const Json* written = FindWritten(own, component);
        if (!written || !written->IsObject()) continue;
        for (const auto& [name, value] : written->GetObject()) {
            if (MayChange(modifiers, {component, name.GetString(), type})) continue;
            throw Error(component + "." + name.GetString() + " of " + std::string(blockId) +
                        " is not to be changed.");
        }
    }
}

void KeepLockedSize(const Json& block, Json& merged) {
    const Json* locks = FindField(block, kLockedSize);
    Json* const original = FindSize(const_cast<Json&>(block));
    Json* const size = FindSize(merged);
    if (!locks || !original || !size) return;
    const char* const kAxes[] = {"LockWidth", "LockHeight"};
    for (rapidjson::SizeType axis = 0; axis < 2; ++axis) {
        const double kept = (*original)[axis].GetDouble();
        if (kept > 0 && BoolField(*locks, kAxes[axis], false)) (*size)[axis].SetDouble(kept);
    }
}

void ForgetSymbolWords(Json& json) {
    if (!json.IsObject()) return;
    json.RemoveMember(kDefinition);
    json.RemoveMember(kLockedSize);
    const auto children = json.FindMember("children");
    if (children == json.MemberEnd() || !children->value.IsObject()) return;
    for (auto& [name, child] : children->value.GetObject()) ForgetSymbolWords(child);
}

}  // namespace grindle
