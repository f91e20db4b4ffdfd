#include "app/language/locale_key_map.h"

#include "engine/services/device_facts.h"

namespace grindle {
namespace {

constexpr std::string_view kCodes =
    "af ar be bg ca cs da de el en es et eu fi fo fr he hr hu id is it ja ko lt lv nl no pl pt ro "
    "ru sk sl sv th tr uk vi zh";

std::string_view CodeOf(std::string_view language) {
    if (language == "nb" || language == "nn") return "no";
    if (language == "sr" || language == "bs") return "hr";
    const bool isKnown = language.size() == 2 && kCodes.find(language) != kCodes.npos;
    return isKnown ? language : std::string_view();
}

}  // namespace

std::string GetSystemIso6391Key(const DeviceFacts& device, std::string_view fallback) {
    const std::string_view code = CodeOf(device.language);
    if (code.empty()) return std::string(fallback);
    if (code != "zh") return std::string(code);
    const auto isIn = [&](const char* region) {
        return device.region.find(region) != std::string::npos;
    };
    return isIn("HK") ? "zh-hk" : isIn("CN") ? "zh-cn" : "zh-tw";
}

}  // namespace grindle
