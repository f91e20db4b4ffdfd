/*
 * Runs messages through the four error predicates and joins the names of those that agree, so a
 * message that fits none, or more than one, shows up in the comparison.
 */
#include "app/errors/error_texts.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(ErrorTexts, SayWhatToDo) {
    const auto kindsOf = [](std::string_view message) {
        std::string kinds;
        if (IsIgnoredError(message)) kinds += "ignored ";
        if (IsAppIntegrityError(message)) kinds += "damaged ";
        if (IsWriteError(message)) kinds += "write ";
        if (IsConnectionError(message)) kinds += "connection ";
        return kinds;
    };
    // Near misses stand beside the hits: "Cannot send to:" is a connection error, but with a small
    // c it is none.
    const std::pair<const char*, const char*> cases[] = {
        {"Stale touch detected on 3", "ignored "},
        {"Error: Stale touch detected", ""},
        {"audio: invalid seek position", "ignored "},
        {"Boot failed, CONFIG NOT LOADED", "damaged "},
        {"Failed to open file at path /saves", "write "},
        {"Cannot send to: relay", "connection "},
        {"cannot send to: relay", ""},
    };
    for (const auto& [message, kinds] : cases) EXPECT_EQ(kindsOf(message), kinds) << message;
}

}  // namespace
}  // namespace grindle
