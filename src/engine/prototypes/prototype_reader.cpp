#include "engine/prototypes/prototype_reader.h"

#include <algorithm>
#include <cctype>

#include "engine/objects/field_values.h"
#include "foundation/core/errors.h"

namespace grindle {

namespace {

const rapidjson::Value kNothing(rapidjson::kObjectType);

std::string_view TextOf(const rapidjson::Value& json) {
    return {json.GetString(), json.GetStringLength()};
}

// The first object inside that has the name; after a slash, what is inside that one.
SceneObject* FindInside(const SceneObject& object, std::string_view path) {
    const size_t slash = path.find('/');
    for (SceneObject* child : object.Children()) {
        SceneObject* found = child;
        if (child->name != path.substr(0, slash)) {
            found = FindInside(*child, path);
        } else if (slash != path.npos) {
            found = FindInside(*child, path.substr(slash + 1));
        }
        if (found) return found;
    }
    return nullptr;
}

}  // namespace

std::unique_ptr<SceneObject> PrototypeReader::Build(std::string_view name,
                                                    const rapidjson::Value& json) {
    auto object = std::make_unique<SceneObject>(name);
    object_ = object.get();
    at_ = name;
    if (!json.IsObject()) Fail("it is no object");
    for (const auto& [word, value] : json.GetObject()) ReadWord(*object, TextOf(word), value);
    const auto parts = json.FindMember("parts");
    if (parts != json.MemberEnd() && parts->value.IsTrue()) AddMissingParts(*object);
    return object;
}

void PrototypeReader::ReadWord(SceneObject& object, std::string_view word,
                               const rapidjson::Value& json) {
    const AuthoredValue value(&json, *this);
    const auto read = [&](auto result) {
        ReadValue(value, result);
        return result;
    };
    if (std::isupper(static_cast<unsigned char>(word.front()))) {
        AddComponents(object, word, json);
    } else if (word == "children") {
        if (!json.IsObject()) Fail("its children have no names");
        for (const auto& [name, child] : json.GetObject()) {
            Build(TextOf(name), child).release()->SetParent(&object, false);
        }
    } else if (word == "position") {
        object.transform.SetLocalPosition(read(glm::vec3(0)));
    } else if (word == "rotation") {
        object.transform.SetLocalRotation(read(glm::quat(1, 0, 0, 0)));
    } else if (word == "scale") {
        object.transform.SetLocalScale(read(glm::vec3(1)));
    } else if (word == "layer") {
        object.layer = read(0);
    } else if (word == "active") {
        object.SetActive(read(true));
    } else if (word != "parts") {
        Fail("\"" + std::string(word) + "\" means nothing here");
    }
}

void PrototypeReader::AddComponents(SceneObject& object, std::string_view className,
                                    const rapidjson::Value& json) {
    const auto known = prototypes_.classes_.find(className);
    if (known == prototypes_.classes_.end()) {
        Fail("there is no component " + std::string(className));
    }
    const auto add = [&](const rapidjson::Value& fields) {
        if (!fields.IsObject()) Fail(std::string(className) + " has no fields");
        authored_.push_back({&object.Add(*known->second), &fields});
    };
    if (json.IsArray()) {
        for (const rapidjson::Value& each : json.GetArray()) add(each);
    } else {
        add(json);
    }
}

void PrototypeReader::AddMissingParts(SceneObject& object) {
    for (const Component* component : object.Components()) {
        for (const AuthoredField<Component>& field : component->Class().fields) {
            if (field.type->refers != Refers::ToOne || FindInside(object, field.name)) continue;
            auto part = std::make_unique<SceneObject>(field.name);
            if (field.type->part) authored_.push_back({&part->Add(*field.type->part), &kNothing});
            AddMissingParts(*part);
            part.release()->SetParent(&object, false);
        }
    }
}

void PrototypeReader::ReadFields() {
    for (const Authored& authored : authored_) ReadFields(authored);
}

void PrototypeReader::ReadFields(const Authored& authored) {
    Component& component = *authored.component;
    object_ = &component.Object();
    const auto fields = component.Class().fields;
    for (const auto& [name, value] : authored.fields->GetObject()) {
        at_ = component.ToString() + "." + TextOf(name).data();
        const auto field = std::find_if(fields.begin(), fields.end(), [&](const auto& each) {
            return each.name == TextOf(name);
        });
        if (field == fields.end()) Fail("there is no such field");
        field->type->read(AuthoredValue(&value, *this), field->address(component));
    }
    for (const AuthoredField<Component>& field : fields) {
        at_ = component.ToString() + "." + std::string(field.name);
        const rapidjson::Value name(rapidjson::StringRef(field.name.data(), field.name.size()));
        if (field.type->refers == Refers::No || authored.fields->HasMember(name)) continue;
        if (SceneObject* part = FindInside(component.Object(), field.name)) {
            field.type->read(AuthoredValue(*part, *this), field.address(component));
        }
    }
}

std::string PrototypeReader::ReadResource(std::string_view key) const {
    return prototypes_.resources_.ReadText(key);
}

SceneObject& PrototypeReader::Resolve(std::string_view reference) const {
    if (reference.starts_with('@')) {
        if (SceneObject* other = prototypes_.Find(reference.substr(1))) return *other;
        Fail("there is no prototype " + std::string(reference.substr(1)));
    }
    if (reference == ".") return *object_;
    for (const SceneObject* scope = object_; scope; scope = scope->Parent()) {
        if (SceneObject* found = FindInside(*scope, reference)) return *found;
    }
    Fail("there is no part " + std::string(reference));
}

void PrototypeReader::Fail(const std::string& problem) const {
    throw Error("Prototype " + id_ + ", " + at_ + ": " + problem + ".");
}

}  // namespace grindle
