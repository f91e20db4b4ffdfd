/*
 * Plays a match without any input and condenses its state into a short text, so that results from
 * different devices can be compared. The constructor turns a test case into a record, a setup and
 * a world; calls of Step then advance frame_, and Output reads the world as it stands. A separate
 * loop of float arithmetic gives a text of its own.
 */
#include "devtools/checks/world_test.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "foundation/text/time_text.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_log.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/frame_input.h"
#include "simulation/level/level_scores.h"

namespace grindle {
namespace {

std::string HashOf(const GameWorld& world) {
    char text[16];
    std::snprintf(text, sizeof text, "%X", static_cast<uint32_t>(world.GetStateHashCode()));
    return text;
}

}  // namespace

WorldTest::WorldTest(const TestCase& test, const GameConfigCache& config) : name_(test.testName) {
    record_.level_id = test.worldSetup->level;
    record_.seed = test.worldSetup->seed;
    Logger::Info("Test world level: " + record_.level_id +
                 ", seed:" + std::to_string(record_.seed));
    setup_ = std::make_unique<WorldSetup>(&record_, &config);
    LogWorld(*setup_);
    setup_->LogErrorHandler = [this](const std::string& message) {
        Logger::Error(ErrorCodes::Engine, "AutomatedTest: FAILED " + name_ + " " + message);
    };
    world_ = std::make_unique<GameWorld>(*setup_);
    WorldComponentsInstaller::AddComponentsTo(*world_);
}

// Defined here, where WorldSetup and GameWorld are complete types, which the unique_ptrs need to
// delete them.
WorldTest::~WorldTest() = default;

bool WorldTest::Step() {
    constexpr int kFramesAtOnce = 100;
    // Frames count from 1, so a call ends at 100, 200 and so on. The last one plays 8901 to 8999
    // and returns false at the limit.
    do {
        if (frame_ == kMostFrames) return false;
        ApplyFrame(*world_->IO, ++frame_, {});
        if (world_->HasEnded()) {
            Logger::Log("World ended at frame", world_->Frame());
            return false;
        }
    } while (frame_ % kFramesAtOnce != 0);
    LogProgress();
    return true;
}

void WorldTest::LogProgress() const {
    constexpr int kEvery = 900;
    // Step comes here at multiples of 100, so every ninth call logs.
    if (frame_ % kEvery != 0) return;
    const std::chrono::milliseconds time(static_cast<int64_t>(world_->Time().DoubleValue() * 1000));
    Logger::Log(name_ + " @ frame " + std::to_string(frame_) +
                " time: " + CreateFriendlyTimeSpanString(time, "") + " hash: " + HashOf(*world_));
}

std::string WorldTest::Output() const {
    std::string output = HashOf(*world_);
    if (const LevelScores* scores = world_->Scores) {
        output += ":" + std::to_string(scores->GetTeamScore(1)) + "-" +
                  std::to_string(scores->GetTeamScore(2));
    }
    return output;
}

std::string RunFloatTest() {
    float f = 15.741899f;
    float g = 0.99123454f;
    for (int i = 0; i < 500; ++i) {
        f = g * f;
        f = f + std::sin(f);
        // On paper f cancels out here, but single precision rounds on the way, so simplifying this
        // would change the result.
        f = f + (std::sqrt(f * f + 0.136251f) - f);
        g = g + 0.0001413f;
    }
    char text[32];
    std::snprintf(text, sizeof text, "%.7g", f);
    // Seven digits are tried first; if they do not read back as the same float, nine do.
    if (std::strtof(text, nullptr) != f) std::snprintf(text, sizeof text, "%.9g", f);
    return text;
}

}  // namespace grindle
