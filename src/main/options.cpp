#include "main/options.h"

#include <algorithm>
#include <charconv>
#include <string_view>
#include <system_error>
#include <variant>

#include "devtools/checks/screenshot_aspects.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

template <class T>
using Member = std::optional<T> Options::*;

struct Option {
    std::string_view name;
    std::string_view value;  // what it takes, for people
    std::variant<bool Options::*, Member<std::string>, Member<uint64_t>, Member<double>> member;
    std::string_view needs;  // another option, without which it means nothing
    std::string_view help;
};

constexpr Option kOptions[] = {
    {"--level", "ID", &Options::level, "", "play this level"},
    {"--quick", "", &Options::quick, "", "play the last level again, on this device"},
    {"--hero", "ID", &Options::hero, "", "with this hero"},
    {"--connect", "HOST:PORT", &Options::connect, "", "find a match through this service"},
    {"--tcp", "", &Options::tcp, "--connect", "play it over TCP instead of UDP"},
    {"--headless", "", &Options::headless, "", "play a match of bots without a window"},
    {"--account", "ID", &Options::account, "--headless",
     "who plays there, to come back to a match"},
    {"--list", "", &Options::list, "--headless", "name the levels instead"},
    {"--seed", "NUMBER", &Options::seed, "", "equal seeds give equal matches"},
    {"--sample", "", &Options::sample, "", "show what the engine can draw"},
    {"--screenshot", "FILE", &Options::screenshot, "", "write a PNG instead of opening a window"},
    {"--after", "SECONDS", &Options::after, "--screenshot", "that many seconds after the start"},
    {"--aspect", "W:H", &Options::aspect, "--screenshot", "in the form of another screen"},
    {"--scene", "NAME", &Options::scene, "", "look at \"characters\" or \"effects\""},
    {"--edit", "SCENE", &Options::edit, "", "change this scene of the game"},
    {"--fixture", "URL", &Options::fixture, "--headless",
     "run the tests that a service asks for, or the \"local\" ones"},
    {"--script", "FILE", &Options::script, "--headless",
     "log in, and press and write what it says"},
    {"--help", "", &Options::help, "", "print this"},
};

std::string Text(std::string_view a, std::string_view b, std::string_view c = "") {
    return std::string(a).append(b).append(c);
}

template <class Number>
Number ParseNumber(const Option& option, std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || !(number >= 0)) {
        throw UsageError(Text(option.name, " takes a number, not ") + std::string(text) + ".");
    }
    return number;
}

struct Setter {
    Options& options;
    const Option& option;
    std::string_view value;

    void operator()(bool Options::*member) const { options.*member = true; }
    void operator()(Member<std::string> member) const { options.*member = value; }
    template <class Number>
    void operator()(Member<Number> member) const {
        options.*member = ParseNumber<Number>(option, value);
    }
};

}  // namespace

Options ParseOptions(std::span<const char* const> words) {
    Options options;
    const auto given = [&](std::string_view name) { return Contains(words, name); };
    for (size_t i = 0; i < words.size(); ++i) {
        const std::string_view word = words[i];
        const Option* option = std::find_if(std::begin(kOptions), std::end(kOptions),
                                            [&](const Option& o) { return o.name == word; });
        if (option == std::end(kOptions)) {
            throw UsageError(Text("There is no option ", word, "; --help lists them all."));
        }
        if (!option->needs.empty() && !given(option->needs)) {
            throw UsageError(Text(word, " only works together with ", option->needs) + ".");
        }
        std::string_view value;
        if (!option->value.empty()) {
            if (i + 1 == words.size()) {
                throw UsageError(Text(word, " needs a value: ", option->value) + ".");
            }
            value = words[++i];
        }
        std::visit(Setter{options, *option, value}, option->member);
    }
    return options;
}

glm::ivec2 Options::PictureSize() const {
    constexpr int kShortSide = 720;
    if (const auto* found = FindScreenshotAspect(aspect.value_or("16:9"))) {
        return found->Size(kShortSide);
    }
    std::string known;
    for (const ScreenshotAspect& each : ScreenshotAspects()) known += " " + each.Name();
    throw UsageError("No screen is " + *aspect + ". Choose one of" + known + ".");
}

std::string DescribeOptions() {
    std::string text = "Starts the game. Options:\n";
    for (const Option& option : kOptions) {
        std::string line = Text("  ", option.name, " ").append(option.value);
        line.resize(26, ' ');
        text.append(line).append(option.help);
        if (!option.needs.empty()) text.append(" (with ").append(option.needs).append(")");
        text.append("\n");
    }
    return text;
}

}  // namespace grindle
