/*
 * Follows a log call from its arguments to its output. LogValue turns a value into text, and
 * Logger joins the texts with spaces and gives the message, its secrets hidden, to the sinks set
 * with Init. A recording sink shows what arrives there, and the captured standard streams show
 * what ConsoleLogger writes.
 */
#include "foundation/logging/logger.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "support/captured_log.h"

namespace grindle {
namespace {

struct Names {
    std::string_view NameOf(int value) const { return value == 1 ? "Cone" : ""; }
};
enum class Aim { Unknown, Cone };
// Found through the enum's own namespace when a LogValue is made from an Aim. A value whose name
// is empty is shown as its number, so Unknown becomes "0".
Names TypeOf(Aim) {
    return {};
}
struct Place {
    std::string ToString() const { return "(1, 2)"; }
};

TEST(Logger, JoinsWhatItIsGiven) {
    // A null in a char pointer, which takes another path than the literal nullptr but must give an
    // empty text too.
    const char* nothing = nullptr;
    const char* text = "text";
    const std::pair<LogValue, const char*> cases[] = {
        {"a", "a"},          {nullptr, ""},
        {nothing, ""},       {text, "text"},
        {'c', "c"},          {true, "True"},
        {-3, "-3"},          {UINT64_MAX, "18446744073709551615"},
        {0.1f, "0.1"},       {-0.5, "-0.5"},
        {Aim::Cone, "Cone"}, {Aim::Unknown, "0"},
        {Place(), "(1, 2)"}, {std::runtime_error("lost"), "lost"},
    };
    for (const auto& [value, form] : cases) EXPECT_EQ(value.ToString(), form);

    const LogValue values[] = {"a", nullptr, 3};
    // The null adds no text but keeps its place, hence two spaces.
    EXPECT_EQ(Logger::GetStringOf(values), "a  3");
    EXPECT_EQ(Logger::GetStringOf({}), "");
}

TEST(Logger, NumbersFailuresByTheirText) {
    EXPECT_EQ(Logger::CreateErrorHash({}), 900000000);
    // The letters are hashed in base 31: 97 * 961 + 98 * 31 + 99 = 96354, added to 900000000. Up
    // to ten letters the number begins with 9000; with eleven it no longer does.
    EXPECT_EQ(Logger::CreateErrorHash("abc"), 900096354);
    EXPECT_EQ(Logger::CreateErrorHash("abcdefghij"), 900017659);
    EXPECT_EQ(Logger::CreateErrorHash("abcdefghijk"), 965989158);
    // These are ten letters, though more bytes.
    EXPECT_EQ(
        Logger::CreateErrorHash("\u00e9\u00e9\u00e9\u00e9\u00e9\u00e9\u00e9\u00e9\u00e9\u00e9") /
            100000,
        9000);
}

struct Keeper : Loggable {
    void Log(const LogMessage& message) override {
        // A missing channel shows as "-" and a missing code as -1, so the empty channel given to
        // DebugCh can be told from none.
        text += std::string(NameOf(message.level)) + "/" +
                std::string(message.channel.value_or("-")) + "/" +
                std::to_string(message.errorCode.value_or(-1)) + "/" +
                Logger::GetStringOf(message.values) + "\n";
    }
    std::string text;
};

TEST(Logger, GivesEverySinkEveryCallWithoutSecrets) {
    const auto first = std::make_shared<Keeper>();
    const auto second = std::make_shared<Keeper>();
    Logger::Init({first, second});
    Logger::Log();
    Logger::Info("a", 1);
    Logger::Warn("b");
    Logger::Error(7, "c");
    Logger::LogCh("World", "d");
    Logger::DebugCh("", "e");
    Logger::InfoCh("x", "f");
    Logger::WarnCh("x", "ticket", std::string("1234"));
    Logger::ErrorCh("x", 8, "g");
    // Init replaces the sinks of the whole process, so the usual one is put back for later tests.
    Logger::Init({CapturedLog::Usual});

    EXPECT_EQ(first->text,
              "Log/-/-1/\nInfo/-/-1/a 1\nWarn/-/-1/b\nError/-/7/c\nLog/World/-1/d\nDebug//-1/e\n"
              "Info/x/-1/f\nWarn/x/-1/ticket ***\nError/x/8/g\n");
    EXPECT_EQ(second->text, first->text);
}

TEST(ConsoleLogger, WritesALineToTheStreamOfItsLevel) {
    const LogValue values[] = {"a", 1};
    const auto output = [&](const LogMessage& message) {
        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        ConsoleLogger().Log(message);
        const std::string out = testing::internal::GetCapturedStdout();
        const std::string err = testing::internal::GetCapturedStderr();
        // The line begins with a time of twelve characters, which differs from run to run and is
        // cut off.
        constexpr size_t kTime = 12;
        return out.empty() ? "err" + err.substr(kTime) : "out" + out.substr(kTime);
    };
    EXPECT_EQ(output({LogLevel::Log, {}, {}, values}), "out L\t\ta 1\n");
    EXPECT_EQ(output({LogLevel::Debug, "World", {}, values}), "out D\tWORLD\ta 1\n");
    EXPECT_EQ(output({LogLevel::Warn, "World", {}, {}}), "err W\tWORLD\t\n");
    const std::string error = output({LogLevel::Error, {}, 5, values});
    // An error goes on with "  at " lines below the message. They depend on the build, so only
    // their beginning is compared.
    EXPECT_TRUE(error.starts_with("err E\t\ta 1\n  at "));
}

}  // namespace
}  // namespace grindle
