// Somebody presses anything, anywhere, as children do.
#include <gtest/gtest.h>

#include "engine/math/chance.h"
#include "main/support/home.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

class Child {
  public:
    Child(Home& home, int seed) : home_(home), chance_(seed) {}

    void Act() {
        using Kind = WindowEvent::Kind;
        constexpr Key kKeys[] = {Key::Enter, Key::Escape, Key::Space,  Key::W,      Key::D,
                                 Key::Left,  Key::Home,   Key::Digit1, Key::Digit3, Key::Delete};
        const int what = chance_.Range(0, 10);
        if (what < 8) {
            home_.Point(Kind::PointerDown, Anywhere());
            home_.Frame();
            if (what == 0) home_.Point(Kind::PointerMove, Anywhere());
            home_.Point(Kind::PointerUp, what == 0 ? Anywhere() : last_);
        } else if (what == 8) {
            const Key key = kKeys[chance_.Range(0, std::size(kKeys))];
            home_.Hold(key, true);
            home_.Frame();
            home_.Hold(key, false);
        } else {
            home_.engine.input.incoming.push_back({.kind = Kind::Text, .text = "<b>\té"});
        }
        home_.Run(chance_.Range(0, 12) == 0 ? 5 : 0.1);
    }

  private:
    glm::vec2 Anywhere() {
        const glm::ivec2 screen = home_.engine.stage.screen.size;
        return last_ = {chance_.Range(0, screen.x), chance_.Range(0, screen.y)};
    }

    Home& home_;
    Chance chance_;
    glm::vec2 last_{0};
};

TEST(AnyHand, MeetsNoError) {
    for (int seed = 1; seed <= 3; ++seed) {
        CapturedLog errors(LogLevel::Error);
        Home home;
        Child child(home, seed);
        for (int step = 0; step < 1200; ++step) {
            child.Act();
            ASSERT_EQ(errors.Take(), "") << "seed " << seed << ", step " << step;
        }
    }
}

}  // namespace
}  // namespace grindle
