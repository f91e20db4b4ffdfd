/*
 * Steps particle systems by hand through their emission, their last particles and their end.
 */
#include "engine/render/particles/particles.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

TEST(Particles, LiveForTheirTimeAndEnd) {
    Particles burst({.duration = 0.5f, .burst = 20, .lifetime = 1});
    EXPECT_FALSE(burst.Alive());
    burst.Play();
    burst.Update(0.1f, {});
    EXPECT_EQ(burst.Count(), 20u);
    // After 0.7 seconds the duration of 0.5 is over, but particles live for 1; after 1.3 they are
    // gone.
    for (int i = 0; i < 6; ++i) burst.Update(0.1f, {});
    EXPECT_FALSE(burst.Playing());
    EXPECT_TRUE(burst.Alive());
    for (int i = 0; i < 6; ++i) burst.Update(0.1f, {});
    EXPECT_FALSE(burst.Alive());

    Particles stream({.duration = 0.1f, .looping = true, .rate = 100, .lifetime = 0.2f});
    stream.Play();
    for (int i = 0; i < 100; ++i) stream.Update(0.05f, {});
    EXPECT_TRUE(stream.Playing());
    // A rate of 100 over a life of 0.2 gives about 20, born in steps of five.
    EXPECT_NEAR(static_cast<double>(stream.Count()), 18, 8);
    stream.Stop();
    for (int i = 0; i < 5; ++i) stream.Update(0.05f, {});
    EXPECT_FALSE(stream.Alive());
}

}  // namespace
}  // namespace grindle
