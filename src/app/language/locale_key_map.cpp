/*
 * Maps the language code of the device to a row of a fixed table, from which one function takes
 * the code and the other the English name. Related codes are folded into one row first, so both
 * functions agree on the language. Only Chinese needs the region as well.
 */
#include "app/language/locale_key_map.h"

#include <algorithm>
#include <iterator>

#include "engine/services/device_facts.h"

namespace grindle {
namespace {

struct Language {
    std::string_view code;
    std::string_view name;
};

// The search goes through the rows one by one, so their order does not matter. Codes that are
// folded into another, such as "nb" or "sr", need no row of their own.
constexpr Language kLanguages[] = {
    {"af", "Afrikaans"},  {"ar", "Arabic"},        {"be", "Belarusian"}, {"bg", "Bulgarian"},
    {"ca", "Catalan"},    {"cs", "Czech"},         {"da", "Danish"},     {"de", "German"},
    {"el", "Greek"},      {"en", "English"},       {"es", "Spanish"},    {"et", "Estonian"},
    {"eu", "Basque"},     {"fi", "Finnish"},       {"fo", "Faroese"},    {"fr", "French"},
    {"he", "Hebrew"},     {"hr", "SerboCroatian"}, {"hu", "Hungarian"},  {"id", "Indonesian"},
    {"is", "Icelandic"},  {"it", "Italian"},       {"ja", "Japanese"},   {"ko", "Korean"},
    {"lt", "Lithuanian"}, {"lv", "Latvian"},       {"nl", "Dutch"},      {"no", "Norwegian"},
    {"pl", "Polish"},     {"pt", "Portuguese"},    {"ro", "Romanian"},   {"ru", "Russian"},
    {"sk", "Slovak"},     {"sl", "Slovenian"},     {"sv", "Swedish"},    {"th", "Thai"},
    {"tr", "Turkish"},    {"uk", "Ukrainian"},     {"vi", "Vietnamese"}, {"zh", "Chinese"},
};

// A language of the device; it has no code and no name when the services do not know it.
Language LanguageOf(std::string_view code) {
    // Both written forms of Norwegian share the row "no"; without this they would count as
    // unknown.
    if (code == "nb" || code == "nn") code = "no";
    if (code == "sr" || code == "bs") code = "hr";
    const auto* known = std::ranges::find(kLanguages, code, &Language::code);
    return known == std::end(kLanguages) ? Language() : *known;
}

}  // namespace

std::string GetSystemIso6391Key(const DeviceFacts& device, std::string_view fallback) {
    // The comparison is exact, so the device's language has to be a bare code in small letters:
    // "de" is found, "de-CH" is not.
    const std::string_view code = LanguageOf(device.language).code;
    if (code.empty()) return std::string(fallback);
    if (code != "zh") return std::string(code);
    const auto isIn = [&](const char* region) {
        return device.region.find(region) != std::string::npos;
    };
    // The letters may stand anywhere in the region, and "HK" is asked for first. Any other region,
    // even an empty one, gives "zh-tw".
    return isIn("HK") ? "zh-hk" : isIn("CN") ? "zh-cn" : "zh-tw";
}

std::string GetSystemLanguage(const DeviceFacts& device) {
    const std::string_view name = LanguageOf(device.language).name;
    return std::string(name.empty() ? "Unknown" : name);
}

}  // namespace grindle
