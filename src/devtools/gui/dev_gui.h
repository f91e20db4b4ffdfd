#pragma once

#include <deque>
#include <functional>
#include <glm/vec2.hpp>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "devtools/gui/dev_tool.h"
#include "engine/input/input.h"
#include "engine/render/rect.h"
#include "foundation/signals/connection.h"

struct ImFont;
struct ImGuiContext;

namespace grindle {

class Container;
class Device;
class Engine;
class ResourceStore;
class SpriteBatch;
class Texture;

// Shows the tools of developers, over everything else. What the player does with a tool is for that
// tool alone. As long as none is shown, there is nothing to draw, to keep or to do.
class DevGui : public Live, public InputTaker {
  public:
    DevGui();
    ~DevGui() override;
    void Inject(Container& app);

    // Shows a tool in front of the others. One that ends is gone.
    void Show(DevTool& tool);
    void Hide(DevTool& tool);
    bool Shows(const DevTool& tool) const;

    Engine& GetEngine() const { return *engine_; }
    // The size of the screen, in the pixels that all of the GUI counts in, from the upper left.
    glm::vec2 Size() const;
    // How much larger everything is than on a screen of 100 dots an inch.
    float Scale() const;

    // Letters of that height, for who draws; a new size comes with the next frame.
    ImFont* FontOf(float pixels);
    // Paints what ImGui cannot, in its place: in pixels from the lower left, as the game draws.
    void Paint(std::function<void(SpriteBatch& batch)> draw);
    // Notes where a button stands, so that tests can find it.
    void Mark(std::string_view text, const Rect& place);
    std::optional<Rect> Find(std::string_view text) const;

    // Whether the keyboard has a key down, whoever may get that.
    bool Held(Key key) const;
    bool Pressed(Key key) const;
    // Whether a key was pressed with Control, however soon both were let go.
    bool PressedWithControl(Key key) const;
    // Whether a field of a tool has the focus.
    bool IsTyping() const;
    // Whether a field has the focus, or a tool is shown that wants all keys.
    bool WantsKeys() const;
    // Whether the key was pressed to say something to the program, and not as a letter of a text:
    // of a tool or of the game.
    bool PressedAsCommand(Key key) const;

    bool Takes(const WindowEvent& event) override;

  private:
    void RunFrame();
    void Start();
    void ForgetInput();
    void PassOn();
    bool PassOn(const WindowEvent& event);
    void DrawTools();
    void MakeFonts();
    void Draw(SpriteBatch& batch);
    bool IsOverTool(glm::vec2 position) const;

    Engine* engine_ = nullptr;
    Connection frames_;
    Connection picture_;  // that the game draws, over which the tools come
    const ResourceStore* resources_ = nullptr;
    Device* device_ = nullptr;

    std::vector<Weak<DevTool>> tools_;  // from back to front
    std::unique_ptr<ImGuiContext, void (*)(ImGuiContext*)> context_;
    std::vector<uint8_t> fontFile_;
    std::vector<int> fontSizes_;
    bool hasNewSizes_ = false;
    std::unique_ptr<Texture> letters_;
    std::vector<std::function<void(SpriteBatch& batch)>> paints_;

    struct Place {
        std::string text;
        Rect rect;
    };
    std::vector<Place> places_;

    std::deque<WindowEvent> events_;  // that the tools have not seen
    std::vector<Key> held_;
    std::vector<Key> pressed_;  // since the last frame
    std::vector<Key> pressedWithControl_;
    glm::vec2 pointer_{-1};
    bool wantedKeys_ = false;
    std::string copied_;
};

}  // namespace grindle
