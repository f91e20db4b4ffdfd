/*
 * Finds the separators for a language or region and keeps the culture in use for the whole
 * process. The tables are constant, so a pointer from FindCulture stays valid and can be shared
 * between threads.
 */
#include "foundation/text/culture.h"

#include <algorithm>
#include <atomic>
#include <span>

namespace grindle {
namespace {

// These take several bytes in UTF-8, which is why separators are strings and not single
// characters.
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

// Regions where people write numbers otherwise than most who speak their language.
constexpr Languages kRegions[] = {
    {"de-CH de-LI it-CH", {"\u2019", ".", "-"}},
    {"es-CU es-DO es-GT es-HN es-MX es-NI es-PA es-PE es-PR es-SV es-US", {",", ".", "-"}},
    {"pt-PT", {kHardSpace, ",", "-"}},
};

const Culture* FindIn(std::span<const Languages> table, std::string_view code) {
    const auto found = std::ranges::find_if(table, [&](const Languages& languages) {
        // Searches within the list, so the code has to be complete; a part of one would match as
        // well.
        return languages.codes.find(code) != std::string_view::npos;
    });
    return found == table.end() ? nullptr : &found->culture;
}

// Relaxed order is enough, as the culture behind the pointer is constant.
std::atomic<const Culture*> current{&kLanguages[0].culture};

}  // namespace

const Culture* FindCulture(std::string_view name) {
    const std::string_view language = name.substr(0, name.find_first_of("-_"));
    if (language.size() != 2) return nullptr;
    const Culture* regional = name.size() == 5 ? FindIn(kRegions, name) : nullptr;
    // "de-CH" has a row of its own, while "de-AT" falls back to "de".
    return regional ? regional : FindIn(kLanguages, language);
}

const Culture& CurrentCulture() {
    return *current.load(std::memory_order_relaxed);
}

void SetCulture(const Culture& culture) {
    // Keeps the address alone, so the culture must outlive its use.
    current.store(&culture, std::memory_order_relaxed);
}

}  // namespace grindle
