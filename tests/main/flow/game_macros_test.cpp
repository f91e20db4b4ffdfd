/*
 * Checks how lists of macros are run and how addresses are filled in. A list goes through a
 * MacrosRunner in a running game, with a handler that writes down what it was given, so the order
 * of the lines and the effect of a wait can be read from one string. Addresses need no game: their
 * lines are split at the colons and handed to GameMacros::AddressOf.
 */
#include "main/flow/game_macros.h"

#include <gtest/gtest.h>

#include "engine/services/device.h"
#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// Each line of a macro is played in its turn; one that waits holds up the rest, and an unknown one
// ends it.
TEST(GameMacros, PlayTheListsOfTheServices) {
    CapturedLog log;
    Home home;
    ASSERT_TRUE(home.Wait<MainMenu>());
    Container& session = *home.scopes.Session();
    auto& runner = session.Get<MacrosRunner>();
    std::string said;
    runner.Register("Say", [&said](MacrosRunner::Arguments words) -> Routine {
        // The inner lambda captures nothing and gets everything as parameters. A coroutine keeps
        // its parameters in its own frame, whereas captures belong to the lambda and could be gone
        // when the routine resumes.
        return [](std::string& all, MacrosRunner::Arguments given) -> Routine {
            for (const std::string& word : given) all += word + ";";
            co_return;
        }(said, std::move(words));
    });
    // Something for CloseAllDialogs to close.
    session.Get<RootUI>().ShowDialog("a", "b", "c");

    // The empty line is passed over, blanks around words are dropped, and upper or lower case does
    // not matter in names. "sAy::" has two empty arguments and adds ";;".
    const TaskletPtr list = runner.Execute(
        {"", "say:one: two", "CloseAllDialogs ", "wait:0.5", "sAy::", "dialog:heroes:x"});
    // The lines before the wait have run within Execute itself, without a frame.
    EXPECT_EQ(said, "one; two;");
    home.Run(0.3);
    EXPECT_FALSE(session.Get<RootUI>().Dialogs().HasDialog());
    EXPECT_EQ(said, "one; two;");
    // Now 0.7 seconds have passed, more than the 0.5 of the wait, so the rest of the list has been
    // played.
    home.Run(0.4);
    EXPECT_EQ(said, "one; two;;;");
    EXPECT_TRUE(list->Finished());
    EXPECT_EQ(log.Take().find("22 "), std::string::npos);

    // A dialog that leads nowhere does not stop the list, as the message about "jump" shows. The
    // unknown name does, so nothing more is said.
    runner.Execute({"dialog:nowhere", "jump", "say:more"});
    EXPECT_EQ(said, "one; two;;;");
    EXPECT_NE(log.Take().find("Failed to find macro handle for jump"), std::string::npos);

    // So many lines that all finish at once must be worked through in a loop; if each started the
    // next from within itself, the stack would run out.
    const std::vector<std::string> many(100'000, "say");
    EXPECT_TRUE(runner.Execute(many)->Finished());
}

TEST(GameMacros, FillAddressesInSafely) {
    const Replacements player{{"name", "Ann B"}, {"env", "evil.example/"}};
    // Values are encoded as they are put in: the blank in the name becomes %20, and the slash in
    // env becomes %2F, so it begins no path. Without a question mark the placeholder stays as it
    // is.
    const std::pair<const char*, const char*> cases[] = {
        {"https://example.org/p?n=[name] a&x", "https://example.org/p?n=Ann%20B%20a&x"},
        {" https://[env].example.org/?a=1 ", "https://evil.example%2F.example.org/?a=1"},
        {"https://example.org/[name]", "https://example.org/[name]"},
        {"https://example.org/?", "https://example.org/?"},
        {"", ""},
    };
    for (const auto& [line, address] : cases) {
        MacrosRunner::Arguments arguments;
        std::istringstream parts(line);
        for (std::string part; std::getline(parts, part, ':');) arguments.push_back(part);
        EXPECT_EQ(GameMacros::AddressOf(arguments, player), address);
    }
}

}  // namespace
}  // namespace grindle
