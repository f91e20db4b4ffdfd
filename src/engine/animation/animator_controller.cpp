/*
 * Turns the JSON text of an animator into lists that refer to each other by index or pointer
 * instead of by name. The constructor reads parameters, then clips, then layers, since layers look
 * up names in the other two. The list of bones grows along with the clips, and its order is the
 * order of every pose made for this controller. A name that cannot be found throws an Error out of
 * the constructor, so no half-read controller is left behind.
 */
#include "engine/animation/animator_controller.h"

#include <algorithm>
#include <charconv>

#include "engine/content/json_fields.h"
#include "engine/prototypes/authored_value.h"

namespace grindle {

namespace {

using Controller = AnimatorController;

// For a text of nothing but spaces, begin is the size and the count wraps round to a huge number,
// which substr cuts down to the nothing that is left.
std::string_view Trimmed(std::string_view text) {
    const size_t begin = std::min(text.find_first_not_of(' '), text.size());
    return text.substr(begin, text.find_last_not_of(' ') + 1 - begin);
}

// The place in a list of what has this name; an Error when nothing has.
template <class Named>
size_t IndexOf(const std::vector<Named>& all, std::string_view name, const char* kind) {
    const auto found =
        std::find_if(all.begin(), all.end(), [&](const Named& one) { return one.name == name; });
    // With duplicate names the first one is found.
    if (found != all.end()) return static_cast<size_t>(found - all.begin());
    throw Error("there is no " + std::string(kind) + " " + std::string(name));
}

// The kind follows from the JSON type of the initial value: false makes a Bool, 0 an Int, 0.0 a
// Float, and a string, whatever it says, a Trigger that starts unset at 0.
Controller::Parameter ReadParameter(const char* name, const Json& initial) {
    using Kind = Controller::ParameterKind;
    Controller::Parameter parameter{name, NameHash(name), Kind::Float, 0};
    if (initial.IsBool()) {
        parameter.kind = Kind::Bool;
        parameter.initial = initial.GetBool();
    } else if (initial.IsString()) {
        parameter.kind = Kind::Trigger;
    } else if (initial.IsNumber()) {
        parameter.kind = initial.IsInt() ? Kind::Int : Kind::Float;
        parameter.initial = initial.GetFloat();
    } else {
        throw Error("the parameter " + parameter.name + " has no kind");
    }
    return parameter;
}

// Keys keep the order of the text and are not sorted here, so the text has to list them by rising
// time for the search in ValueAt.
std::vector<AnimationClip::Key> ReadKeys(const Json& track, const char* name) {
    std::vector<AnimationClip::Key> keys;
    ForEachIn(track, name, [&](const Json& key) {
        if (!key.IsArray() || key.Size() != 4) throw Error("a key is a time and three numbers");
        for (const Json& number : key.GetArray()) {
            if (!number.IsNumber()) throw Error("a key is a time and three numbers");
        }
        keys.push_back(
            {key[0].GetFloat(), {key[1].GetFloat(), key[2].GetFloat(), key[3].GetFloat()}});
    });
    return keys;
}

AnimationClip ReadClip(const char* name, const Json& source, std::vector<std::string>& bones) {
    AnimationClip clip{.name = name,
                       .length = NumberField(source, "length", 1),
                       .loops = BoolField(source, "loop", false),
                       .linear = BoolField(source, "linear", false)};
    ForEachIn(source, "bones", [&](const char* bone, const Json& track) {
        // All clips share one list of bones, in order of first appearance. If one clip names hip
        // and leg and the next leg and arm, the list is hip, leg, arm, and the second clip's
        // tracks get the indices 1 and 2.
        const size_t index = std::find(bones.begin(), bones.end(), bone) - bones.begin();
        if (index == bones.size()) bones.push_back(bone);
        clip.tracks.push_back(
            {index, ReadKeys(track, "move"), ReadKeys(track, "turn"), ReadKeys(track, "scale")});
    });
    return clip;
}

// Conditions as texts: "isDead", "!isDead", "speed > 0.5", "speed < 0.5", "combo = 2"
Controller::Condition ReadCondition(std::string_view text,
                                    const std::vector<Controller::Parameter>& parameters) {
    using Test = Controller::Condition::Test;
    const size_t sign = text.find_first_of("<>=");
    if (sign == std::string_view::npos) {
        const bool negated = text.starts_with('!');
        text.remove_prefix(negated);
        // A bare name tests for "not 0" and a negated one for "equal to 0", which suits flags and
        // triggers alike, as both are kept as 0 or 1.
        return {IndexOf(parameters, text, "parameter"), negated ? Test::Equal : Test::Unequal, 0};
    }
    const std::string_view number = Trimmed(text.substr(sign + 1));
    float value = 0;
    const auto read = std::from_chars(number.data(), number.data() + number.size(), value);
    // The number must use up the whole text: "0.5x" stops early and is refused, as is an empty
    // text after the sign.
    if (read.ec != std::errc() || read.ptr != number.data() + number.size()) {
        throw Error("'" + std::string(text) + "' compares with no number");
    }
    const Test test = text[sign] == '>'   ? Test::Above
                      : text[sign] == '<' ? Test::Below
                                          : Test::Equal;
    return {IndexOf(parameters, Trimmed(text.substr(0, sign)), "parameter"), test, value};
}

// The states of the layer must all be in the list by now, as a way stores the index of its target.
std::vector<Controller::Way> ReadWays(const Json& source, const char* name,
                                      const Controller& controller,
                                      const std::vector<Controller::State>& states) {
    std::vector<Controller::Way> ways;
    ForEachIn(source, name, [&](const Json& json) {
        Controller::Way way{.state = IndexOf(states, TextField(json, "state", ""), "state")};
        way.after = NumberField(json, "after", way.after);
        way.fade = NumberField(json, "fade", way.fade);
        const std::string when = TextField(json, "when", "");
        // "onHit, !isDead" is read in two rounds: the first takes "onHit" and leaves " !isDead",
        // the second finds no comma and takes the rest. The views point into when, which must stay
        // unchanged during the loop.
        for (std::string_view rest = when; !Trimmed(rest).empty();) {
            const size_t comma = std::min(rest.find(','), rest.size());
            way.when.push_back(
                ReadCondition(Trimmed(rest.substr(0, comma)), controller.parameters));
            // After the last condition there is no comma to skip, and removing more than is left
            // would be undefined.
            rest.remove_prefix(std::min(comma + 1, rest.size()));
        }
        // Such a way would hold at once, so its state would be left as soon as it was entered.
        if (way.when.empty() && way.after <= 0) throw Error("a way has neither when nor after");
        ways.push_back(std::move(way));
    });
    return ways;
}

Controller::State ReadState(const char* name, const Json& source, const Controller& controller) {
    Controller::State state{name, NameHash(name), nullptr, 1, -1, {}};
    const std::string clip = TextField(source, "clip", "");
    // Points into the controller's own list, so the clips must be complete before any layer is
    // read, and the list must not grow afterwards.
    if (!clip.empty()) state.clip = &controller.clips[IndexOf(controller.clips, clip, "clip")];
    const Json* speed = FindField(source, "speed");
    // A text names the parameter that gives the speed at run time; a number is a fixed speed, 1 by
    // default.
    if (speed && speed->IsString()) {
        state.speedParameter =
            static_cast<int>(IndexOf(controller.parameters, speed->GetString(), "parameter"));
    } else {
        state.speed = NumberField(source, "speed", 1);
    }
    return state;
}

Controller::Layer ReadLayer(const Json& source, const Controller& controller) {
    Controller::Layer layer;
    ForEachIn(source, "states", [&](const char* name, const Json& state) {
        layer.states.push_back(ReadState(name, state, controller));
    });
    // The ways need a second pass because they may lead to states further down: "Stand" can name
    // "Run" before "Run" was read. The index matches only because both passes visit the states in
    // the same order.
    size_t index = 0;
    ForEachIn(source, "states", [&](const char*, const Json& state) {
        layer.states[index++].ways = ReadWays(state, "to", controller, layer.states);
    });
    layer.fromAny = ReadWays(source, "any", controller, layer.states);
    layer.start = IndexOf(layer.states, TextField(source, "start", ""), "state");
    return layer;
}

}  // namespace

AnimatorController::AnimatorController(std::string_view json) {
    const rapidjson::Document document = ParseJson(json);
    ForEachIn(document, "parameters", [&](const char* name, const Json& initial) {
        parameters.push_back(ReadParameter(name, initial));
    });
    ForEachIn(document, "clips", [&](const char* name, const Json& clip) {
        clips.push_back(ReadClip(name, clip, bones));
    });
    ForEachIn(document, "layers",
              [&](const Json& layer) { layers.push_back(ReadLayer(layer, *this)); });
}

// The clip belongs to the controller, so the pointer is valid no longer than that.
const AnimationClip* AnimatorController::FindClip(std::string_view name) const {
    const auto found = std::find_if(clips.begin(), clips.end(),
                                    [&](const AnimationClip& clip) { return clip.name == name; });
    return found == clips.end() ? nullptr : &*found;
}

// Parses the text into a new controller at each call; animators share one by copying the pointer.
void ReadValue(const AuthoredValue& from, std::shared_ptr<const AnimatorController>& to) {
    to = std::make_shared<AnimatorController>(from.AsResource("animations/"));
}

}  // namespace grindle
