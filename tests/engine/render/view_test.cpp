/*
 * Takes world points to the screen and back through View, and asks it which spheres reach into the
 * picture. Screen x and y are pixels with y upwards, and z is the distance that lets FromScreen
 * find the point again. A ray through the pixel and the drawing matrix must agree with that
 * result.
 */
#include "engine/render/view/view.h"

#include <gtest/gtest.h>

#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

namespace grindle {
namespace {

void ExpectNear(glm::vec3 a, glm::vec3 b, float tolerance = 0.01f) {
    EXPECT_LT(glm::length(a - b), tolerance)
        << a.x << " " << a.y << " " << a.z << " is not " << b.x << " " << b.y << " " << b.z;
}

TEST(View, WorldAndScreenAgree) {
    // lookAtLH leads from the world to the camera, while View takes the camera's place in the
    // world, hence the inverse.
    const glm::mat4 pose =
        glm::inverse(glm::lookAtLH(glm::vec3(3, 14, -12), glm::vec3(1, 0, 2), glm::vec3(0, 1, 0)));
    for (const float height : {0.0f, 12.0f}) {
        const View view(pose, {.fieldOfView = 40, .height = height}, {1280, 720});
        ExpectNear(view.ToScreen({1, 0, 2}), {640, 360, view.Distance({1, 0, 2})});
        for (const glm::vec3 point : {glm::vec3(0, 0, 0), {4, 1, 5}, {-3, 0.5f, 1}}) {
            const glm::vec3 screen = view.ToScreen(point);
            ExpectNear(view.FromScreen(screen), point);
            // The plane is level and at the point's own height, so the ray has to meet it in the
            // point itself.
            const auto hit = view.ThroughScreen(screen).Hit({0, point.y, 0}, {0, 1, 0});
            ASSERT_TRUE(hit);
            ExpectNear(*hit, point);
            // The matrix for drawing says the same.
            const glm::vec4 clip = view.ToClip() * glm::vec4(point, 1);
            // Clip coordinates run from -1 to 1 across the picture, so 0 becomes 640 of 1280 and
            // 360 of 720.
            ExpectNear({(clip.x / clip.w + 1) * 640, (clip.y / clip.w + 1) * 360, screen.z},
                       screen);
        }
    }
}

TEST(View, LooksAlongZWithXToTheRight) {
    const View view(glm::mat4(1), {}, {100, 100});
    EXPECT_GT(view.ToScreen({1, 0, 5}).x, 50);
    EXPECT_GT(view.ToScreen({0, 1, 5}).y, 50);
    EXPECT_LT(view.ToScreen({0, 0, -5}).z, 0);
    EXPECT_FALSE(
        view.ThroughScreen({50, 80}).Hit({0, -1, 0}, {0, 1, 0}));  // looks up, away from it
}

TEST(View, SeesWhatReachesIntoThePicture) {
    const View view(glm::mat4(1), {.fieldOfView = 90, .far = 100}, {100, 100});
    EXPECT_TRUE(view.Sees({0, 0, 10}, 0.1f));
    EXPECT_TRUE(view.Sees({11, 0, 10}, 1));  // 0.71 away from the side
    // The side lies where x = z, so the centre is 2 / 1.41 = 1.41 outside, more than the radius.
    EXPECT_FALSE(view.Sees({12, 0, 10}, 1));
    EXPECT_FALSE(view.Sees({0, 0, -2}, 1));
    EXPECT_FALSE(view.Sees({0, 0, 102}, 1));
}

}  // namespace
}  // namespace grindle
