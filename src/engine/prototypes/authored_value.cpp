#include "engine/prototypes/authored_value.h"

#include <rapidjson/document.h>

#include <cstdlib>

#include "engine/math/rotation.h"
#include "engine/objects/field_values.h"
#include "engine/prototypes/prototype_reader.h"

namespace grindle {

namespace {

const rapidjson::Value& JsonOf(const void* json) {
    static const rapidjson::Value kNone;
    return json ? *static_cast<const rapidjson::Value*>(json) : kNone;
}

template <int N>
void ReadVector(const AuthoredValue& from, glm::vec<N, float>& to) {
    if (!from.IsList()) {
        to = glm::vec<N, float>(from.AsNumber());
        return;
    }
    if (from.Count() != N) from.Fail("it needs " + std::to_string(N) + " numbers");
    for (int i = 0; i < N; ++i)
        to[i] = static_cast<float>(from.At(static_cast<size_t>(i)).AsNumber());
}

}  // namespace

bool AuthoredValue::AsBool() const {
    if (!JsonOf(json_).IsBool()) Fail("it is neither true nor false");
    return JsonOf(json_).GetBool();
}

double AuthoredValue::AsNumber() const {
    if (!JsonOf(json_).IsNumber()) Fail("it is no number");
    return JsonOf(json_).GetDouble();
}

std::string_view AuthoredValue::AsText() const {
    if (!JsonOf(json_).IsString()) Fail("it is no text");
    return {JsonOf(json_).GetString(), JsonOf(json_).GetStringLength()};
}

std::string AuthoredValue::AsResource(std::string_view folder) const {
    return reader_->ReadResource(std::string(folder).append(AsText()));
}

SceneObject& AuthoredValue::AsObject() const {
    return part_ ? *part_ : reader_->Resolve(AsText());
}

bool AuthoredValue::IsList() const {
    return part_ || JsonOf(json_).IsArray();
}

size_t AuthoredValue::Count() const {
    if (!IsList()) Fail("it is no list");
    return part_ ? part_->Children().size() : JsonOf(json_).Size();
}

AuthoredValue AuthoredValue::At(size_t index) const {
    if (part_) return {*part_->Children()[index], *reader_};
    return {&JsonOf(json_)[static_cast<rapidjson::SizeType>(index)], *reader_};
}

std::optional<AuthoredValue> AuthoredValue::Find(std::string_view name) const {
    if (!JsonOf(json_).IsObject()) Fail("it has no fields");
    const auto found =
        JsonOf(json_).FindMember(rapidjson::Value(rapidjson::StringRef(name.data(), name.size())));
    if (found == JsonOf(json_).MemberEnd()) return std::nullopt;
    return AuthoredValue(&found->value, *reader_);
}

std::vector<AuthoredValue> AuthoredValue::Members() const {
    if (!JsonOf(json_).IsObject()) Fail("it has no fields");
    std::vector<AuthoredValue> members;
    for (const auto& member : JsonOf(json_).GetObject())
        members.emplace_back(&member.value, *reader_);
    return members;
}

void AuthoredValue::Fail(const std::string& problem) const {
    reader_->Fail(problem);
}

void ReadValue(const AuthoredValue& from, bool& to) {
    to = from.AsBool();
}
void ReadValue(const AuthoredValue& from, std::string& to) {
    to = from.AsText();
}
void ReadValue(const AuthoredValue& from, glm::vec2& to) {
    ReadVector(from, to);
}
void ReadValue(const AuthoredValue& from, glm::vec3& to) {
    ReadVector(from, to);
}
void ReadValue(const AuthoredValue& from, glm::vec4& to) {
    ReadVector(from, to);
}

void ReadValue(const AuthoredValue& from, glm::quat& to) {
    glm::vec3 degrees;
    ReadValue(from, degrees);
    to = FromEuler(degrees);
}

void ReadValue(const AuthoredValue& from, Colour& to) {
    const std::string text(from.AsText());
    char* end = nullptr;
    const unsigned long digits = std::strtoul(text.c_str() + 1, &end, 16);
    if (text[0] != '#' || *end || (text.size() != 7 && text.size() != 9)) {
        from.Fail("it is no colour like #FF8040");
    }
    const bool opaque = text.size() == 7;
    const auto rgb = static_cast<uint32_t>(opaque ? digits : digits >> 8);
    to = Colour::Hex(rgb, opaque ? 1 : static_cast<float>(digits & 255) / 255);
}

void ReadValue(const AuthoredValue& from, SceneObject*& to) {
    to = &from.AsObject();
}

}  // namespace grindle
