#pragma once

#include <glm/vec2.hpp>
#include <span>
#include <string>

#include "engine/render/colour.h"

namespace grindle {

class DevGui;

// Letters of that height for whatever comes next, as long as it exists.
class DevFont {
  public:
    DevFont(DevGui& gui, float pixels);
    ~DevFont();
    DevFont(const DevFont&) = delete;
};

// The part of the screen that a tool covers with a plain sheet, for as long as it exists.
class DevSheet {
  public:
    struct Look {
        Colour colour{0, 0, 0, 0.8f};
        bool takesPointers = true;
        bool scrolls = false;
        bool fitsHeight = false;  // as high as what stands on it
    };
    DevSheet(const char* name, glm::vec2 corner, glm::vec2 size, const Look& look);
    ~DevSheet();
    DevSheet(const DevSheet&) = delete;
};

bool DevButton(DevGui& gui, const std::string& text, glm::vec2 size = {0, 0});

// Buttons of one size in rows over the whole width; returns the number of the one that was clicked,
// or -1.
struct DevGrid {
    int columns = 1;
    float rowHeight = 0;
    int selected = -1;
};
int DrawGrid(DevGui& gui, std::span<const std::string> texts, const DevGrid& grid);

// How many cells fit beside each other; at least one.
int ColumnsFor(float width, float cellWidth);

// A line in which a text is written. True when it has changed.
bool DevTextField(DevGui& gui, const char* name, std::string& text, float width,
                  bool isSecret = false);

}  // namespace grindle
