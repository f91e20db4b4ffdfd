// Weeks with a device whose clock nobody can rely on. A player waits for a box as long as he would
// have by a right one, and each season ends once.
#include <gtest/gtest.h>

#include <random>

#include "config/meta/arenas.h"
#include "config/meta/gacha.h"
#include "meta/arenas/player_arena_seasons.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/player_timed_gacha_boxes.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

using namespace std::chrono_literals;

constexpr std::chrono::hours kDay(24);
constexpr std::chrono::hours kOpens(2 * kDay), kSeason(5 * kDay);

enum class Fault {
    WrongAtStarts,      // until the network has set it
    SetWhileItRuns,     // by somebody
    WrongWithServices,  // in any way
    AheadUntilServices  // tell the time at last
};

// Plays one player's weeks with one kind of fault. clock_.passed is the time that has really gone
// by and setAhead the error that the device adds to it. Waits and seasons are judged by passed
// alone, whatever date the game sees.
class Weeks {
  public:
    Weeks(Fault kind, unsigned seed) : kind_(kind), random_(seed) {
        session_.content.gachaBoxes.emplace_back(TesselJson::Deserialize<GachaBoxTemplate>(
            R"({"id": "box", "openDurationMsecs": 172800000})"));
        session_.content.arenaSeasons.emplace_back(
            TesselJson::Deserialize<ArenaSeasonTemplate>(R"({"id": "season", "enabled": true,
                "startTimeMsecs": 1700000000000, "cycleDurationMsecs": 432000000})"));
        session_.hasServices = kind == Fault::WrongWithServices;
        if (kind == Fault::AheadUntilServices) clock_.setAhead = 5h;
    }

    // Takes turns between playing and being switched off: a start, one to four stretches of up to
    // 90 minutes, for some faults a change of the clock, a save if there is need, then a break of
    // up to 30 hours. The last start settles what has come due in the final break.
    void Live(Ticks time) {
        while (clock_.passed < time) {
            Start();
            for (int i = Draw(1, 4); i > 0; --i) Play(Draw(1, 90) * Ticks(1min));
            const bool isSet = kind_ == Fault::SetWhileItRuns || kind_ == Fault::WrongWithServices;
            if (isSet && Draw(0, 1)) {
                clock_.setAhead = DrawError();
                // No time passes, but the game sees the jump while it still runs, so the save that
                // follows already fits the new date.
                Play(0min);
            }
            if (session_.User().Dirty()) session_.User().Save();
            off_ = Draw(1, 30 * 60) * Ticks(1min);
            clock_.passed += off_;
        }
        Start();
    }
    int Seasons() const { return seasons_; }
    // The division drops the season that is still going on: 21 or 22 days make 4 seasons of 5
    // days. Counting from zero is right because the season's startTimeMsecs is the moment at which
    // the test clock begins.
    int SeasonsByRightClock() const { return static_cast<int>(clock_.passed / Ticks(kSeason)); }

  private:
    int Draw(int least, int most) { return std::uniform_int_distribution<>(least, most)(random_); }
    // Minutes, hours as between time zones, days, or most of a year.
    Ticks DrawError() {
        const Ticks errors[] = {Draw(-50, 50) * Ticks(1min), Draw(-44, 44) * Ticks(15min),
                                Draw(-20, 20) * Ticks(kDay), Draw(-300, 300) * Ticks(kDay)};
        return errors[Draw(0, 3)];
    }
    // The error has to be in place before session_.Start(), so that the save is loaded under the
    // wrong date. For WrongAtStarts the clock becomes right 20 seconds later, and the final Play
    // lets the running game notice.
    void Start() {
        if (kind_ == Fault::WrongWithServices) clock_.setAhead = DrawError();
        // The device has just booted as well, so time counted since boot cannot tell how long the
        // break was.
        clock_.bootedAt = clock_.passed;
        // With -off_ the device shows the time at which it was switched off, as if its clock had
        // stood still.
        const Ticks errors[] = {0h, -50 * 365 * Ticks(kDay), -200 * Ticks(kDay), -off_,
                                Draw(-44, 44) * Ticks(15min)};
        if (kind_ == Fault::WrongAtStarts) clock_.setAhead = errors[Draw(0, 4)];
        if (kind_ == Fault::AheadUntilServices) session_.hasServices = clock_.passed > 10 * kDay;
        session_.Start();
        session_.Profile().FollowClock();
        clock_.passed += 20s;
        if (kind_ == Fault::WrongAtStarts) clock_.setAhead = 0h;
        Play(0min);
    }
    void Play(Ticks time) {
        clock_.passed += time;
        PlayerProfile& player = session_.Profile();
        player.FollowClock();
        player.Monies.SetTrophies(199);
        seasons_ += player.ArenaSeasons.UpdateSeason() != nullptr;
        const auto* box = player.TimedGachas.GetBoxAtIndex(0);
        if (box) {
            const Ticks left = *player.TimedGachas.GetTimeToOpen(*box);
            // What the game says is left, minus what is really left. For a box begun 47 hours ago
            // that is 1 hour, so an answer of 61 minutes is off by 1 and passes. For an overdue
            // box the answer has to be below zero by as much.
            const Ticks error = left - (kOpens - (clock_.passed - begun_));
            EXPECT_LE(std::chrono::abs(error), Ticks(2min)) << error / Ticks(1min) << " minutes";
            if (left > 0s) return;
            // Opens the box that is due and so makes room; a new one is added and begun at once,
            // so that a wait is running after each call.
            player.TimedGachas.InteractWithIndex(0);
        }
        player.TimedGachas.TryAdd(*player.Config().GetGachaBoxeById("box"));
        player.TimedGachas.InteractWithIndex(0);
        begun_ = clock_.passed;
    }

    const Fault kind_;
    std::mt19937 random_;
    TestSession session_;
    TestClock& clock_ = session_.clock;
    Ticks begun_{0};
    Ticks off_{0};  // before the last start
    int seasons_ = 0;
};

TEST(WeeksWithWrongClocks, AreAsLongAsOthers) {
    for (const Fault kind : {Fault::WrongAtStarts, Fault::SetWhileItRuns, Fault::WrongWithServices,
                             Fault::AheadUntilServices}) {
        // Fixed seeds repeat the same weeks in each run, and the trace names the kind and seed
        // that failed.
        for (const unsigned seed : {1u, 2u, 3u}) {
            SCOPED_TRACE(testing::Message() << static_cast<int>(kind) << " " << seed);
            Weeks weeks(kind, seed);
            weeks.Live(21 * kDay);
            // By a date that somebody sets, he is in other seasons.
            if (kind == Fault::SetWhileItRuns) continue;
            EXPECT_EQ(weeks.Seasons(), weeks.SeasonsByRightClock());
        }
    }
}

}  // namespace
}  // namespace grindle
