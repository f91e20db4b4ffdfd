#include "foundation/time/time_form.h"

#include <cstdio>
#include <ctime>

namespace grindle {
namespace {

constexpr const char* kRoundTrip = "%Y-%m-%dT%H:%M:%S.%N";

void Fill(std::string& form, std::string_view place, std::string_view digits) {
    const size_t at = form.find(place);
    if (at != std::string::npos) form.replace(at, place.size(), digits);
}

std::string ToText(std::string form, UtcTime time,
                   std::tm* (*split)(const std::time_t*, std::tm*)) {
    const auto second = std::chrono::floor<std::chrono::seconds>(time);
    char fraction[24];
    std::snprintf(fraction, sizeof fraction, "%07lld",
                  static_cast<long long>((time - second).count()));
    Fill(form, "%L", std::string_view(fraction, 3));
    Fill(form, "%N", std::string_view(fraction, 7));

    const std::time_t seconds = second.time_since_epoch().count();
    std::tm parts{};
    split(&seconds, &parts);
    char text[64];
    return std::string(text, std::strftime(text, sizeof text, form.c_str(), &parts));
}

}  // namespace

std::string UtcText(const char* form, UtcTime time) {
    return ToText(form, time, gmtime_r);
}

std::string LocalText(const char* form, UtcTime time) {
    return ToText(form, time, localtime_r);
}

std::string UtcRoundTripText(UtcTime time) {
    return UtcText(kRoundTrip, time) + "Z";
}

std::string LocalRoundTripText(UtcTime time) {
    const std::string distance = LocalText("%z", time);  // +0100
    return LocalText(kRoundTrip, time) + distance.substr(0, 3) + ":" + distance.substr(3);
}

}  // namespace grindle
