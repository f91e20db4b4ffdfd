#pragma once

#include <glm/vec2.hpp>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/render/rect.h"
#include "engine/window/screen.h"
#include "engine/window/window_event.h"
#include "foundation/core/errors.h"

struct SDL_Window;

namespace grindle {

// The machine has nothing to show a window on. The text is for the player, and says what he can do.
class NoWindowError : public Error {
  public:
    using Error::Error;
};

// A window with an OpenGL ES 3 context, current on the thread that made it. There is one at most.
class Window {
  public:
    struct Options {
        std::string title;
        glm::ivec2 size{1280, 720};
        bool offscreen = false;  // draws into memory: needs no display
        // Samples for each pixel smooth the edges of meshes. A display gets none without a GPU.
        int samples = 0;
    };
    // Opens a window; throws NoWindowError when there is no display or no OpenGL ES 3.
    explicit Window(const Options& options);

    // Whoever ends the program before its window is open ends it as if he had closed that, for as
    // long as the answer is held.
    [[nodiscard]] static std::shared_ptr<void> AwaitQuit();

    const Screen& GetScreen() const { return screen_; }
    // What its display really has; GetScreen and positions may be those of a smaller picture.
    const Screen& Whole() const { return whole_; }
    // Makes the picture smaller: it is to have that share of the pixels in each direction.
    void Reduce(float share);
    // Whether anybody can see the window: not while it is minimised.
    bool CanBeSeen() const;
    // The name that the driver gives to what draws.
    static std::string GraphicsDevice();
    // Whether the processor draws, as there is no GPU.
    static bool DrawnByProcessor();
    // Whether the player uses his fingers, as far as the system knows.
    static bool IsForFingers();
    // Where the player writes a text now. A system whose keyboard is on the screen shows it for so
    // long, and keeps the field in sight; others let him type at any time.
    void LetWrite(const std::optional<Rect>& field);
    // Appends what has happened since the last call.
    void Poll(std::vector<WindowEvent>& events);
    // Shows what was drawn, and waits for the display where there is one.
    void Present();
    // Makes the window that much larger, where the display lets it.
    void Resize(float factor);

  private:
    bool Open(const Options& options, int samples);
    void ReadSize();

    // The parts of the window, ended in the opposite order.
    std::shared_ptr<void> video_;
    std::shared_ptr<SDL_Window> window_;
    std::shared_ptr<void> context_;
    Screen whole_;
    Screen screen_;
    float share_ = 1;
    std::optional<Rect> field_;
};

}  // namespace grindle
