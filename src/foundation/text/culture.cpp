#include "foundation/text/culture.h"

#include <atomic>

namespace grindle {
namespace {

constexpr std::string_view kHardSpace = "\u00A0";
constexpr std::string_view kMinus = "\u2212";

struct Languages {
    std::string_view codes;
    Culture culture;
};
constexpr Languages kLanguages[] = {
    {"en he ja ko th zh", {",", ".", "-"}},
    {"ca da de el es id is it nl pt ro sr tr vi", {".", ",", "-"}},
    {"eu fo hr sl", {".", ",", kMinus}},
    {"af be bg cs fr hu lv pl ru sk uk", {kHardSpace, ",", "-"}},
    {"et fi lt nb nn no sv", {kHardSpace, ",", kMinus}},
};

std::atomic<const Culture*> current{&kLanguages[0].culture};

}  // namespace

const Culture* FindCulture(std::string_view name) {
    const std::string_view language = name.substr(0, name.find_first_of("-_"));
    if (language.size() != 2) return nullptr;
    for (const Languages& languages : kLanguages) {
        if (languages.codes.find(language) != std::string_view::npos) return &languages.culture;
    }
    return nullptr;
}

const Culture& CurrentCulture() {
    return *current.load(std::memory_order_relaxed);
}

void SetCulture(const Culture& culture) {
    current.store(&culture, std::memory_order_relaxed);
}

}  // namespace grindle
