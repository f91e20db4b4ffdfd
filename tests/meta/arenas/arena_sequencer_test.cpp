/*
 * Pins down which level each arena plays over time. AddArenas turns texts such as "ABCD" into
 * arenas, with one letter for a level, and Play writes the levels an arena gets as a text again,
 * to be compared with a fixed one.
 */
#include "config/rules/arena_sequencer.h"

#include <gtest/gtest.h>

#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/root/settings.h"
#include "meta/arenas/player_arenas.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

// Levels are named by letters, so that a rotation is a text.
struct RotationTest : testing::Test {
    void AddArenas(const std::vector<std::string>& levelsByArena) {
        for (const char id : std::string("ABCDE")) {
            LevelTemplate level;
            level.id = id;
            session.content.levels.emplace_back(std::move(level));
        }
        for (const std::string& levels : levelsByArena) {
            ArenaTemplate arena;
            arena.id = "arena" + std::to_string(session.content.arenas.size());
            for (const char id : levels) arena.levels_id.emplace_back(1, id);
            session.content.arenas.emplace_back(std::move(arena));
        }
        session.content.metaConfig->arenaRotationsCycleDurationMsecs = 1000;
        session.Start();
    }
    std::string Play(int index, int moves) {
        const auto& arenas = session.Profile().Config().arenas;
        std::string played;
        for (int move = 0; move < moves; ++move) {
            // A cycle lasts 1000 ms and the arenas take turns in them, so with three arenas the
            // third move of arena 1 falls in cycle 2 * 3 + 1 = 7, at 7000 ms.
            const auto cycle = static_cast<int64_t>(move * arenas.size() + index);
            const auto* level =
                session.Profile().Arenas.Sequencer().GetLevel(*arenas[index], cycle * 1000);
            played += level ? level->id : "-";
        }
        return played;
    }
    TestSession session;
};

// The texts are fixed so that a change to the sequence shows up here. At no move do two arenas
// share a level: the first move is B, A and C.
TEST_F(RotationTest, IsTheSameOnAllDevices) {
    AddArenas({"ABCDE", "ABCDE", "ABCDE"});
    EXPECT_EQ(Play(0, 16), "BDCBDCDECEADAEDC");
    EXPECT_EQ(Play(1, 16), "ABDECBECEBDBDACE");
    EXPECT_EQ(Play(2, 16), "CEBCAEBABABACDBD");
}

// Arena2 has just D and E, and at the seventh move both it and arena1 play D. The shortage is
// logged ten times over the 48 levels asked for.
TEST_F(RotationTest, ArenasWithTooFewLevelsRepeatWhatOthersPlay) {
    AddArenas({"ABC", "ABCD", "DE"});
    EXPECT_EQ(Play(0, 16), "BABCABACACABACBA");
    EXPECT_EQ(Play(1, 16), "CBCDBCDADBDCDACD");
    EXPECT_EQ(Play(2, 16), "DEDEDEDEEDEDEDED");
    const std::string log = session.log.Take();
    int errors = 0;
    for (size_t at = 0; (at = log.find("Not enough levels for arena arena2", at)) != log.npos;
         ++at) {
        ++errors;
    }
    EXPECT_EQ(errors, 10);
}

}  // namespace
}  // namespace grindle
