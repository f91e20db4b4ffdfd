// The program may end in any moment, as when the battery does.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "config/meta/gacha.h"
#include "engine/frame/engine.h"
#include "meta/economy/player_inventory.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/user_profile_auto_save.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

constexpr uint32_t kGems = 2, kTin = 5;
constexpr int kBoxes = 500;  // each has a gem
constexpr double kFrame = 0.05;

struct KillsTest : testing::Test {
    KillsTest() {
        session.content.gachaBoxes.emplace_back(TesselJson::Deserialize<GachaBoxTemplate>(
            R"({"id": "box", "reward": {"monies": [{"currency_id": 2, "amount": 1}]}})"));
        session.Start();
        auto& boxes = session.Profile().Record().inventory.Make().gachaBoxes_id;
        boxes.insert(boxes.end(), kBoxes, "box");
        session.Profile().MarkDirty();
        session.User().Save();
    }
    int Has(uint32_t currency) { return session.Profile().Monies.Get(currency); }

    // What the player can see on his screen.
    struct Seen {
        double time = 0;
        int tin = 0;
        int gems = 0;
    };
    // Earns some tin in each frame, and now and then opens a box. Many times as fast as in a game.
    [[noreturn]] void Play(int screen) {
        Engine engine;
        auto& saver = engine.Create("saver").Add<UserProfileAutoSave>();
        session.Scope().Inject(saver);
        PlayerProfile& profile = session.Profile();
        const GachaBoxTemplate& box = *profile.Config().GetGachaBoxeById("box");
        Seen seen;
        while (true) {
            profile.Monies.Add(&session.Currency(kTin), 1);
            if (session.chance.Range(0, 30) == 0) profile.Inventory.OpenUserGachaBox(box, 0);
            seen = {seen.time + kFrame, Has(kTin), Has(kGems)};
            if (write(screen, &seen, sizeof seen) != sizeof seen) _exit(1);
            engine.RunFrame(kFrame);
        }
    }
    // Kills the game soon after so many frames, however long they take on a busy machine.
    std::vector<Seen> PlayUntilKilled(int frames, int microseconds) {
        int ends[2];
        if (pipe(ends) != 0) return {};
        const pid_t game = fork();
        if (game == 0) Play(ends[1]);
        close(ends[1]);
        std::vector<Seen> all;
        const auto watch = [&](size_t most) {
            for (Seen seen;
                 all.size() < most && read(ends[0], &seen, sizeof seen) == sizeof seen;) {
                all.push_back(seen);
            }
        };
        watch(static_cast<size_t>(frames));
        usleep(microseconds);
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        watch(SIZE_MAX);
        close(ends[0]);
        return all;
    }

    TestSession session;
};

TEST_F(KillsTest, CostAtMostTheLastSecondAndNothingFromABox) {
    const int gems = Has(kGems);
    Chance chance(20);
    for (int i = 0; i < 20; ++i) {
        int oldTin = Has(kTin);
        const std::vector<Seen> seen = PlayUntilKilled(chance.Range(0, 200), chance.Range(0, 2000));
        session.chance = Chance(i);
        // Meanwhile the clock jumps, and for a moment the game knows less.
        session.Pass(std::chrono::hours(chance.Range(-10'000, 10'000)));
        const auto currencies = session.content.currencies;
        session.content.currencies.pop_back();
        session.Start();
        session.User().Save();
        session.content.currencies = currencies;
        session.Start();
        ASSERT_EQ(
            Has(kGems) - gems + static_cast<int>(session.Profile().Inventory.GachaBoxes().size()),
            kBoxes)
            << "each box is there, or what was in it";
        if (seen.empty()) continue;
        EXPECT_GE(Has(kGems), seen.back().gems);
        for (const Seen& s : seen) {
            if (s.time < seen.back().time - 1.5) oldTin = s.tin;
        }
        EXPECT_GE(Has(kTin), oldTin);
    }
    EXPECT_GT(Has(kTin), 100);
    EXPECT_GT(Has(kGems), gems);
}

}  // namespace
}  // namespace grindle
