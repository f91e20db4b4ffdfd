/*
 * Plays matches in steps of half a second and looks after each step for words that cover others,
 * in each of the given window sizes. PrintCoveredWords chooses level and seed and plays on a new
 * stage for each match. A Reader goes with one match, prints what it finds and remembers it, so
 * the sum counts each finding once a match.
 */
#include "tour/tour_words.h"

#include <iostream>
#include <set>
#include <vector>

#include "config/gameplay/levels.h"
#include "config/root/game_config.h"
#include "match/level_scene.h"
#include "simulation/core/world.h"
#include "support/captured_log.h"
#include "tour/tour_checks.h"
#include "tour/tour_stage.h"

namespace grindle {
namespace {

class Reader {
  public:
    Reader(std::string match, std::span<const glm::ivec2> windows)
        : match_(std::move(match)), windows_(windows) {}

    // Looks for such words in one window, and where two may have met there, in all of them.
    void Look(TourStage& stage) {
        // A reference to the size of the stage itself, so writing to it resizes the screen.
        glm::ivec2& size = stage.engine.stage.screen.size;
        const glm::ivec2 own = size;
        for (const glm::ivec2 window : windows_) {
            size = window;
            // Frames of zero seconds bring the interface to the new size while the match stands
            // still.
            stage.engine.RunFrame(0);
            stage.engine.RunFrame(0);
            for (const std::string& words : FindCoveredWords(stage.Ui().GameUi())) {
                // The same words in a second window or a later step are passed over, so the line
                // names the window in which they were first found.
                if (!told_.insert(words).second) continue;
                std::cout << match_ << " (" << window.x << "x" << window.y << "): " << words
                          << std::endl;
            }
        }
        size = own;
        stage.engine.RunFrame(0);
    }
    int Found() const { return static_cast<int>(told_.size()); }

  private:
    std::string match_;
    // Only a view: the sizes have to outlive the reader.
    std::span<const glm::ivec2> windows_;
    std::set<std::string> told_;
};

}  // namespace

int PrintCoveredWords(int matches, std::span<const glm::ivec2> windows) {
    constexpr double kStep = 0.5;
    constexpr double kLongest = 400;
    const char* const kLevels[] = {"scrapyard", "clockworks", "long-rail",     "millpond",
                                   "ring",      "last-stand", "hold-the-flag", "learn-zones"};
    const CapturedLog log;
    int found = 0;
    for (int i = 0; i < matches; ++i) {
        const std::string level = kLevels[static_cast<size_t>(i) % std::size(kLevels)];
        // The seed rises after each round of the 8 levels: match 10 plays index 2, "long-rail",
        // with seed 2.
        const int seed = i / static_cast<int>(std::size(kLevels)) + 1;
        // The stage starts in the first of the windows, so the list must not be empty.
        TourStage stage(windows[0]);
        LevelScene& match = stage.Play(level, seed);
        Reader reader(level + " " + std::to_string(seed), windows);
        double played = 0;
        for (; played < kLongest && !match.World().HasEnded(); played += kStep) {
            stage.Run(kStep);
            reader.Look(stage);
        }
        std::cout << level << " " << seed << ": " << played << " s" << std::endl;
        found += reader.Found();
    }
    std::cout << matches << " matches, " << found << " covered words\n";
    return found;
}

}  // namespace grindle
