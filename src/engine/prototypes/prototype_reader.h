#pragma once

#include <rapidjson/document.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/scene_object.h"
#include "engine/prototypes/prototypes.h"

namespace grindle {

// Makes one prototype of its text, in two steps: first all objects with their components, then the
// fields, which may refer to any of them. The text must stay until then.
class PrototypeReader {
  public:
    PrototypeReader(Prototypes& prototypes, std::string_view id)
        : prototypes_(prototypes), id_(id) {}

    std::unique_ptr<SceneObject> Build(std::string_view name, const rapidjson::Value& json);
    void ReadFields();

    std::string ReadResource(std::string_view key) const;
    // What the field that is being read refers to.
    SceneObject& Resolve(std::string_view reference) const;
    [[noreturn]] void Fail(const std::string& problem) const;

  private:
    struct Authored {
        Component* component;
        const rapidjson::Value* fields;
    };

    void ReadWord(SceneObject& object, std::string_view word, const rapidjson::Value& json);
    void AddComponents(SceneObject& object, std::string_view className,
                       const rapidjson::Value& json);
    void AddMissingParts(SceneObject& object);
    void ReadFields(const Authored& authored);

    Prototypes& prototypes_;
    std::string id_;
    std::vector<Authored> authored_;
    // The object that is being read, and where that stands.
    SceneObject* object_ = nullptr;
    std::string at_;
};

}  // namespace grindle
