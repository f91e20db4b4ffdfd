#include "engine/audio/sound_book.h"

#include <rapidjson/document.h>

#include "foundation/core/errors.h"

namespace grindle {

namespace {

using Json = rapidjson::Value;

float Number(const Json& object, const char* name, float otherwise) {
    const auto member = object.FindMember(name);
    if (member == object.MemberEnd()) return otherwise;
    if (!member->value.IsNumber()) throw Error(std::string(name) + " is no number");
    return member->value.GetFloat();
}

// A text, or several that are read as one.
std::string Notes(const Json& notes) {
    if (notes.IsString()) return notes.GetString();
    if (!notes.IsArray()) throw Error("notes are no text");
    std::string all;
    for (const Json& part : notes.GetArray()) all += Notes(part) + " ";
    return all;
}

std::string Text(const Json& object, const char* name, const char* otherwise) {
    const auto member = object.FindMember(name);
    if (member == object.MemberEnd()) return otherwise;
    if (!member->value.IsString()) throw Error(std::string(name) + " is no text");
    return member->value.GetString();
}

const Json& Member(const Json& object, const char* name) {
    if (object.IsObject() && object.HasMember(name)) return object[name];
    throw Error(std::string(name) + " is missing");
}

Wave WaveNamed(const std::string& name) {
    constexpr std::string_view kNames[] = {"sine", "triangle", "organ", "square", "noise"};
    for (size_t i = 0; i < std::size(kNames); ++i) {
        if (kNames[i] == name) return static_cast<Wave>(i);
    }
    throw Error("there is no wave " + name);
}

std::vector<Tone> Tones(const Json& list) {
    if (!list.IsArray()) throw Error("tones are no list");
    std::vector<Tone> tones;
    for (const Json& json : list.GetArray()) {
        Tone tone{.wave = WaveNamed(Text(json, "wave", "sine")),
                  .notes = Notes(Member(json, "notes"))};
        tone.step = Number(json, "step", tone.step);
        tone.length = Number(json, "length", tone.length);
        tone.attack = Number(json, "attack", tone.attack);
        tone.hold = Number(json, "hold", tone.hold);
        tone.volume = Number(json, "volume", tone.volume);
        tone.delay = Number(json, "delay", tone.delay);
        tone.repeat = static_cast<int>(Number(json, "repeat", 1));
        tones.push_back(std::move(tone));
    }
    return tones;
}

}  // namespace

std::shared_ptr<const Sound> SoundBook::Item::Made() const {
    if (!made_) {
        made_ = std::make_shared<Sound>(Sound{Render(tones_, loopSeconds_), loopSeconds_ > 0});
    }
    return made_;
}

const SoundBook::Item* SoundBook::Event::Find(std::string_view item) const {
    auto found = items.find(item);
    if (found == items.end()) found = items.find("*");
    return found == items.end() ? nullptr : &found->second;
}

SoundBook::SoundBook(std::string_view json) {
    rapidjson::Document document;
    document.Parse<rapidjson::kParseCommentsFlag>(json.data(), json.size());
    if (!document.IsObject()) throw Error("The sound book is no JSON object.");

    const auto itemOf = [](const Json& source) {
        Item item;
        item.tones_ = Tones(Member(source, "tones"));
        item.loopSeconds_ = Number(source, "loop", 0);
        return item;
    };
    for (const auto& [name, source] : document.GetObject()) {
        try {
            Event event;
            if (source.IsString()) {
                const Event* other = Find(source.GetString());
                if (!other) throw Error("there is no earlier event of its name");
                event = *other;
            } else if (source.IsObject() && source.HasMember("items")) {
                event.group = Text(source, "group", "Sfx");
                for (const auto& [item, made] : Member(source, "items").GetObject()) {
                    event.items.emplace(item.GetString(), itemOf(made));
                }
            } else {
                event.items.emplace("", itemOf(source));
            }
            events_.emplace(name.GetString(), std::move(event));
        } catch (const Error& error) {
            throw Error(std::string("Sound ") + name.GetString() + ": " + error.what());
        }
    }
}

const SoundBook::Event* SoundBook::Find(std::string_view name) const {
    const auto found = events_.find(name);
    return found == events_.end() ? nullptr : &found->second;
}

}  // namespace grindle
