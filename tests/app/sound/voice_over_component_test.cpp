/*
 * Checks how VoiceOverComponent settles a conflict between the line being said and a new one, by
 * the priorities and strategies in the config. Each case gives a fresh Speaker a row of words: a
 * word posts that line, "..." lets time pass. The audio observer notes the item of each SetSwitch,
 * so the result names the lines that were begun, in their order.
 */
#include "app/sound/voice_over_component.h"

#include <gtest/gtest.h>

#include "app/config/config.h"
#include "config/gameplay/enums.h"
#include "config/gameplay/visuals.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "support/memory_resources.h"

namespace grindle {
namespace {

using Strategy = SoundConflictStrategy;

// One hero, and the lines that he is asked to say.
struct Speaker {
    Speaker() {
        engine.audio.SetBook(SoundBook(R"({"vo-pip": {"items": {
            "*": {"tones": [{"notes": "C4", "length": 1}]}}}})"));
        const auto rules = std::make_shared<GameConfig>();
        // The strategies are those of the new line: "again" waits behind "hello" by its own
        // QueueNew, although "hello" has DontPlayNew. The higher one applies when the new line
        // outranks the old.
        const auto add = [&](const char* id, int priority, Strategy same, Strategy higher,
                             const char* replacement = "") {
            SoundEvent& line = *rules->soundEvents.emplace_back(SoundEvent());
            line.id = id;
            line.priority = priority;
            line.onSamePriority = same;
            line.onHigherPriority = higher;
            line.interruptionReplacement = replacement;
        };
        add("hello", 1, Strategy::DontPlayNew, Strategy::StopOld);
        add("again", 1, Strategy::QueueNew, Strategy::StopOld);
        add("help", 2, Strategy::StopOld, Strategy::StopOld, "no-help");
        add("hey", 3, Strategy::StopOld, Strategy::OnlyAsInterruption);
        config.Game.Set(rules);
        engine.audio.observer = [this](const AudioPost& post) {
            if (post.action == AudioAction::SetSwitch) said += std::string(post.item) + " ";
        };
        scope.BindInstance(config.Game);
        voice.SwitchEventName = "vo-pip";
        // Comes after the binding of config.Game, as injection takes its services from this scope.
        scope.Inject(static_cast<Component&>(voice));
    }
    void Say(const std::string& lines) {
        std::istringstream words(lines);
        for (std::string word; words >> word;) {
            if (word == "...") {
                // 100 frames of 0.03 make 3 seconds, enough for a line and the one waiting behind
                // it to end.
                for (int i = 0; i < 100; ++i) engine.RunFrame(0.03);
            } else {
                voice.PostVoiceEvent(word);
            }
        }
    }

    MemoryResources resources;
    Config config{resources};
    Engine engine;
    Container scope;
    VoiceOverComponent& voice = engine.Create("pip").Add<VoiceOverComponent>();
    std::string said;
};

TEST(VoiceOver, OneVoiceSaysOneLineAtATime) {
    // In the third case "again" waits behind "hello"; then "help", with priority 2 over 1, stops
    // the old line, and because it interrupts it is said as "no-help". On silence it keeps its own
    // name. "hey" is dropped on silence, which is why only the second one is heard after "hello".
    // A line without rules, such as "unknown", is said all the same.
    const std::pair<const char*, const char*> cases[] = {
        {"hello hello", "hello "},                   // the first one goes on
        {"hello again ...", "hello again "},         // waits
        {"hello again help ...", "hello no-help "},  // who waits is forgotten, too
        {"help hello", "help "},
        {"help ... hello", "help hello "},
        {"hey hello hey", "hello hey "},  // only ever cuts in
        {"hello ... hey", "hello "},
        {"hello unknown", "hello unknown "},
    };
    for (const auto& [lines, said] : cases) {
        Speaker speaker;
        speaker.Say(lines);
        EXPECT_EQ(speaker.said, said) << lines;
    }
}

}  // namespace
}  // namespace grindle
