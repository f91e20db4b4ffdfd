/*
 * Sets up an engine with a canvas, turns text into scene objects, and reads back where they are.
 * Make stores a text as a resource, finds it as a prototype and instantiates it, by default below
 * the canvas. Tests then run frames themselves or through Point, which queues a pointer event
 * first, and compare the result of Where.
 */
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <sstream>

#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/support/test_font.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/ui_components.h"
#include "engine/ui/ui_rect.h"
#include "foundation/core/errors.h"
#include "support/memory_resources.h"

namespace grindle {

// A screen of 1000 by 500 pixels that tests fill with elements written as text.
class UiTest : public testing::Test {
  protected:
    UiTest() {
        // The components have to be known before the first Make, which already names two of them.
        RegisterUiComponents(prototypes);
        // An exception that the engine catches and reports here fails the test instead of going
        // unnoticed.
        engine.onError = [](const std::string& where, std::exception_ptr error) {
            try {
                std::rethrow_exception(error);
            } catch (const std::exception& e) {
                ADD_FAILURE() << where << ": " << e.what();
            }
        };
        engine.ui.font = &TestFont();
        engine.stage.screen.size = {1000, 500};
        // Passes nullptr outright, since the short form of Make would use the canvas that is only
        // being made here.
        canvas = &Make(R"({"UiRect": {}, "Canvas": {}})", nullptr);
    }

    SceneObject& Make(std::string text, SceneObject* parent) {
        // A number of its own for each text keeps a later one from replacing an earlier one under
        // the same id.
        const std::string id = "test/" + std::to_string(++made_);
        resources.texts["Managed/" + id] = std::move(text);
        return engine.Instantiate(*prototypes.Find(id), parent);
    }
    SceneObject& Make(std::string text) { return Make(std::move(text), canvas); }

    // An element by its path: "row/second".
    static SceneObject& Find(const SceneObject& top, std::string_view path) {
        // For "bar/middle" this finds "bar" and searches its children for "middle". Without a
        // slash, npos makes substr take the whole path.
        const size_t slash = path.find('/');
        for (SceneObject* child : top.Children()) {
            if (child->name != path.substr(0, slash)) continue;
            return slash == path.npos ? *child : Find(*child, path.substr(slash + 1));
        }
        throw Error("There is no " + std::string(path) + ".");
    }

    // Where an element is: left, bottom, width and height in the units of the canvas.
    std::string Where(const SceneObject& object) const {
        const auto corners = object.Get<UiRect>()->WorldCorners();
        const float scale = canvas->Get<Canvas>()->Scale();
        const glm::vec2 corner = glm::vec2(corners[0]) / scale;
        // Corners 0 and 2 lie diagonally opposite, so their difference is the size.
        const glm::vec2 size = glm::vec2(corners[2] - corners[0]) / scale;
        std::ostringstream text;
        for (const float number : {corner.x, corner.y, size.x, size.y}) {
            // Rounded to hundredths, so that small float errors do not show in the text. Adding
            // 0.0f turns a negative zero into a plain one, which would otherwise print as "-0".
            text << (text.tellp() > 0 ? " " : "") << std::round(number * 100) / 100 + 0.0f;
        }
        return text.str();
    }

    // A frame in which a pointer does something: the left mouse button, or fingers from 0.
    void Point(WindowEvent::Kind kind, glm::vec2 position, int finger = Input::kMouse) {
        const int64_t pointer = finger < 0 ? 0 : WindowEvent::kFirstFinger + finger;
        engine.input.incoming.push_back({kind, position, pointer});
        // The event is queued before the frame that handles it, so a Click takes two frames.
        engine.RunFrame(1 / 64.0);
    }
    void Press(glm::vec2 at, int finger = -1) { Point(WindowEvent::Kind::PointerDown, at, finger); }
    void MoveTo(glm::vec2 at, int finger = -1) {
        Point(WindowEvent::Kind::PointerMove, at, finger);
    }
    void Release(glm::vec2 at, int finger = -1) { Point(WindowEvent::Kind::PointerUp, at, finger); }
    void Click(glm::vec2 at) {
        Press(at);
        Release(at);
    }

    // The prototypes keep to these resources, so the resources are declared first and outlive
    // them.
    MemoryResources resources;
    Prototypes prototypes{resources};
    Engine engine;
    SceneObject* canvas;

  private:
    int made_ = 0;
};

}  // namespace grindle
