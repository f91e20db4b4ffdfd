#include <SDL.h>
#include <gtest/gtest.h>

namespace grindle {
namespace {

// Keeps the graphics driver loaded from the first test to the end of the program. It is quicker,
// and leak checking can tell the driver's leaks from ours only while it is there.
class GraphicsDriver : public testing::Environment {
    void SetUp() override {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        SDL_GL_LoadLibrary(nullptr);
    }
};

[[maybe_unused]] const testing::Environment* const kDriver =
    testing::AddGlobalTestEnvironment(new GraphicsDriver);

}  // namespace
}  // namespace grindle

// Leak checking reads this where it is built in.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libEGL\nleak:libGLES\nleak:libLLVM\nleak:libglapi\n";
}
