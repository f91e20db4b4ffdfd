// What the console is made of, without a picture.
#include <gtest/gtest.h>

#include "devtools/console/log_view.h"
#include "devtools/console/wendle_c_email.h"
#include "devtools/console/wendle_c_inspector.h"
#include "devtools/console/wendle_custom_menu.h"
#include "devtools/menus/feature_flags_ui.h"
#include "devtools/menus/performance_monitor.h"
#include "devtools/menus/room_traffic_stats.h"
#include "engine/frame/engine.h"
#include "engine/ui/controls/text_field.h"
#include "foundation/logging/wendle_logger.h"

namespace grindle {
namespace {

using Links = std::vector<std::string>;

// Paths are split at slashes into folders and links. A click goes by position in the current list:
// it returns the action of a link, or opens a folder and returns nothing.
TEST(WendleCustomMenu, GrowsAndShrinksByPaths) {
    WendleCustomMenu menu;
    std::string ran;
    const auto say = [&](const char* word) { return [&ran, word] { ran += word; }; };
    menu.Add("dev / Set Email", say("a"));
    // Spaces around the slash are dropped, so this is the same path as before and its action
    // replaces the first one. That is why "b" is run below.
    menu.Add("dev/Set Email", say("b"));
    menu.Add("Restart", say("c"));
    // An empty path adds no entry.
    menu.Add("", say("d"));
    EXPECT_EQ(menu.GetCurrentMenuLink(), (Links{"dev /", "Restart"}));
    EXPECT_FALSE(menu.OnCurrentLinkClicked(0));
    EXPECT_EQ(menu.GetCurrentMenuLink(), (Links{"<", "Set Email"}));
    // Inside a folder position 0 is the way back, so the links begin at 1.
    menu.OnCurrentLinkClicked(1)();
    EXPECT_EQ(ran, "b");
    menu.OnCurrentLinkClicked(9);  // any other place leads back
    EXPECT_EQ(menu.GetCurrentMenuLink(), (Links{"dev /", "Restart"}));
    // A name is either a link or a folder. The link "Restart" gives way to the folder, as the list
    // of paths shows.
    menu.Add("Restart/Now", say("e"));
    EXPECT_EQ(menu.Paths(), (Links{"dev/Set Email", "Restart/Now"}));
    menu.OnCurrentLinkClicked(1);
    menu.Add("Restart", say("f"));  // the folder that is open is none any more
    EXPECT_EQ(menu.GetCurrentMenuLink(), (Links{"dev /", "Restart"}));
    // A folder goes with its last link.
    menu.Remove("dev/Set Email");
    EXPECT_EQ(menu.GetCurrentMenuLink(), Links{"Restart"});
}

// Drives a LogView over a real logger. Each line is ten pixels high and the view a hundred, so
// scroll distances translate directly into numbers of lines.
class LogViewTest : public testing::Test {
  protected:
    void Log(const std::string& text) {
        const LogValue pieces[] = {text};
        store.Log({LogLevel::Info, {}, {}, pieces});
    }
    // Runs frames with lines of ten pixels, of which ten are seen.
    void Frame(int count = 1) {
        for (int i = 0; i < count; ++i) {
            // The callback stands in for measuring text and counts its calls, which shows how many
            // lines the view looks at.
            view.Update(store, filter, 100, [&](const ConsoleLog&) { return ++measured, 10.0f; });
        }
    }
    // Seen begins at the newest visible line, not at the top of the picture.
    std::string Newest() const { return view.Seen().empty() ? "" : view.Seen()[0].log->message; }

    WendleLogger store{5000};
    LogFilter filter;
    LogView view;
    int measured = 0;
};

TEST_F(LogViewTest, FollowsTheLogUntilItIsDraggedAway) {
    for (int i = 0; i < 5000; ++i) Log("line " + std::to_string(i));
    Frame();
    EXPECT_EQ(Newest(), "line 4999");
    // Ten lines fit, with a little room for those cut at the edges. Measuring the whole log would
    // make each frame cost more as it grows.
    EXPECT_LE(measured, 12);  // however long the log is
    view.Press();
    view.Drag(200);
    Frame();
    EXPECT_FALSE(view.AutoScrolling());
    // 200 pixels are twenty lines: 4999 - 20 = 4979.
    EXPECT_EQ(Newest(), "line 4979");
    Log("meanwhile");
    Frame();
    // A new line must not push away what is being read: the view keeps its line, not its distance
    // from the newest.
    EXPECT_EQ(Newest(), "line 4979");
    EXPECT_FALSE(view.Release());  // no tap
    Frame();
    EXPECT_GT(view.ScrollPosition(), 200);  // it runs on
    // Long enough for the motion to run out; coming to rest does not make the view follow again.
    Frame(200);
    EXPECT_FALSE(view.AutoScrolling());
    view.ScrollToBottom();
    Frame();
    EXPECT_EQ(Newest(), "meanwhile");
    // A tap finds its line; back at the newest it follows again.
    view.Press();
    // Two pixels are still a tap, as fingers are not steady.
    view.Drag(2);
    EXPECT_TRUE(view.Release());
    // The newest line, "meanwhile", takes the first ten pixels, so 15 lies in the second line,
    // with or without the two pixels of the drag.
    EXPECT_EQ(view.At(15)->message, "line 4999");
    view.Turn(30);
    Frame();
    EXPECT_FALSE(view.AutoScrolling());
    // Turning back by the same amount reaches the newest line, and that alone resumes following.
    view.Turn(-30);
    Frame();
    EXPECT_TRUE(view.AutoScrolling());
}

TEST_F(LogViewTest, EndsAtTheOldestLine) {
    for (int i = 0; i < 20; ++i) Log("line " + std::to_string(i));
    view.Turn(1e6f);
    Frame(2);
    // Twenty lines are 200 pixels, of which 100 are in view, so 100 is as far as it goes.
    EXPECT_EQ(view.ScrollPosition(), 100);
    EXPECT_EQ(view.Seen().back().log->message, "line 0");
}

TEST(WendleCEmail, SendsTheNewestLinesThatFit) {
    WendleCEmail mail;
    mail.Subject = "A bug & more";
    mail.Inverted = true;
    WendleCEmail::Logs logs;
    // Without logs the link has no body part, and "&" in the subject has to be encoded or it would
    // begin a new parameter.
    EXPECT_EQ(mail.LinkFor(logs, "a@b.example"), "mailto:a@b.example?subject=A%20bug%20%26%20more");
    for (int i = 0; i < 3000; ++i) {
        // 47109042 ms is 13:05:09.042, written with a twelve-hour clock as 01:05:09.042.
        ConsoleLog log{.time = UtcTime(std::chrono::milliseconds(47109042)), .channel = "ui"};
        log.message = "line " + std::to_string(i);
        logs.push_back(std::make_shared<const ConsoleLog>(std::move(log)));
    }
    // The newest line is longer than the whole link may be. It has to be left out without keeping
    // the older ones from being sent.
    logs.push_back(
        std::make_shared<const ConsoleLog>(ConsoleLog{.message = std::string(40000, 'x')}));
    const std::string link = mail.LinkFor(logs, "a@b.example");
    EXPECT_LE(link.size(), 32100u);
    EXPECT_NE(link.find("&body=01%3A05%3A09.042%20-%20ui%20Debug%20line%202999%0A"),
              std::string::npos);
    EXPECT_EQ(link.find("line%201%0A"), std::string::npos);
}

// 0.07 lies between 0.01 and 0.1, so the small step is 0.01. The fine one is a tenth of it, the
// large one ten times and the huge one a hundred times as much.
TEST(FloatSteps, FitTheValue) {
    const FloatSteps small = FloatSteps::For(FloatSteps::ExponentOf(0.07f));
    EXPECT_EQ(small.small, 0.01f);
    EXPECT_EQ(small.fine, 0.001f);
    EXPECT_EQ(small.huge, 1);
    EXPECT_EQ(small.large, 0.1f);
    // Zero has no logarithm and needs an answer of its own.
    EXPECT_EQ(FloatSteps::ExponentOf(0), 0);
}

TEST(SwitchableFpsRecorder, TellsTheRateOfEachSecond) {
    SwitchableFpsRecorder recorder;
    recorder.Restart(10);
    int told = 0;
    // CountFrame returns true when a second is complete. 125 frames at 60 a second last about 2.08
    // seconds, so it does that twice.
    for (int i = 1; i <= 125; ++i) told += recorder.CountFrame(10 + i / 60.0);
    EXPECT_EQ(told, 2);
    // Rounding of the times can move a frame into the neighbouring second, hence the tolerance.
    EXPECT_NEAR(recorder.Fps(), 60, 1.1);
    EXPECT_TRUE(recorder.CountFrame(15));
    // After a long pause the few frames are divided by the time that really passed, about three
    // seconds, and not by one.
    EXPECT_LT(recorder.Fps(), 4);
}

TEST(RoomTrafficStats, DescribesWhatHasPassedSinceItBegan) {
    NetworkStats before;
    before.totalBytesSent = 1000;
    NetworkStats now = before;
    now.totalBytesSent += 2047;
    now.packetsSent = 3;
    // 0.2 seconds are too short for a meaningful rate.
    EXPECT_EQ(RoomTrafficStats::Describe(now, before, 0.2, 5), "...");
    // Only what came after the start counts, 2047 bytes. As a total that is cut to 1kb, while 2047
    // / 2 = 1023.5 bytes a second is rounded to 1,024.
    EXPECT_EQ(RoomTrafficStats::Describe(now, before, 2, 5),
              "\tOut | In | Sum\nCount\t3 | 0 | 3. secs:2.0\nTotal\t1kb | 0kb | 1kb\n"
              "b/s\t1,024b | 0b | 1,024b\nping: 5ms\tresends: 0\n");
}

// Objects that a field refers to can be looked at next, and secrets stay what they are.
TEST(InspectedObject, TellsItsFieldsClassByClass) {
    Engine engine;
    SceneObject& object = engine.Create("Ticket");
    SceneObject& text = engine.Create("text", &object);
    auto& field = object.Add<TextField>();
    field.label = &text.Add<Label>();
    const InspectedObject seen = InspectedObject::Of(field);
    EXPECT_EQ(seen.type, "TextField");
    // The levels run from the object's own class up to its base, with at least one class between.
    EXPECT_EQ(seen.levels.front(), "TextField");
    EXPECT_EQ(seen.levels.back(), "Component");
    EXPECT_GE(seen.levels.size(), 3u);
    const auto label = std::ranges::find(seen.fields, "label", &InspectedObject::Field::name);
    ASSERT_NE(label, seen.fields.end());
    EXPECT_EQ(label->value.text, "text (Label)");
    // Besides its text the value carries the object itself, which is what lets the inspector go on
    // to it.
    EXPECT_EQ(label->value.objects, std::vector<const Live*>{field.label});
    const InspectedObject whole = InspectedObject::Of(object);
    const auto name = std::ranges::find(whole.fields, "name", &InspectedObject::Field::name);
    EXPECT_EQ(name->value.text, "Ticket");
}

}  // namespace
}  // namespace grindle
