#pragma once

#include <string>

#include "engine/ui/text/text_layout.h"
#include "foundation/logging/console_log.h"

namespace grindle {

class DevGui;

// How the console looks.
class WendleCStyle {
  public:
    static constexpr float MENU_FONT_SIZE = 14;
    static constexpr float LOG_FONT_SIZE = 12;

    explicit WendleCStyle(const DevGui& gui);

    static float MenuFont(float scale);
    static float LogFont(float scale);
    // The height of the top bar, and of each row below it.
    static float MenuHeight(float scale);

    // A line of the log, and for the inspector its message alone, broken at that width.
    TextLayout LayOutLine(const ConsoleLog& log, float width) const;
    TextLayout LayOutMessage(const ConsoleLog& log, float width) const;

  private:
    TextLayout LayOut(const ConsoleLog& log, const std::string& before, float width) const;

    const Font& font_;
    const float size_;
};

// The colours of buttons and their texts, for as long as it exists.
class WendleCMenuColours {
  public:
    WendleCMenuColours();
    ~WendleCMenuColours();
    WendleCMenuColours(const WendleCMenuColours&) = delete;
};

}  // namespace grindle
