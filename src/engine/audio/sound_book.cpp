/*
 * Reads a JSON text into events, whose items hold tones, and renders an item to samples when Made
 * first asks for it. MakeAhead lets a thread begin earlier; Made then waits for that thread and
 * takes its result. Both keep their state in mutable members without a lock, so calls for the same
 * item must not overlap. Notes are kept as text at reading, and a wrong one throws only when its
 * item is rendered.
 */
#include "engine/audio/sound_book.h"

#include "engine/content/json_fields.h"

namespace grindle {

namespace {

// Notes are one text, or several that are read as one.
std::string Notes(const Json& notes) {
    if (notes.IsString()) return notes.GetString();
    if (!notes.IsArray()) throw Error("notes are no text");
    std::string all;
    // The space keeps the last note of one part from running into the first of the next: "C4 E4"
    // and "G4" become "C4 E4 G4 ". Render passes over surplus spaces.
    for (const Json& part : notes.GetArray()) all += Notes(part) + " ";
    return all;
}

Wave WaveNamed(const std::string& name) {
    // The order must be that of the values of Wave, as the index is cast to one.
    constexpr std::string_view kNames[] = {"sine", "triangle", "organ", "square", "noise"};
    for (size_t i = 0; i < std::size(kNames); ++i) {
        if (kNames[i] == name) return static_cast<Wave>(i);
    }
    throw Error("there is no wave " + name);
}

std::vector<Tone> Tones(const Json& source) {
    std::vector<Tone> tones;
    ForEachIn(source, "tones", [&](const Json& json) {
        Tone tone{.wave = WaveNamed(TextField(json, "wave", "sine")),
                  .notes = Notes(Field(json, "notes"))};
        // A field that is missing keeps the default that Tone has for it.
        tone.step = NumberField(json, "step", tone.step);
        tone.length = NumberField(json, "length", tone.length);
        tone.attack = NumberField(json, "attack", tone.attack);
        tone.hold = NumberField(json, "hold", tone.hold);
        tone.volume = NumberField(json, "volume", tone.volume);
        tone.delay = NumberField(json, "delay", tone.delay);
        tone.repeat = static_cast<int>(NumberField(json, "repeat", 1));
        tones.push_back(std::move(tone));
    });
    if (tones.empty()) throw Error("tones are missing");
    return tones;
}

}  // namespace

std::shared_ptr<const Sound> SoundBook::Item::Made() const {
    // Taking ahead_ out first means that the thread is joined just once. The sound may be read
    // only after the join, because the thread writes it.
    if (const auto ahead = std::exchange(ahead_, nullptr)) {
        ahead->thread.Join();
        made_ = ahead->sound;
    }
    // Reached with nothing made when no thread was started, or when it left no sound; then the
    // caller waits for the rendering.
    if (!made_) {
        made_ = std::make_shared<Sound>(Sound{Render(tones_, loopSeconds_), loopSeconds_ > 0});
    }
    return made_;
}

void SoundBook::Item::MakeAhead() const {
    if (made_ || ahead_) return;
    ahead_ = std::make_shared<Ahead>();
    // The thread has its own copies of the tones and the length, so it does not depend on the
    // item. The result goes into the shared Ahead, which stays in place even if the item is moved.
    ahead_->thread = Thread([&sound = ahead_->sound, tones = tones_, seconds = loopSeconds_](auto) {
        sound = std::make_shared<Sound>(Sound{Render(tones, seconds), seconds > 0});
    });
}

void SoundBook::MakeLoopsAhead() const {
    for (const auto& [name, event] : events_) {
        for (const auto& [switched, item] : event.items) {
            if (item.loopSeconds_ > 0) item.MakeAhead();
        }
    }
}

const SoundBook::Item* SoundBook::Event::Find(std::string_view item) const {
    auto found = items.find(item);
    // An item of the exact name goes before "*".
    if (found == items.end()) found = items.find("*");
    return found == items.end() ? nullptr : &found->second;
}

SoundBook::SoundBook(std::string_view json) {
    const rapidjson::Document document = ParseJson(json);
    if (!document.IsObject()) throw Error("The sound book is no JSON object.");

    const auto itemOf = [](const Json& source) {
        Item item;
        item.tones_ = Tones(source);
        item.loopSeconds_ = NumberField(source, "loop", 0);
        return item;
    };
    for (const auto& [name, source] : document.GetObject()) {
        try {
            Event event;
            if (source.IsString()) {
                // Events are read in the order of the text, so a name can only refer to one
                // further up. The copy takes over group, reach and items.
                const Event* other = Find(source.GetString());
                if (!other) throw Error("there is no earlier event of its name");
                event = *other;
            } else if (source.IsObject() && source.HasMember("items")) {
                // Only an event with items reads a group; one with tones of its own stays in the
                // default group.
                event.group = TextField(source, "group", "Sfx");
                ForEachIn(source, "items", [&](const char* item, const Json& made) {
                    event.items.emplace(item, itemOf(made));
                });
            } else {
                event.items.emplace("", itemOf(source));
            }
            if (source.IsObject()) event.reach = NumberField(source, "reach", event.reach);
            // If a name occurs twice, emplace keeps the first event.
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
