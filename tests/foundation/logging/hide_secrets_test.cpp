/*
 * Checks that secrets turn into *** before a message is shown, whether the telling word and its
 * value share one text or the value is the next one logged.
 */
#include "foundation/logging/hide_secrets.h"

#include <gtest/gtest.h>

#include "foundation/logging/logger.h"

namespace grindle {
namespace {

std::string Shown(std::vector<LogValue> message) {
    // HideSecrets returns nothing if there is nothing to hide, and then the message itself is
    // shown.
    return Logger::GetStringOf(HideSecrets(message).value_or(message));
}

TEST(HideSecrets, InsideATextByTheWordBefore) {
    // A null means that the text stays as it is. The word must end the name: deviceToken counts,
    // tokenId and tickets do not. A quoted value runs past escaped quotes, and to the end of the
    // text if it is never closed.
    const std::pair<const char*, const char*> cases[] = {
        {"GET /room?ticket=ab%20c&id=3", "GET /room?ticket=***&id=3"},
        {R"({"authTicket":"a\"b","password" : "", "n":1})",
         R"({"authTicket":"***","password" : "", "n":1})"},
        {R"({"body":"{\"ruvel\":\"abc\",\"n\":1}"})", R"({"body":"{\"ruvel\":\"***\",\"n\":1}"})"},
        {R"({"authPayload":"qrs=","lastPayload":"tuv="})",
         R"({"authPayload":"***","lastPayload":"***"})"},
        {"Password: hunter2, token='x y'", "Password: ***, token='***'"},
        {"deviceToken=a Token=b", "deviceToken=*** Token=***"},
        {"tokenId: 7, tickets: 3, at LockToken::Release()", nullptr},
        {"token:", nullptr},
        {"password=\"cut off", "password=\"***"},
        {"password=\"cut off\\", "password=\"***"},
    };
    for (const auto& [text, shown] : cases) {
        EXPECT_EQ(Shown({std::string(text)}), shown ? shown : text);
    }
}

TEST(HideSecrets, InTheValueAfterTheWord) {
    const std::string value = "abc";
    // Only the value right after the word is hidden, not the same value further on.
    EXPECT_EQ(Shown({"Got", "ticket", value, "for", value}), "Got ticket *** for abc");
    EXPECT_EQ(Shown({"login token=", value}), "login token= ***");
    EXPECT_EQ(Shown({"The ticket", "is gone"}), "The ticket is gone");
    EXPECT_EQ(Shown({"Released token", 5, value}), "Released token 5 abc");
}

}  // namespace
}  // namespace grindle
