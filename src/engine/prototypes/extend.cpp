#include "engine/prototypes/extend.h"

#include <string>
#include <utility>

#include "engine/content/json_fields.h"
#include "engine/prototypes/symbol.h"

namespace grindle {

namespace {

constexpr int kMaxDepth = 32;

using Memory = rapidjson::Document::AllocatorType;

void Merge(Json& base, Json& own, Memory& memory) {
    for (auto& [word, value] : own.GetObject()) {
        const auto there = base.FindMember(word);
        if (there == base.MemberEnd()) {
            if (!value.IsNull()) base.AddMember(word, value, memory);
        } else if (value.IsNull()) {
            base.EraseMember(there);
        } else if (value.IsObject() && there->value.IsObject()) {
            Merge(there->value, value, memory);
        } else {
            there->value = value;
        }
    }
}

rapidjson::Document Read(const PrototypeText& text, std::string_view id, int depth);

void Extend(const PrototypeText& text, Json& json, Memory& memory, int depth) {
    if (!json.IsObject()) return;
    const auto children = json.FindMember("children");
    if (children != json.MemberEnd() && children->value.IsObject()) {
        for (auto& [name, child] : children->value.GetObject()) Extend(text, child, memory, depth);
    }
    const auto extends = json.FindMember("extends");
    if (extends == json.MemberEnd()) return;
    if (!extends->value.IsString()) throw Error("\"extends\" needs the id of a prototype.");
    const std::string id = extends->value.GetString();
    const rapidjson::Document base = Read(text, id, depth + 1);
    json.EraseMember(extends);
    CheckSymbolLocks(base, json, id);
    Json merged(base, memory);
    Merge(merged, json, memory);
    KeepLockedSize(base, merged);
    json = merged;
}

rapidjson::Document Read(const PrototypeText& text, std::string_view id, int depth) {
    if (depth > kMaxDepth) throw Error("Prototype " + std::string(id) + " extends itself.");
    rapidjson::Document document = ParseJson(text(id));
    Extend(text, document, document.GetAllocator(), depth);
    return document;
}

}  // namespace

rapidjson::Document ReadExtended(const PrototypeText& text, std::string_view id) {
    rapidjson::Document document = Read(text, id, 0);
    ForgetSymbolWords(document);
    return document;
}

}  // namespace grindle
