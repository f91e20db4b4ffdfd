#pragma once

#include <optional>
#include <unordered_set>
#include <vector>

#include "engine/ui/graphics/graphic.h"
#include "foundation/text/char_replacer.h"
#include "uikit/sequences/ui_anim_sequence.h"
#include "uikit/symbols/texts_symbol.h"

namespace grindle {

class AnalyticEventSignal;
struct TutorialPointerText;

// The hint that a lesson shows right now: a title and a line below it. Prompts are told apart by
// their records, not by their words.
class LevelTutorialIndicator : public Component {
  public:
    std::vector<Graphic*> colorGraphics;
    TextsSymbol* texts = nullptr;
    UIAnimSequence* textAnim = nullptr;
    SceneObject* holder = nullptr;  // seen only while there is a prompt
    Colour WarningColor{1, 0.48f, 0.1f};

    // Shows a prompt, or none for null. False when it is shown already, and nothing changes.
    bool SetTitle(const TutorialPointerText* prompt, std::optional<Colour> tint = {});
    bool IsShowing(const TutorialPointerText* prompt) const { return showingText_ == prompt; }
    const TutorialPointerText* Showing() const { return showingText_; }
    Replacements Names;  // what the prompts speak of

    void Inject(Container& scope) override;
    void OnWake() override;

    static constexpr auto Fields() {
        using L = LevelTutorialIndicator;
        return FieldsOf<&L::colorGraphics, &L::texts, &L::textAnim, &L::holder, &L::WarningColor>();
    }

  private:
    void Report(const TutorialPointerText& prompt);

    AnalyticEventSignal* analyticEvents_ = nullptr;
    const TutorialPointerText* showingText_ = nullptr;
    Colour initialColor_{0, 0, 0, 0};
    std::unordered_set<const TutorialPointerText*> reported_;
};

}  // namespace grindle
