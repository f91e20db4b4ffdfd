/*
 * Checks that FeedbackMail escapes address, subject and text, so that characters such as "?" and
 * "&" in them cannot add a receiver or a field to the link.
 */
#include "config/rules/links.h"

#include <gtest/gtest.h>

#include "support/record.h"

namespace grindle {
namespace {

TEST(Links, KeepTheFeedbackMailToItsReceiver) {
    const auto settings =
        With<FeedbackSettings>([](auto& feedback) { feedback.email = "help@example.com?cc=a@b"; });
    EXPECT_EQ(FeedbackMail(settings, "Hi there", "a&bcc=x"),
              "mailto:help@example.com%3Fcc%3Da%40b?subject=Hi%20there&body=a%26bcc%3Dx");
    EXPECT_EQ(FeedbackMail(FeedbackSettings(), "", ""), "mailto:?");
}

}  // namespace
}  // namespace grindle
